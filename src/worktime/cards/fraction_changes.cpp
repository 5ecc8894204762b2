#include "worktime/cards/fraction_changes.h"

#include "tables/past_rights.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/nominal_minutes.h"
#include "worktime/cards/closed_months.h"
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
            if (nominal.NGP == minutesOfFraction(before[size_t(day - 1)], nominal.NGPK) &&
                std::ranges::find(planned, day) == planned.end())
                nominal.NGP = minutesOfFraction(now[size_t(day - 1)], nominal.NGPK);
        }
        if (worktime::hasOption(u"ECP"))
            dtmTabele->LiczFaktyczneNadgodziny();
    });
}

} // namespace

void changeWithNominalTime(const std::function<void()> &change) {
    static bool isUnderWay = false; // a change writes further rows, and the cards need the last state
    const int employment = worktime::employment(); // the change may take it out of the user's sight
    const std::vector<TGlobalKPBuf> cards =
        isUnderWay || !dtmTabele ? std::vector<TGlobalKPBuf>() : readCardHeaders(employment);
    if (cards.empty())
        return change();
    const std::vector<ContractTerms> before = dtmTabele->contractsOf(employment);
    {
        const QScopedValueRollback outermost(isUnderWay, true);
        change();
    }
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
