/*
 * Tells how the current employee is employed, as a sentence, and for an agency worker also names
 * the user employers. The contracts are read through the detail tables of the current employment,
 * so the row where ZatrT stands decides the answer; goToEmploymentOfToday moves it when needed.
 * Today is mainCurDate throughout. A period end only limits which civil contracts count and picks
 * the earlier user employers.
 */
#include "documents/earnings_certificate/employment_description.h"

#include "documents/earnings_certificate/user_employer.h"
#include "documents/engine/html.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

// Stands in for a missing period end, so that no civil contract is left out for beginning too
// late.
constexpr TDateTime endOfTime = 1'000'000;

WorkPeriod periodOf(const DetailRows::Row &contract) {
    return {contract[u"Data_rozpoczecia_pracy"].toDateTime(),
            contract[u"Data_zakonczenia_pracy"].toDateTime()};
}

// The order by conclusion matters: employedUnderContracts takes the start of the first contract
// and the end of the last.
Employed underContracts() {
    std::vector<WorkPeriod> periods;
    for (const auto &contract : DetailRows(*PDM->UmPracaT, byConclusion))
        if (contract[u"Status"].toInt() == statusApproved) // a planned one may never come into force
            periods.push_back(periodOf(contract));
    return employedUnderContracts(periods, MainVar::mainCurDate);
}

Employed underCivilContracts(TDateTime begunBy) {
    std::vector<WorkPeriod> periods;
    // The three kinds are pooled, and their order does not matter, since each contract is judged
    // by itself.
    for (RADOTable *contracts : {PDM->UmZlecT, PDM->UmDzieloT, PDM->UmOrgT})
        for (const auto &contract : DetailRows(*contracts, byConclusion))
            periods.push_back(periodOf(contract));
    return employedUnderCivilContracts(periods, begunBy, MainVar::mainCurDate);
}

// The user employers of that day, if they have changed since, and the present one.
QString userEmployers(TDateTime day) {
    const UserEmployer employer = currentUserEmployer();
    // Without a present employer the earlier ones are not named either.
    if (employer.name.isEmpty())
        return {};
    QString names;
    for (const auto &[from, to, name] : employer.earlier)
        if (DateInPeriod(day, from, to) && !name.isEmpty())
            names += html(name) + u"<br>"_s;
    return names + html(employer.name);
}

} // namespace

// One that the host stands on may have ended, while the employee works here under another.
void goToEmploymentOfToday() {
    RADOTable &employments = *PDM->ZatrT;
    // Evaluated anew on each row, because the contracts follow the employment.
    const auto isOfToday = [] { return underContracts() == Employed::now; };
    if (employments.Editing() || PDM->UmPracaT->Editing() || employments.NoRecords() || isOfToday())
        return;
    const int chosen = employments[u"X_I"].AsInteger();
    for (employments.First(); !employments.Eof(); employments.Next())
        if (isOfToday())
            return;
    // No employment is of today, so the one chosen before the search is restored.
    employments.Locate(u"X_I"_s, chosen);
}

EmploymentSentence GetOpisZatrudnienia() {
    return employmentSentence(underContracts(), underCivilContracts(MainVar::mainCurDate),
                              PDM->PlecPracownika(), {});
}

EmploymentDescription GetOpisZatrudnieniaZDzialem(std::optional<TDateTime> PeriodEnd) {
    const TDateTime end = PeriodEnd.value_or(endOfTime);
    const Employed underContract = underContracts();
    EmploymentDescription description{employmentSentence(underContract, underCivilContracts(end),
                                                         PDM->PlecPracownika(),
                                                         PeriodEnd ? u" w zadanym okresie"_s : QString())
                                          .text};
    // Somebody whose employment contract has ended counts as earlier, not never, and gets no user
    // employer.
    if (underContract == Employed::never && PDM->isAgencyWorker())
        description.userEmployer = TagText::markup(userEmployers(end));
    return description;
}
