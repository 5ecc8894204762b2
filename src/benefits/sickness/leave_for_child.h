#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <span>
#include <vector>

// Paternity and parental leave by the law: how long it lasts, until when, and what benefit it earns. Nothing
// here knows a table.

namespace ChildLeave { // RODZAJ_URL
enum Kind : int { paternity = 0, parental = 1 };
}

struct ChildLeaveRequest {
    TDateTime DATA_OD = 0, DATA_DO = 0; // both included
    int WYMIAR = 0, RODZAJ_ZAS = 0;     // weeks and percentage, of parental leave

    int days() const { return int(DATA_DO - DATA_OD) + 1; }
};

struct Child {
    TDateTime Data_urodzenia = 0, Data_przysposob = 0;
    bool Odrocz_szkoly = false;
};

// Why the request can't be stored beside the others of its kind for the child; empty when it can.
QString refusalOfParental(const ChildLeaveRequest &request, std::span<const ChildLeaveRequest> others,
                          const Child &child);
QString refusalOfPaternity(const ChildLeaveRequest &request, std::span<const ChildLeaveRequest> others,
                           const Child &child);
QString noteOnParental(int WYMIAR); // what users are reminded of

// A request becomes benefit cards, one for each month and percentage.
struct BenefitPeriod {
    TDateTime from = 0, to = 0;
    int R_NIEOB = 0;
    friend bool operator==(const BenefitPeriod &, const BenefitPeriod &) = default;
};
std::vector<BenefitPeriod> paternityPeriods(const ChildLeaveRequest &request);
// Earlier: the child's requests of parental leave before this one.
std::vector<BenefitPeriod> parentalPeriods(const ChildLeaveRequest &request,
                                           std::span<const ChildLeaveRequest> earlier);
