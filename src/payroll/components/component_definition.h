#pragma once

#include "payroll/interpreter/code_conditions.h"
#include "payroll/tables/component_codes.h"

#include <QString>

#include <array>
#include <bitset>
#include <memory>
#include <unordered_map>
#include <vector>

class TDataSet;

// A pay component as computations need it: a row of SKLADNIK. Formulas are in their stored form.
struct ComponentDefinition {
    int X_I = 0, X_J = 0;
    QString Nazwa, Nazwa_WZ, Opis;
    QString Definicja, Definicja1, Definicja2; // of the computed value, the given value, after reductions
    int Kod_RSK = 0, Kod_POB = 0, X_IAngaz = 0, Kod_WDN = 0, Kod_USR = 0, Kod_POL = 0, Kod_GPL = 0;
    int Kod_POC = 0, Kod_POU = 0, Kod_POP = 0, Kod_PON = 0, Kod_POZ = 0, Kod_POS = 0;
    int Kod_WPC = 0, Kod_WPU = 0, Kod_WPE = 0, Kod_WPN = 0, Kod_WPZ = 0, Kod_WPO = 0;
    int Kod_WRW = 0, Kod_WRP = 0, Kod_WRD = 0, Kod_WDW = 0, Kod_WKO = 0, Kod_WZB = 0, Kod_WKW = 0,
        Kod_WZK = 0;
    int Kod_KOR = 0, Kod_KOR2 = 0, Kod_KORZB = 0, Kod_ZUS = 0, Kod_NK = 0, Kod_NGU = 0, Kod_SODOff = 0;
    int Kod_26 = 0, Kod_P40 = 0, Kod_P8C = 0, Kod_P8S = 0, Kod_PR = 0, Kod_RW = 0, Kod_Z3 = 0,
        Kod_P11Zagr = 0;
    int Typ_pola_Wz = 0, Typ_pola_Ww = 0, Prec = 0, Link_SYS = 0;
    int DD = 0; // a PrintedValue
    bool Aktywny = false, Hidden = false, PE = false;
    bool D_Opis = false; // documents print its description too
    bool DL = false, DP = false, DLWZ = false, DPWZ = false, BoldPrint = false; // on lists and payslips
    bool seeksGoal = false; // one of its formulas calls calcgl

    static ComponentDefinition ofRow(const TDataSet &row);

    int code(kodOps which) const; // 0 for kodNone

    // Whether it belongs to the n-th kind, group or report; with 0, whether it belongs to none.
    bool PobieracDaneZAngazu(int iAngaz) const;
    bool ZGrupyDanychDoNalicz(int iGrupa) const;
    bool SklWchodziDoZbiorowki(int iZbiorowki) const;
    bool SklWchodziDoWynagrodzenia(int iWynagrodzenia) const;
    bool SklWchodziDoZestKoszt(int iZestawienia) const;
};

// All components of the firm, in their order (X_J).
class ComponentDefinitions {
public:
    explicit ComponentDefinitions(std::vector<ComponentDefinition> components = {});

    auto begin() const { return content->components.begin(); }
    auto end() const { return content->components.end(); }
    // None when there is no such component. Valid as long as this object or a copy of it is.
    const ComponentDefinition *find(int id) const;

    // Whether any component enters the base of leave pay, or of the leave equivalent, with that code.
    bool hasWPU(int code) const { return has(content->leaveCodes, code); }
    bool hasWPE(int code) const { return has(content->equivalentCodes, code); }
    // The components that count for the n-th kind of engagement by X_IAngaz; all of them for 0.
    const std::vector<int> &AngUrl(int engagement) const {
        return content->ofEngagement.at(size_t(engagement));
    }

private:
    using BaseCodes = std::bitset<30>;
    static bool isBaseCode(int code) { return code >= 1 && size_t(code) < BaseCodes().size(); }
    static bool has(const BaseCodes &codes, int code) { return isBaseCode(code) && codes[size_t(code)]; }

    struct Content {
        std::vector<ComponentDefinition> components;
        std::unordered_map<int, size_t> placeOfId;
        BaseCodes leaveCodes, equivalentCodes;
        std::array<std::vector<int>, mostEngagementKinds + 1> ofEngagement;
    };
    std::shared_ptr<const Content> content; // copies are cheap
};
