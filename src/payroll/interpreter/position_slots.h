#pragma once

#include <QString>

#include <optional>

struct ComponentDefinition;

// Values of Kod_GPL: the component is computed again behind the system fields, which then are, too; or behind
// those, which see it in the next lap only.
inline constexpr int afterTheFields = 1, lastOfAll = 2;

// The codes of a component, as its definition had them when the position was loaded.
struct SlotCodes {
    int WRW = 0, WPN = 0, WPU = 0, WPC = 0, WPO = 0, WPZ = 0, WRP = 0, WRD = 0, POB = 0, WPE = 0;
    int GPL = 0;
    int SYS = 0; // the system field that takes the component's value
    int RSK = 0, PR = 0, P8C = 0, WDW = 0, RW = 0, _26 = 0;
    int POC = 0;  // by which measure days of benefits lower it; 0: not at all
    int KOR2 = 0; // on a correction list of the second level: 0 the difference, 1 the whole value, 2 nothing

    static SlotCodes of(const ComponentDefinition &component);
};

// The flags by which a user fixes a value of a position. System fields know the first only.
inline constexpr quint8 computedValueFixed = 1, givenValueFixed = 2;

struct ComponentSlot {
    int Skladnik = 0;                        // the component's id
    double SkladnikWz = 0, SkladnikDWz = 0;  // the given value, and as it is shown
    double SkladnikWw = 0, SkladnikDWw = 0;  // the computed value
    double SkladnikNom = 0, SkladnikWsp = 0; // the value before absences, and the part of it that is due
    std::optional<double> SkladnikWzP; // the given value on the first day of sickness, when it was fetched
    // The given value as it was loaded, as it comes from elsewhere, and as its formula has counted it.
    double loadedWz = 0, fetchedWz = 0, countedWz = 0;
    bool countsAnew = false; // in every lap, as that formula reads other values of the position
    double wholeMonth = 0;   // the computed value that an adjustment compares with what was paid
    bool isLoweredBefore = false; // by the month's absences, on another of its lists
    quint8 SkladnikKorekta = 0;
    SlotCodes codes;
    QString SkladnikDefWz;
};

struct FieldSlot {
    int Systemowe = 0;                        // the field's id
    double SystemoweWw = 0, SystemoweDWw = 0; // what others read, and as it is shown
    quint8 SystemoweKorekta = 0;
    // Of a fixed field: what somebody has entered, and what its rule makes of it.
    double entered = 0, computed = 0;

    bool isFixed() const { return SystemoweKorekta == computedValueFixed; }
};
