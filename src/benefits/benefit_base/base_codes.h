#pragma once

#include <bitset>
#include <vector>

// How a pay component enters the base of benefits (Kod_WPC). The texts stand with the components.
namespace BaseShare {
enum Code : int {
    asPaid = 1,
    ofContract = 2,
    perDayWorked = 3, // supplemented up to the whole month
    ofContractLessLeave = 4,
    nominal = 5,
    nominalLessLeave = 6,
    perDayWorkedOrOnLeave = 7,
    nominalForBirth = 8,
    ofContractIfGranted = 9,
    nominalIfGranted = 10,
    ofContractForWholeMonth = 20,
    nominalForWholeMonth = 30,
    ofDataIfGranted = 36,
    nominalIfGrantedByData = 37,
    periodicIfGranted = 38,
    hourlyOfContract = 39,
    ofContractForBirth = 40,

    // Pay for longer periods: one of the first three and one of the others.
    halfYearly = 10,
    quarterly = 20,
    yearly = 30,
    paid = 1,
    paidPerDayWorked = 2,
    paidNominally = 3,
    paidPerDayWorkedOrOnLeave = 4,
    paidPerDayWorkedOrOnLongLeave = 5,
};
} // namespace BaseShare

// The line of the insurer's certificate that shows a component (Kod_Z3).
namespace CertificateLine {
enum Code : int { line6 = 1, line7, line8, line6Supplemented };
}

// The codes that some component of the firm has. A sum over another one would be 0.
struct BaseCodes {
    std::bitset<41> WPC;
    std::bitset<5> Z3;
    std::vector<int> SklOkr; // the components that come from the register of periodic ones

    bool has(int code) const { return WPC[size_t(code)]; }
};
BaseCodes GetWPC();
