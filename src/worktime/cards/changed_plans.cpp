#include "worktime/cards/changed_plans.h"

#include "foundation/main_var.h"
#include "tables/past_rights.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/closed_months.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/registrations/registered_card.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

void storePlan(CardMonth month) {
    const PastRights rights(*dtmTabele->tblKartaPracy);
    dtmTabele->besideCardMonth([&] { dtmTabele->fillCard(month, {.completes = false}); });
}

// Whether that is overtime depends on the part of full time, also under a plan that stays as it is.
bool hasWorkOnFreeDays(const TGlobalKPBuf &card) {
    return worktime::hasOption(u"ECPN") &&
           std::ranges::any_of(std::views::iota(1, card.month.days() + 1),
                               [&](int day) { return isFreeKind(card.NDP[day]) && IsPracDay(card.DP[day]); });
}

// Leave by the hour is taken off them.
bool hasGivenHours(const TGlobalKPBuf &card) {
    return worktime::hasOption(u"ECP") &&
           RegisteredCard{.key = card.card, .month = card.month}.registeredDays().given != 0;
}

void countAnew(CardMonth month) {
    const PastRights rights(*dtmTabele->tblKartaPracy);
    dtmTabele->besideCardMonth([&] { dtmTabele->changeCardOf(month, [] { planHasChanged = true; }); });
}

} // namespace

void renewStoredPlans(TDateTime since) {
    for (const TGlobalKPBuf &card : readCardHeaders(worktime::employment(), CardMonth::of(since)))
        if ((hasWorkOnFreeDays(card) || hasGivenHours(card)) && !isClosedForCards(card.month))
            countAnew(card.month);
        else
            storePlan(card.month);
}

// Few firms leave days without a shift, so whoever enters an absence elsewhere waits for no card.
void renewDaysWithoutShift(TDateTime since) {
    dtmTabele->openCards(); // which adds the column
    const auto cards =
        selectRows(u"SELECT [ROK], [MIESIAC] FROM NKART_PR WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment "
                   u"AND [ROK]*12+[MIESIAC]-1>=:First AND [X_DNI_BEZ_ZMIANY]<>0"_s,
                   {{u"Employment"_s, worktime::employment()}, {u"First"_s, CardMonth::of(since).serial()}});
    for (const TDataSet &row : cards)
        storePlan({row[u"ROK"].AsInteger(), row[u"MIESIAC"].AsInteger()});
}

// Nobody says since when an employment has its calendar. What was recorded and the leave of past months went
// by the one of then, which the card names; a limit of leave names one only to know how long a day is.
void takeNewCalendar(TDateTime) {
    const CardMonth now = CardMonth::of(MainVar::mainCurDate);
    for (const TGlobalKPBuf &card : readCardHeaders(worktime::employment(), {now.year, 1})) {
        if (std::ranges::any_of(card.DP.items, isRecordedDay) || isClosedForCards(card.month))
            continue;
        const int changed = changeRows(
            *dtmTabele->tblKartaPracy,
            u"UPDATE NKART_PR SET [X_I_KALENDARZA]=:Calendar WHERE [X_I]=:Card AND [X_I_KALENDARZA]>0 AND "
            u"[X_I_KALENDARZA]<>:Calendar AND ISNULL([USR_MOD],0)=0 AND NOT EXISTS(SELECT 1 FROM KART_URL "
            u"WHERE [X_I_HISTORII]=:Employment AND [L]=0 AND [OD]>=:First AND [OD]<=:Last AND [OD]<:Now)"_s,
            {{u"Calendar"_s, worktime::employmentCalendar()},
             {u"Card"_s, card.card},
             {u"Employment"_s, worktime::employment()},
             {u"First"_s, Variant::dateTime(card.month.first())},
             {u"Last"_s, Variant::dateTime(card.month.last())},
             {u"Now"_s, Variant::dateTime(now.first())}});
        if (changed > 0)
            storePlan(card.month);
    }
}
