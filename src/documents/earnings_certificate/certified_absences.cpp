#include "documents/earnings_certificate/certified_absences.h"

#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/months/buffered_days.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <ranges>

using namespace Qt::StringLiterals;

std::vector<int> certifiedEmployments(bool all) {
    const int current = worktime::employment();
    std::vector<int> employments = {current};
    if (all)
        for (const int each :
             selectNumbers(u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND "
                           u"[AktZatrudnienie]=1 AND [X_I]<>:Current"_s,
                           {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}, {u"Current"_s, current}}))
            employments.push_back(each);
    return employments;
}

CertifiedAbsences::CertifiedAbsences(const CountedLists &months, const std::vector<int> &employments) {
    if (employments.size() > 1) {
        const TableWalk others(*PDM->ZatrT);
        for (const int employment : employments | std::views::drop(1))
            if (PDM->ZatrT->Locate(u"X_I"_s, employment))
                takeDays(months);
    }
    takeDays(months); // last, as the months that were read stay for others
}

void CertifiedAbsences::takeDays(const CountedLists &months) {
    dtmTabele->CzytajLastRok(months.yearTo, months.monthTo, months.months());
    const DayRange period = months.period();
    walkBufferedRange(period.from, period.to, [this](BufferedDay day) {
        if (isDayCode(day.code()) && !IsPracDay(day.code()))
            days.insert({day.date(), {day.code(), day.benefit()}});
    });
}

TKpOkresArray CertifiedAbsences::periods(int code, int benefit) const {
    TKpOkresArray periods;
    for (const auto &[day, absence] : days) {
        if (absence.code != code || (benefit != 0 && absence.benefit != benefit))
            continue;
        if (periods.empty() || day > periods.back().DoDaty + 1)
            periods.push_back({.OdDaty = day});
        periods.back().DoDaty = day;
        periods.back().IlDni = int(day - periods.back().OdDaty) + 1;
    }
    return periods;
}
