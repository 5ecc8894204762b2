#include "worktime/cards/fraction_changes.h"

#include "tables/past_rights.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/nominal_minutes.h"
#include "worktime/cards/closed_months.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/registrations/period_overtime.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

std::vector<double> fractionsOf(std::span<const ContractTerms> contracts, CardMonth month) {
    std::vector<double> fractions;
    for (int day = 1; day <= month.days(); ++day)
        fractions.push_back(fractionOn(contracts, month.day(day)));
    extendFractions(fractions);
    return fractions;
}

// The days that follow no fraction: somebody has planned their hours.
std::vector<int> plannedDaysOf(int card) {
    std::vector<int> days;
    const auto rows =
        selectRows(u"SELECT [DZIEN] FROM HCP WITH (NOLOCK) WHERE [X_I_KARTY]=:Card AND [KOREKTA_KAL]=1"_s,
                   {{u"Card"_s, card}});
    for (; !rows->Eof(); rows->Next())
        days.push_back((*rows)[u"DZIEN"].AsInteger());
    return days;
}

// A day that was filled with the planned hours goes on holding them.
void workAsPlanned(int day, int former, int now) {
    if (worktime::hasOption(u"ECP") || !IsPracDay(arrKartaPracy[day].code()))
        return;
    if (int &worked = arrKartaPracy[day][workedRow]; worked == former) {
        worked = now;
        arrKartaPracy[monthTotals][workedRow] += now - former;
    }
    if (int &worked = arrOdprac[day][actualWork]; worked == former) {
        worked = now;
        arrOdprac[monthTotals][actualWork] += now - former;
    }
}

void takeFractions(const TGlobalKPBuf &card, const std::vector<double> &before,
                   const std::vector<double> &now) {
    const PastRights rights(*dtmTabele->tblKartaPracy);
    dtmTabele->changeCardOf(card.month, [&] {
        if (!dtmTabele->calendarInPlace.followsFraction)
            return;
        const std::vector<int> planned = plannedDaysOf(card.card);
        for (int day = 1; day <= card.month.days(); ++day) {
            NominalDay &nominal = arrDniNominalne[day];
            // Other minutes were typed in.
            if (nominal.NGP != minutesOfFraction(before[size_t(day - 1)], nominal.NGPK) ||
                std::ranges::find(planned, day) != planned.end())
                continue;
            const int former =
                std::exchange(nominal.NGP, minutesOfFraction(now[size_t(day - 1)], nominal.NGPK));
            workAsPlanned(day, former, nominal.NGP);
        }
        if (worktime::hasOption(u"ECP"))
            dtmTabele->LiczFaktyczneNadgodziny();
    });
}

// As it was before the change under way.
struct Former {
    int employment = 0;
    std::vector<TGlobalKPBuf> cards;
    std::vector<ContractTerms> contracts;
};
Former former;

} // namespace

void rememberFractions(TDateTime) {
    former = {worktime::employment(), {}, {}};
    if (dtmTabele)
        former.cards = readCardHeaders(former.employment);
    if (!former.cards.empty())
        former.contracts = dtmTabele->contractsOf(former.employment);
}

void renewNominalTime(TDateTime) {
    const auto [employment, cards, before] = std::exchange(former, {});
    if (cards.empty() || employment != worktime::employment())
        return;
    const std::vector<ContractTerms> now = dtmTabele->contractsOf(employment);
    WholeDays changed = {MAX_DATE, 0};
    for (const TGlobalKPBuf &card : cards) {
        const std::vector<double> earlier = fractionsOf(before, card.month),
                                  fractions = fractionsOf(now, card.month);
        if (earlier == fractions)
            continue;
        changed = {std::min(changed.from, card.month.first()), card.month.last()};
        if (isClosedForCards(card.month))
            continue;
        const PastRights rights(*dtmTabele->tblKartaPracy);
        dtmTabele->besideCardMonth([&] { takeFractions(card, earlier, fractions); });
    }
    renewOvertimeOfPeriods(changed);
}
