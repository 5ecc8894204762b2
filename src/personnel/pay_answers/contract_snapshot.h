#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <span>
#include <vector>

// What a contract says besides its pay is asked for like a pay component, by a negative number.
namespace ContractItem {
enum : int {
    fraction = -1, // of full time
    fractionNumerator = -2,
    fractionDenominator = -3,
    insuranceTitle = -4, // a text: the value is 0
    teacherGrade = -5,
    fractionPeriod = -6, // not held: 0
    contractKind = -7,
    employeeKind = -8,
    gradeCategory = -9,
    bridgingPension = -10,
    start = -11, // within the month
    firstJob = -12,
    currency = -13,
    noSickPayContinuation = -14,
    jobParameter1 = -101, // of the position that the contract names
    jobParameter2 = -102,
    jobParameter3 = -103,
};
} // namespace ContractItem

// A row of an employment's chain of contracts, as pay needs it.
struct ContractSnapshot {
    struct PayItem {
        int component = 0;
        double given = 0, computed = 0;
    };

    int Ide = 0;
    TDateTime OkresOd = 0, OkresDo = 0, endOfWork = 0;
    std::vector<PayItem> items;
    double EtatLicznik = 0, EtatMianownik = 0;
    QString KTU;
    int StopienAwansuZawodowego = 0, RodzajUmowy = 0, RodzajPracow = 0, KategoriaZaszer = 0, Waluta = 0,
        job = 0;
    bool FEP = false, PierwszaPraca = false, NieKontChor = false;

    const PayItem *item(int component) const; // none when the contract lacks it
    double fraction() const { return EtatMianownik > 0 ? EtatLicznik / EtatMianownik : 0; }
    double attribute(int contractItem) const; // 0 for those that the row alone can't tell
};

struct CoveredDays {
    const ContractSnapshot *contract = nullptr;
    TDateTime from = 0, to = 0;
};
// The contracts in force in the period, the latest first. Of rows that begin on one day only the last counts.
std::vector<CoveredDays> contractsInForce(std::span<const ContractSnapshot> chain, TDateTime from,
                                          TDateTime to);
