/*
 * Collects what the calculation of limits needs to know about the employment on which PDM->ZatrT
 * stands: its dates, earlier jobs, absences, part of full time, seniority and agency periods.
 * readLimitYear loads the year buffer and returns facts that go on looking into it, so they hold
 * until another year is read there. readAnnualLeaveFacts starts from these and adds plain values,
 * then functions that query when they are called. Those functions look at the tables' position at
 * that moment, so the employment must not change while the facts are in use.
 */
#include "worktime/leave/limit_facts.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "payroll/interpreter/source_data.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/personnel_module.h"
#include "tables/row_by_key.h"
#include "worktime/leave/special_limits.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/leave/year_fractions.h"
#include "worktime/months/month_buffers.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// The key comes from the employment's row, so these statements follow ZatrT even while PracownikT
// stands on somebody else.
SqlParameters ofCurrentEmployee() { return {{u"Employee"_s, PDM->ZatrT[u"X_IPracownik"].AsInteger()}}; }

// The statement begins with the two dates.
std::vector<WholeDays> periodsOfEmployee(const QString &sql) {
    std::vector<WholeDays> periods;
    for (const TDataSet &row : selectRows(sql, ofCurrentEmployee()))
        periods.push_back(WholeDays::between(row.Fields()[0]->AsDateTime(), row.Fields()[1]->AsDateTime()));
    return periods;
}

// Asks for the seniority that counts towards leave, over all employments. What differs between the
// callers is which activities count and whether traineeships are left out.
TOkres seniorityForLeave(TDateTime day, TSetOfrzOps activities, bool withoutTraineeships) {
    try {
        TOkresArray all;
        return PDM->StazNaDzien(allEmployments, stazUrlop, 0, day, all, activities, withoutTraineeships);
    } catch (const Exception &) {
        return {}; // he has no dated employment
    }
}

TDateTime startOfFirstEmployment() {
    // Besides the current employment, kinds 1 to 3 from the history count as employment here;
    // other entries can't move the date back.
    const Variant first =
        selectValue(u"SELECT MIN([Od]) FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee "
                    u"AND ([AktZatrudnienie]=1 OR [Rodzaj_zatrudnienia] BETWEEN 1 AND 3)"_s,
                    ofCurrentEmployee());
    // MIN over no rows is null. MAX_DATE then puts the first employment after any real day, so
    // that nobody seems to have started one.
    return first.isNull() ? MAX_DATE : first.toDateTime();
}

// A month counts whole with half the minimum wage, and half with any less.
double monthsEarnedIn(int year) {
    PositionIdentity whose;
    whose.IZatrudnienie = worktime::employment();
    double months = 0;
    // Adding a month to December changes the year, which ends the loop after twelve rounds.
    for (CardMonth month = {year, 1}; month.year == year; month = month.plus(1)) {
        const Money earned =
            LDM->sumOfStored({StoredSum::Value::field, StoredSum::Basis::card, StoredSum::Scope::employment,
                              SysField::TPlacaBrutto, month.first(), month.last()},
                             whose);
        // With a minimum of 4000, earnings of 2000 give 1 and 1999 give 0.5; zero or a negative
        // sum gives nothing. The minimum is asked for by month, as it may change within the year.
        if (earned > Money())
            months +=
                earned * 2 >= MmDM->PobierzWartParametruOd(u"min_kraj", year, month.month, false) ? 1 : 0.5;
    }
    return months;
}

// An agency keeps each firm that it sends people to as a unit, and may have entered one more than once.
bool isSameUnit(int one, int other) {
    const auto namesOf = [](int unit) {
        const auto row = rowByKey(u"SELECT [NAZWA], [P_Nazwa] FROM DZIAL WITH (NOLOCK)"_s, unit);
        // Spaces around a name and the case of its letters don't make another unit.
        const auto plain = [&](size_t column) {
            return row->Fields()[column]->AsString().trimmed().toUpper();
        };
        return std::pair(plain(0), plain(1));
    };
    const auto [name, firm] = namesOf(one);
    const auto [otherName, otherFirm] = namesOf(other);
    // The names must agree, but the firms contradict each other only when both are entered:
    // "Depot" without a firm matches "Depot" of any firm. Hence two units that match a third need
    // not match one another.
    return name == otherName && (firm == otherFirm || firm.isEmpty() || otherFirm.isEmpty());
}

// Agency employments that began before this one, the latest first. The condition on the dates also
// drops a period whose end is null, since a comparison with null is not true in SQL.
std::vector<AgencyPeriod> earlierAgencyPeriods() {
    SqlParameters parameters = ofCurrentEmployee();
    parameters.insert(parameters.end(),
                      {{u"Start"_s, PDM->ZatrT[u"Od"].Value()}, {u"Own"_s, worktime::employment()}});
    const auto rows = selectRows(
        u"SELECT H.[Od], H.[Do], H.[X_IDzial], H.[X_IOddzial], (SELECT MAX(U.[OD]) FROM KART_URL U "
        u"WHERE U.[X_I_HISTORII]=H.[X_I] AND U.[L]=1) AS LastLimit FROM HISTORIA H WITH (NOLOCK) "
        u"WHERE H.[X_IPracownik]=:Employee AND H.[Od]<:Start AND H.[Do]>=H.[Od] AND H.[Tymczasowy]=1 "
        u"AND H.[X_I]<>:Own ORDER BY H.[Od] DESC"_s,
        parameters);
    // Without mainExDzial the branch is 0, which turns its comparison off and leaves the
    // department alone to decide.
    const int branch = MainVar::mainExDzial ? PDM->ZatrT[u"X_IOddzial"].AsInteger() : 0;
    std::vector<AgencyPeriod> periods;
    // One match is enough for the same firm, by branch or by department. The branch is tried
    // first, and a branch of 0 on the current employment matches nothing.
    for (const TDataSet &row : rows)
        periods.push_back(
            {WholeDays::between(row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime()),
             row.FieldByName(u"LastLimit").AsDateTime(),
             (branch > 0 && isSameUnit(branch, row[u"X_IOddzial"].AsInteger())) ||
                 isSameUnit(PDM->ZatrT[u"X_IDzial"].AsInteger(), row[u"X_IDzial"].AsInteger())});
    return periods;
}

// A month without leave must not count with its part of full time.
MeanFraction fractionEarningLeave(const LimitYear &year, bool withEarlierJobs) {
    YearFractions fractions = readYearFractions(year.year, withEarlierJobs);
    const auto isLost = [&](int code) { return year.earnsNoLeave(code); };
    bool losesMonths = false;
    for (CardMonth month = {year.year, 1}; month.year == year.year; month = month.plus(1)) {
        const WholeDays days = WholeDays::ofMonths(month, month);
        // One day that isn't lost keeps the month: with 29 lost days out of 30 it still counts
        // with its fraction.
        if (year.countDays(days, isLost) < month.days())
            continue;
        // MeanFraction::in answers a month of 0 with the mean, so asking for a lost month later
        // doesn't give 0.
        fractions.months[month.month] = 0;
        losesMonths = true;
    }
    // The gains must be taken after the lost months are set to 0, or they would describe stretches
    // that earn nothing.
    const double gain20 = fractions.roundingGain(20), gain26 = fractions.roundingGain(26);
    // Where months are lost and rounding would add something, both gains are dropped and
    // roundsOnce tells the calculation to round the whole instead. If neither gain is there,
    // nothing changes.
    const bool roundsOnce = losesMonths && (gain20 != 0 || gain26 != 0);
    return {fractions.average(), roundsOnce ? 0 : gain20, roundsOnce ? 0 : gain26, roundsOnce,
            fractions.months};
}

} // namespace

LimitYear readLimitYear(int year) {
    std::vector<EarlierJob> jobs = readEarlierJobs();
    // Later steps count months and days taken for whatever job is in the list, so entries that
    // aren't work have to go first.
    std::erase_if(jobs, [](const EarlierJob &job) { return !job.isWork; });
    // Must precede the fractions below, which read the day codes from this buffer to find the lost
    // months.
    dtmTabele->CzytajRok(year);
    LimitYear facts = {
        .year = year,
        .employment = WholeDays::between(PDM->ZatrT[u"Od"].AsDateTime(), PDM->ZatrT[u"Do"].AsDateTime()),
        .jobs = std::move(jobs),
        .codeOfDay = [](const DateParts &date) { return arrListaObecn[date.day][date.month]; }};
    // Both calls look at the days through facts itself, so its year and codeOfDay have to be set
    // by now. They differ in whether the year's earlier jobs take part in the mean.
    facts.fraction = fractionEarningLeave(facts, false);
    facts.fractionWithEarlier = fractionEarningLeave(facts, true);
    return facts;
}

AnnualLeaveFacts readAnnualLeaveFacts(int year) {
    constexpr int byCalendarYear = 0, ofAge = 18;
    AnnualLeaveFacts facts;
    // Fills just the LimitYear part of the object; the fields that annual leave adds keep their
    // defaults until they are set below.
    static_cast<LimitYear &>(facts) = readLimitYear(year);
    facts.schoolYears = TOkres::fromColumn(selectValue(u"SELECT [Okres_do_urlopu] FROM Wyksztal WITH "
                                                       u"(NOLOCK) WHERE [X_IPracownik]=:Employee"_s,
                                                       ofCurrentEmployee())
                                               .toInt())
                            .Year;
    facts.firstEmployed = startOfFirstEmployment();
    facts.outworker = PDM->ZatrT[u"Nakladczy"].AsBoolean();
    facts.apprentice = isApprenticeIn(year);
    // The age is asked for as of 1 January, and for an apprentice alone: for anybody else the
    // answer is false without looking.
    facts.isUnder18 =
        facts.apprentice && PDM->WiekPracownika(facts.days().from, byCalendarYear, false) < ofAge;
    facts.agencyWorker = LeaveCard::IsTymczasowy();
    facts.accrualMonths = !facts.agencyWorker ? 12 : LeaveCard::IsT36() ? 36 : 18;
    facts.accruesInHours = DM->ReadLocalDefProgramIniBool(u"Zaawansowane"_s, u"FirstUrlGodz"_s, false);

    // Here one kind of activity counts and traineeships are left out, while seniorityOn takes the
    // usual activities with traineeships. The results may differ for the same day.
    facts.workSeniorityOn = [](TDateTime day) { return seniorityForLeave(day, {rzPozostale}, true); };
    facts.seniorityOn = [](TDateTime day) { return seniorityForLeave(day, usualActivities, false); };
    facts.dayOfSeniority = [](TOkres length) {
        return PDM->DzienNaStaz(allEmployments, stazUrlop, 0, length, true, false);
    };
    // The year is captured by value, as the function outlives this call. The months are those of
    // the year before.
    facts.monthsEarnedLastYear = [year] { return monthsEarnedIn(year - 1); };
    // The start is kept from now, but the earlier periods are read from the tables when the
    // function is called.
    facts.daysCarriedOver = [start = facts.employment.from] {
        return agencyDaysCarried(start, earlierAgencyPeriods());
    };
    return facts;
}

// One shared day is enough: a period of entitlement that ends on 1 January still gives the whole
// year its answer.
bool hasChildToCareFor(WholeDays days) {
    return std::ranges::any_of(
        periodsOfEmployee(u"SELECT [D_DniUrlOd], [D_DniUrlDo] FROM DZIECI WITH (NOLOCK) "
                          u"WHERE [X_IPracownik]=:Employee AND [D_dni_url_nad_dzieckiem]=1"_s),
        [&](WholeDays entitled) { return !entitled.within(days).isEmpty(); });
}

// The row's key settles the order of periods that start on the same day, so repeated reads agree.
std::vector<WholeDays> readSevereDisabilities() {
    return periodsOfEmployee(u"SELECT [Okres_od], [Okres_do] FROM Niepelno WITH (NOLOCK) WHERE "
                             u"[X_IPracownik]=:Employee AND [Stopien_niepelnosprawn] IN (1, 2) "
                             u"ORDER BY [Okres_od], [X_I]"_s);
}

TDateTime dayOfAYearWorkedSince(TDateTime day) {
    // The switch is shared by the whole personnel module. The rollback restores it on leaving,
    // also when the search throws.
    const QScopedValueRollback allWork(PDM->LiczCalyStazLacznieZHistoriaZatrudnienia, true);
    return PDM->DzienNaStaz(allEmployments, stazStaz, day, {.Year = 1}, true, false);
}
