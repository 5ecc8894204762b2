#include "personnel/registers/remote_work_cards.h"

#include "tables/past_rights.h"
#include "tables/transaction.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/registrations/registered_card.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

void forEachMonthOf(const RemotePeriod &period, const std::function<void(CardMonth)> &step) {
    if (period.from <= 0 || period.to < period.from)
        return;
    for (CardMonth month = CardMonth::of(period.from); month <= CardMonth::of(period.to);
         month = month.plus(1))
        step(month);
}

void pracazdalnaCheckKPLocks(const RemotePeriod &period) {
    forEachMonthOf(period, [](CardMonth month) {
        if (dtmTabele->tblKartaPracy->Locate(u"MIESIAC;ROK"_s, Variant::Array{month.month, month.year}, {},
                                             true))
            dtmTabele->tblKartaPracy->CheckLock(0, false);
    });
}

void changeWorkingDaysOf(const RemotePeriod &period, const std::function<void(int day)> &change) {
    forEachMonthOf(period, [&](CardMonth month) {
        dtmTabele->changeCardOf(month, [&] {
            for (int day = 1; day <= month.days(); ++day)
                if (month.day(day) >= dateOf(period.from) && month.day(day) <= period.to &&
                    isWorkingKind(arrDniNominalne[day].NDP))
                    change(day);
        });
    });
}

// Days of leave, sickness or a business trip have other codes, and so stay as they are.
void enterDay(int day, TDateTime fromHour, TDateTime toHour) {
    const int code = arrKartaPracy[day].code();
    if (code == kpNominalne || (code == kpDniPracy && DayPlans().isFollowed(day)))
        dtmTabele->SetDzienPracy(day, fromHour, toHour);
}

// Also beneath an absence that came later. What the clock has registered is no remote work's.
void takeBackDay(int day) {
    const auto isClocked = [&] {
        return worktime::hasOption(u"ECP") && isMarked(RegisteredCard::current().registeredDays().real, day);
    };
    if (codeToStore(day, RokKarty) == kpDniPracy && !isClocked())
        dtmTabele->ResetDzien(day);
}

} // namespace

void replaceRemoteDaysInCards(const RemotePeriod &before, const RemotePeriod &now) {
    if (!before.standsInCards() && !now.standsInCards())
        return;
    const PastRights rights(*dtmTabele->tblKartaPracy);
    dtmTabele->besideCardMonth([&] {
        if (before.isMeantForCards())
            pracazdalnaCheckKPLocks(before);
        pracazdalnaCheckKPLocks(now);

        const bool withHours = now.entry == RemotePeriod::givenHours;
        allOrNothing([&] {
            if (before.standsInCards())
                changeWorkingDaysOf(before, takeBackDay);
            if (now.standsInCards())
                changeWorkingDaysOf(now, [&](int day) {
                    enterDay(day, withHours ? now.fromHour : 0, withHours ? now.toHour : 0);
                });
        });
    });
}
