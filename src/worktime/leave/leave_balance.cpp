#include "worktime/leave/leave_balance.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/master_of_rows.h"
#include "tables/past_rights.h"
#include "worktime/calendars/day_length.h"
#include "worktime/cards/closed_months.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/leave/leave_pools.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

const QString marksOfLeave = u"[X_I], [X_I_KALENDARZA], [URL_MOD], [USR_MOD]"_s;

LeaveRules leaveRulesOfEmployment() {
    return {.teacher = LeaveCard::IsTeacher(),
            .agencyWorker = LeaveCard::IsTymczasowy(),
            .childcareInHours = PDM->ZatrT[u"Url_dzieck_godz"].AsBoolean(),
            .trainingInHours = PDM->ZatrT[u"Url_szkol_godz"].AsBoolean(),
            .limitOfContract = !PDM->PracownikT[u"Umowa_o_prace"].AsBoolean() &&
                               PDM->ZatrT[u"EnableLimUrl"].AsBoolean() && PDM->ZatrT[u"LimUrl"].AsFloat() > 0,
            .forgivesDebt = MainVar::mainUrlNoZero,
            .keepsDebtIn = [](int year) { return MainVar::mainUrlNoZeroNoStudent && isApprenticeIn(year); }};
}

// From the card buffers, which hold the month in which it begins.
std::vector<DayOfLeave> daysOnCard(const LeaveRow &leave) {
    std::vector<DayOfLeave> days;
    forEachDay({leave.from, std::min(leave.to, CardMonth::of(leave.from).last())},
               [&](const DateParts &date) {
                   days.push_back({.isWorkingDay = isWorkingKind(arrDniNominalne[date.day].NDP),
                                   .isSick = IsChorDay(arrKartaPracy[date.day].code()),
                                   .minutes = arrDniNominalne[date.day].NGP});
               });
    return days;
}

// Annual and additional leave get a limit each year. The first one of a card holds what was left of the years
// before, so leave that is entered there late has no balance, and leaves no debt. A card without any begins
// this year at the earliest.
class LeaveBeforeCard {
public:
    LeaveBeforeCard(std::span<const LeaveRow> rows, const LeaveRules &rules) {
        if (rules.teacher) {
            firstAnnual = firstAdditional = 0;
            return;
        }
        for (const LeaveRow &row : rows | std::views::reverse)
            if (row.isLimit && row.kind == rdUrlopWypoczynkowy)
                firstAnnual = row.year();
            else if (row.isLimit && row.kind == rdUrlopDodatkowy)
                firstAdditional = row.year();
    }

    bool contains(const LeaveRow &row) const {
        const int pool = poolOf(row.kind);
        const int first = pool == rdUrlopWypoczynkowy ? firstAnnual
                          : pool == rdUrlopDodatkowy  ? firstAdditional
                                                      : 0;
        return !row.isLimit && !row.corrected && row.year() < first;
    }

private:
    int firstAnnual = decodeDate(MainVar::mainCurDate).year, firstAdditional = firstAnnual;
};

QStringView nameOfLimit(int kind) {
    switch (poolOf(kind)) {
    case rdUrlopWypoczynkowy:
        return LeaveCard::IsTeacher() ? u"" : QStringView(u"wypoczynkowego");
    case rdUrlopOpNadDzieck:
        return u"opieki nad dzieckiem";
    case rdUrlopDodatkowy:
        return u"dodatkowego";
    case rdUrlopSzkoleniowy:
        return u"szkoleniowego";
    case rdUrlopRehabil:
        return u"rehabilitacyjnego";
    default:
        return {};
    }
}

} // namespace

// --- The balance

void LeaveBalance::CountPozostalo(int IRec) {
    if (LDM && LDM->CountingKarty)
        return;
    try {
        endEditOfCard();
        std::vector<LeaveRow> stored = readLeaveRows();
        if (stored.empty())
            return;
        if (!BDM->DostepnaData(u"KartUrlop"_s, false, KartUrlDateChanged2, false) &&
            Confirm(u"Czy przeliczyć kartę uropową mimo to ?"_s) != answerYes)
            return;
        if (!showsCurrentEmployment() || (ZDM && ZDM->FromOwnerCalled))
            return;
        if (const auto posted = std::ranges::find(stored, IRec, &LeaveRow::key);
            posted != stored.end() && !posted->isLimit)
            dtmTabele->provideLimits(stored, poolOf(posted->kind), posted->year(), LimitNeed::leave);
        std::vector<LeaveRow> rows = stored;
        dtmTabele->besideCardMonth([&] { recount(rows, IRec); });
        if (storeBalances(stored, rows))
            leaveCardWasWritten();
        if (const auto posted = std::ranges::find(rows, IRec, &LeaveRow::key); posted != rows.end())
            warnAboutLimits(*posted);
    } catch (const AbortException &) { // whatever refused has told why
    } catch (const DatabaseError &failure) {
        if (failure.nativeCode != 0) // the server's: no leave is stored without its balance
            throw;
        ErrorMsg(failure.message());
    } catch (const Exception &failure) {
        ErrorMsg(failure.message());
    }
}

// Not so while a rule walks the employments and has left their details behind.
bool LeaveBalance::showsCurrentEmployment() const {
    const auto follows = [](RADOTable &table) {
        return !table.Active() || masterOfRows(table) == worktime::employment() || table.IsEmpty();
    };
    return follows(*tblKartaPracy) && follows(*tblKartUrl);
}

void LeaveBalance::countLeft(std::vector<LeaveRow> &rows, int kind, TDateTime from) {
    const LeaveRules rules = leaveRulesOfEmployment();
    const LeaveBeforeCard beforeCard(rows, rules);
    LeavePools pools(rules);
    for (LeaveRow &row : rows) {
        if (poolOf(row.kind) == kind && row.from >= from)
            row.left = beforeCard.contains(row) ? LeaveAmount() : pools.leftAfter(row);
        pools.goOnFrom(row);
    }
}

void LeaveBalance::recount(std::vector<LeaveRow> &rows, int postedKey) {
    const QScopedValueRollback quiet(cardRefreshIsSilent, true);
    const LeaveRules rules = leaveRulesOfEmployment();
    const LeaveBeforeCard beforeCard(rows, rules);
    LeavePools pools(rules);

    // Childcare leave can't be taken from what an earlier year has left.
    const auto posted = std::ranges::find(rows, postedKey, &LeaveRow::key);
    const bool isChildcare = posted != rows.end() && posted->kind == rdUrlopOpNadDzieck && !posted->isLimit;
    TDateTime childcareBegins = isChildcare ? daysOfYear(posted->year()).from : MAX_DATE;

    CardMonth monthRead;
    for (LeaveRow &row : rows) {
        if (row.from >= childcareBegins) {
            pools.forget(rdUrlopOpNadDzieck);
            childcareBegins = MAX_DATE;
        }
        if (row.from >= dateOf(KartUrlDateChanged)) {
            row.dayHours = rules.agencyWorker ? standardDayMinutes / 60.0 : GetUrlMod(row.from);
            if (const CardMonth month = CardMonth::of(row.from); month != monthRead) {
                row.isLimit ? prepareCardForLeave(month) : readCardForLeave(month);
                monthRead = row.isLimit ? CardMonth() : month;
            }
            if (!row.isLimit) {
                const LeaveAmount before = std::exchange(row.taken, leaveTaken(row, daysOnCard(row), rules));
                if (MainVar::mainSrKartUrl && row.taken.minutes != before.minutes)
                    row.pay = leavePay(row.hourlyRate, row.taken.minutes);
            }
            row.left = beforeCard.contains(row) ? LeaveAmount() : pools.leftAfter(row);
        }
        pools.goOnFrom(row);
    }
}

// Whoever works on cards in bulk switches their confirmation off, and wants no warnings either.
void LeaveBalance::warnAboutLimits(const LeaveRow &posted) const {
    if (!tblKartaPracy->_BeforePostConfirmation)
        return;
    if (const QStringView limit = nameOfLimit(posted.kind); posted.left.minutes < 0 && !limit.isEmpty())
        WarningMsg(u"%1: limit urlopu %2 za rok %3 został przekroczony"_s.arg(
            worktime::employeeName(), limit, QString::number(posted.year())));
    if (posted.kind == rdUrlopWypChor && !LeaveCard::IsTeacher() &&
        LeaveTotals::GetDniUrlChor(posted.year(), true, 0, 0, false) == mostDaysOnDemand)
        WarningMsg(worktime::employeeName() + u": limit urlopu na żądanie (max.4 dni) został wykorzystany"_s);
}

// --- The work cards

// While its days are still in the buffers.
void LeaveBalance::endEditOfCard() {
    if (tblKartaPracy->Editing())
        tblKartaPracy->CheckBrowseMode();
}

void LeaveBalance::prepareCardForLeave(CardMonth month) {
    endEditOfCard();
    const auto marks = selectCard(marksOfLeave, month);
    const TDataSet &card = *marks;
    if (card.IsEmpty())
        return insertCardForLeave(month);
    const int calendar = card[u"X_I_KALENDARZA"].AsInteger();
    if (calendar == 0 || (card[u"USR_MOD"].AsBoolean() && !card[u"URL_MOD"].AsBoolean()))
        markCard(card[u"X_I"].AsInteger(), true, calendar != 0 ? calendar : worktime::employmentCalendar());
}

void LeaveBalance::insertCardForLeave(CardMonth month) {
    dtmTabele->openCards();
    {
        const PastRights rights(*tblKartaPracy);
        const Finally back([before = cardMonth()] { setCardMonth(before); });
        const QScopedValueRollback postsUnasked(tblKartaPracy->_BeforePostConfirmation, false);
        const QScopedValueRollback cancelsUnasked(tblKartaPracy->_BeforeCancelConfirmation, false);
        const QScopedValueRollback noRecount(dtmTabele->DisableKartaPracyAfterPost, true);
        setCardMonth(month);
        tblKartaPracy->Insert();
        const Finally leaveNothingHalfDone([this] { tblKartaPracy->Cancel(); });
        dtmTabele->loadCalendar(worktime::employmentCalendar(), month, true);
        tblKartaPracy[u"URL_MOD"].SetAsBoolean(true);
        tblKartaPracy[u"X_I_KALENDARZA"].SetAsInteger(worktime::employmentCalendar());
        tblKartaPracy->Post();
    }
    heldMonth = {}; // the buffers lack the month's contracts and leave
    worktime::tellWindow(*tblKartaPracy, cardPostedMessage);
}

void LeaveBalance::readCardForLeave(CardMonth month) {
    prepareCardForLeave(month);
    const QScopedValueRollback reads(dtmTabele->InternalCzytajMiesiac, false);
    setCardMonth(month);
    dtmTabele->CzytajMiesiac(month.year, month.month);
}

void LeaveBalance::releaseCardFromLeave(CardMonth month) {
    endEditOfCard();
    const auto marks = selectCard(marksOfLeave, month);
    const TDataSet &card = *marks;
    if (!card[u"URL_MOD"].AsBoolean() || isClosedForCards(month))
        return;
    setCardMonth(month);
    if (dtmTabele->CzytajMiesiac(month.year, month.month) &&
        CardPredicates::JestKartaPustaUrl(month.year, month.month))
        markCard(card[u"X_I"].AsInteger(), false,
                 card[u"USR_MOD"].AsBoolean() ? card[u"X_I_KALENDARZA"].AsInteger() : 0);
}

void LeaveBalance::markCard(int card, bool hasLeave, int calendar) {
    changeRows(u"UPDATE NKART_PR SET [URL_MOD]=:HasLeave, [X_I_KALENDARZA]=:Calendar WHERE [X_I]=:Card"_s,
               {{u"HasLeave"_s, hasLeave}, {u"Calendar"_s, calendar}, {u"Card"_s, card}});
    dtmTabele->KartaPracyRequery();
}
