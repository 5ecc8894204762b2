#include "benefits/sickness/leave_for_child.h"

#include "benefits/sickness/benefit_codes.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// By weeks: for one child and for several, and both for parents who work part time meanwhile.
constexpr struct ParentalExtent {
    int weeks, mostDays;
    bool besidePartTimeWork;
} parentalExtents[] = {{32, 224, false}, {34, 238, false}, {64, 448, true}, {68, 476, true}};

const ParentalExtent &extentOf(int weeks) {
    const auto *const found = std::ranges::find(parentalExtents, weeks, &ParentalExtent::weeks);
    return found != std::end(parentalExtents) ? *found : parentalExtents[0];
}

bool goesBeyond(const ChildLeaveRequest &request, TDateTime last) {
    return std::max(request.DATA_OD, request.DATA_DO) > last;
}

int daysWith(const ChildLeaveRequest &request, std::span<const ChildLeaveRequest> others) {
    int days = request.days();
    for (const ChildLeaveRequest &other : others)
        days += other.days();
    return days;
}

// Who had begun with the full benefit gets 60 % after it, else the percentage stays.
bool mayFollow(int percent, int earlier) {
    return earlier == 100 ? percent == 100 || percent == 60 : percent == earlier;
}

QString differsFromEarlier(const ChildLeaveRequest &request, const ChildLeaveRequest &other) {
    if (other.WYMIAR != request.WYMIAR)
        return u"Znaleziono wcześniejsze wnioski z innym wymiarem."_s;
    if (mayFollow(request.RODZAJ_ZAS, other.RODZAJ_ZAS))
        return {};
    switch (other.RODZAJ_ZAS) {
    case 100:
        return u"Procent zasiłku w poprzednim wniosku wynosi 100, więc w tym musi wynosić 60 lub 100"_s;
    case 80:
        return u"Procent zasiłku w poprzednim wniosku wynosi 80, więc w tym również musi wynosić 80"_s;
    case 60:
        return u"Procent zasiłku w poprzednim wniosku wynosi 60, więc w tym również musi wynosić 60"_s;
    default:
        return {};
    }
}

// Full benefit is paid for the first 6 weeks, with several children for 8.
int daysOfFullBenefit(int WYMIAR) { return WYMIAR == 34 ? 56 : 42; }

int absenceAt(int percent) {
    return percent == 100  ? BenefitAbsence::parental100
           : percent == 80 ? BenefitAbsence::parental80
                           : BenefitAbsence::parental60;
}

// Cuts the days at the ends of months, and after the last one of the first kind.
std::vector<BenefitPeriod> byMonths(const ChildLeaveRequest &request, int kind, TDateTime lastOfKind,
                                    int kindAfter) {
    std::vector<BenefitPeriod> periods;
    for (TDateTime from = request.DATA_OD; from <= request.DATA_DO;) {
        const DateParts date = decodeDate(from);
        TDateTime to =
            std::min(request.DATA_DO, encodeDate(date.year, date.month, daysInMonth(date.year, date.month)));
        if (from <= lastOfKind)
            to = std::min(to, lastOfKind);
        periods.push_back({from, to, from <= lastOfKind ? kind : kindAfter});
        from = to + 1;
    }
    return periods;
}

} // namespace

QString refusalOfParental(const ChildLeaveRequest &request, std::span<const ChildLeaveRequest> others,
                          const Child &child) {
    constexpr int monthsOfLife = 72;
    for (const ChildLeaveRequest &other : others)
        if (const QString reason = differsFromEarlier(request, other); !reason.isEmpty())
            return reason;
    const ParentalExtent &extent = extentOf(request.WYMIAR);
    if (daysWith(request, others) > extent.mostDays)
        return u"Przekroczona ilość dni na urlop rodzicielski"_s;
    if (extent.weeks == parentalExtents[0].weeks && child.Data_urodzenia != 0 &&
        goesBeyond(request,
                   encodeDate(decodeDate(addMonths(child.Data_urodzenia, monthsOfLife)).year, 12, 31)))
        return u"Urlop rodzicielski przysługuje do końca roku, w którym dziecko ukończyło 6 lat"_s;
    return {};
}

QString noteOnParental(int WYMIAR) {
    const ParentalExtent &extent = extentOf(WYMIAR);
    return extent.besidePartTimeWork ? u"Pamiętaj, że wymiar %1 tygodni przysługuje pracownikom na niepełnym "
                                       u"etacie, łączących pracę z "
                                       u"urlopem."_s.arg(extent.weeks)
                                     : QString();
}

QString refusalOfPaternity(const ChildLeaveRequest &request, std::span<const ChildLeaveRequest> others,
                           const Child &child) {
    constexpr int mostDays = 14, months = 24, monthsUntilSchool = 84, monthsWhenPostponed = 120;
    if (daysWith(request, others) > mostDays)
        return u"Przekroczona ilość dni na urlop ojcowski"_s;
    const auto isLate = [&](TDateTime since, int after) {
        return since != 0 && goesBeyond(request, addMonths(since, after));
    };
    if (child.Data_przysposob == 0)
        return isLate(child.Data_urodzenia, months)
                   ? u"Urlop ojcowski przysługuje w ciągu 2 lat od daty urodzenia dziecka"_s
                   : QString();
    if (isLate(child.Data_przysposob, months))
        return u"Urlop ojcowski przysługuje w ciągu 2 lat od daty przysposobienia dziecka"_s;
    if (!isLate(child.Data_urodzenia, child.Odrocz_szkoly ? monthsWhenPostponed : monthsUntilSchool))
        return {};
    return child.Odrocz_szkoly ? u"Urlop ojcowski przysługuje do ukończenia 10 roku życia przez dziecko "
                                 u"przysposobione przy odroczonym obowiązku szkolnym"_s
                               : u"Urlop ojcowski przysługuje do ukończenia 7 roku życia przez dziecko "
                                 u"przysposobione"_s;
}

std::vector<BenefitPeriod> paternityPeriods(const ChildLeaveRequest &request) {
    return byMonths(request, BenefitAbsence::paternity, request.DATA_DO, BenefitAbsence::paternity);
}

std::vector<BenefitPeriod> parentalPeriods(const ChildLeaveRequest &request,
                                           std::span<const ChildLeaveRequest> earlier) {
    int used = 0, percent = 0;
    for (const ChildLeaveRequest &before : earlier) {
        used += before.days();
        if (isOneOf(before.WYMIAR, {32, 34}) && used >= daysOfFullBenefit(before.WYMIAR))
            percent = before.RODZAJ_ZAS == 80 ? 80 : 60;
    }
    if (percent == 0 && request.RODZAJ_ZAS == 100)
        return byMonths(request, BenefitAbsence::parental100,
                        request.DATA_OD + daysOfFullBenefit(request.WYMIAR) - used - 1,
                        BenefitAbsence::parental60);
    const int kind = absenceAt(percent != 0 ? percent : request.RODZAJ_ZAS == 80 ? 80 : 60);
    return byMonths(request, kind, request.DATA_DO, kind);
}
