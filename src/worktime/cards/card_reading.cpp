#include "worktime/cards/card_reading.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/rado_edit_support.h"
#include "tables/table_walk.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/registrations/month_copies.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

void reopenTables(std::initializer_list<RADOTable *> tables) {
    for (RADOTable *table : tables)
        table->Reopen();
}

CardMonth monthOfCardRow(const TDataSet &card) {
    return {card[u"ROK"].AsInteger(), card[u"MIESIAC"].AsInteger()};
}

void readPlan(const TDataSet &card) {
    const CardMonth month = monthOfCardRow(card);
    const int employments = worktime::employmentCalendar(), named = card[u"X_I_KALENDARZA"].AsInteger();
    calendarDays = arrDniNominalne;
    arrNDUrl = {};
    auto calendar = named > 0 ? Calendars::calendarRules(named) : std::nullopt;
    if (!calendar)
        calendar = Calendars::calendarRules(employments);
    if (calendar) {
        dtmTabele->placeCalendar(*calendar, month.year);
        if (!calendar->dynamic)
            layCalendarDays(*calendar, dtmTabele->calendarYear(*calendar, month.year), month, 1,
                            month.days());
    }
    renewPlan(card);
    if (CardPredicates::followsCalendar(card[u"X_I"].AsInteger(), month.year, month.month))
        dtmTabele->loadCalendar(calendar ? calendar->id : employments, month, true); // with its schedule
}

bool differsFrom(const TDataSet &card, const TMs &worked) {
    const TGlobalKPBuf stored = TGlobalKPBuf::inRow(card);
    return std::ranges::any_of(std::views::iota(1, stored.month.days() + 1), [&](int day) {
        return arrKartaPracy[day].isEmployed() != (stored.DP[day] < kpDniNieobjUm) ||
               arrDniNominalne[day] != NominalDay{stored.NDP[day], stored.NGPK[day], stored.NGP[day]} ||
               minutesToStore(day, workedRow) != worked[day];
    });
}

} // namespace

CardReading::CardReading() {
    tblKartaPracy->BeforeOpen = handler(this, &CardReading::tblKartaPracyBeforeOpen);
    tblKartaPracy->AfterOpen = handler(this, &CardReading::tblKartaPracyAfterOpen);
    tblKartaPracy->AfterScroll = [this](TDataSet &) {
        if (!cardRefreshIsSilent)
            worktime::tellWindow(*tblKartaPracy, cardsRequeriedMessage);
    };
}

// --- The table

void CardReading::tblKartaPracyBeforeOpen() {
    rowsAreRead = false;
    heldMonth = {}; // it may be another firm's
    upkeep::addColumns(*tblKartaPracy);
    upkeep::addIndexes(*tblKartaPracy);
    tblKartaPracy->CanAbort = true;
    tblKPWnioski->Reopen();
}

void CardReading::tblKartaPracyAfterOpen() {
    openCards();
    reopenTables({tblKalendarz, tblTmpKartaPracy, tblKartUrl, tblTmpKartUrl, tblUmPraca, tblNieobecn});
    if (!PDM || !ZDM || !BDM || !LDM) // a host may have made only some of the modules
        return;
    reopenTables(
        {ZDM->TmpKartZasT, PDM->OkresZatrT, PDM->PracaZdalnaT, PDM->TmpPracaZdalnaT, BDM->LkStanowiskaT});
    LDM->TmpUmPracaT->Reopen(MainVar::mainDLL);
    reopenTables({PDM->PracDaneT, PDM->HistoriaT, PDM->UmPracaT, PDM->UmZlecT, tblHCP, tblECP, tblKPInfo,
                  tblKPOdd, tblOriginECP});
    if (worktime::hasOption(u"ECP"))
        tblKPNrImp->Reopen();
}

void CardReading::openCards() {
    tblKartaPracy->Reopen(true);
    if (rowsAreRead)
        return;
    dtmTabele->WczytajParametry();
    rowsAreRead = true;
}

void CardReading::KartaPracyRequery() {
    if (tblKartaPracy->Editing()) // with events off the card would be posted without its days
        return;
    const Finally tell([this] {
        if (!cardRefreshIsSilent)
            worktime::tellWindow(*tblKartaPracy, cardsRequeriedMessage);
    });
    openCards();
    const auto off = rado::eventsOff(*tblKartaPracy);
    tblKartaPracy->Requery();
}

void CardReading::PozKPRequery(int IPoz) {
    worktime::requeryWith(*tblPozKP, {{u"IPozKp"_s, IPoz}});
    arrPozKpBuf = readCardPositions(IPoz);
}

bool CardReading::standsOnCardOf(CardMonth month) const {
    return tblKartaPracy->Active() && !tblKartaPracy->IsEmpty() && monthOfCardRow(*tblKartaPracy) == month;
}

int CardReading::cardOfMonth(CardMonth month) const {
    if (standsOnCardOf(month))
        return tblKartaPracy[u"X_I"].AsInteger();
    const auto stored = readCardHeaders(worktime::employment(), month, month);
    return stored.empty() ? 0 : stored.front().card;
}

void CardReading::leaveCardOtherThan(CardMonth month) {
    if (!tblKartaPracy->Editing() || standsOnCardOf(month))
        return;
    const Finally back([asked = cardMonth()] { setCardMonth(asked); });
    tblKartaPracy->CheckBrowseMode();
}

void CardReading::besideCardMonth(const std::function<void()> &rule) {
    if (isBeside)
        return rule();
    openCards();
    const QScopedValueRollback outermost(isBeside, true);
    const TableWalk walk(*tblKartaPracy);
    const bool isEdited = tblKartaPracy->Editing() && buffersHoldCurrentCard();
    const Finally back([this, month = cardMonth(), held = cardMonth().exists() && buffersHold(cardMonth()),
                        putBack = isEdited ? keepCardBuffers() : nullptr] {
        if (putBack && tblKartaPracy->Editing()) { // with what the host has put there
            putBack();
            return dtmTabele->CzytajNieobecn(RokKarty, MiesiacKarty, false, true);
        }
        setCardMonth(month);
        if (held)
            CzytajMiesiac(month.year, month.month, false, true);
    });
    rule();
}

// --- Whose days the buffers hold

bool CardReading::buffersHoldCurrentCard() const {
    const bool isNew = tblKartaPracy->State() == TDataSetState::Insert;
    return heldMonth.employment != 0 && heldMonth.employment == tblKartaPracy[u"X_I_HISTORII"].AsInteger() &&
           heldMonth.card == tblKartaPracy[u"X_I"].AsInteger() &&
           (standsOnCardOf(heldMonth.month) || (isNew && heldMonth.onlyEmptied));
}

bool CardReading::buffersHold(CardMonth month) {
    return heldMonth.employment == worktime::employment() && heldMonth.month == month;
}

void CardReading::layOver(CardMonth month) {
    if (buffersHold(month))
        return;
    // A new card takes the month last asked for, which need not be the one that the host goes on to enter.
    const bool namesNewCard = heldMonth.onlyEmptied && tblKartaPracy->State() == TDataSetState::Insert;
    heldMonth = namesNewCard ? HeldMonth{heldMonth.employment, month, heldMonth.card} : HeldMonth();
    if (namesNewCard)
        emptyMonth(month);
}

void CardReading::replaceWith(CardMonth month) {
    if (tblKartaPracy->Editing())
        layOver(month);
    else
        heldMonth = {};
}

// --- Reading

void CardReading::ZerujMiesiac(int Rok, int Miesiac) {
    openCards();
    replaceWith({Rok, Miesiac});
    emptyMonth({Rok, Miesiac});
}

void CardReading::emptyMonth(CardMonth month) {
    for (DayRecord &day : arrKartaPracy.items)
        day.reset(kpNominalne);
    arrDniNominalne = calendarDays = {};
    daysWithoutShift = 0;
    planHasChanged = false;
    arrOdprac = {};
    dtmTabele->CzytajNieobecn(month.year, month.month);
    KPG100 = 0;
}

bool CardReading::locateCard(RADOTable &cards, CardMonth month) {
    return cards.Locate(u"MIESIAC;ROK;X_I_HISTORII"_s,
                        Variant::Array{month.month, month.year, worktime::employment()});
}

bool CardReading::CzytajMiesiac(int Rok, int Miesiac, bool UrlPlan, bool Silent, bool PracPlan, bool Basic) {
    if (InternalCzytajMiesiac)
        return false;
    const CardMonth month = CardMonth::checked(Rok, Miesiac);
    leaveCardOtherThan(month);
    KartaPracyRequery();
    const bool isNew = tblKartaPracy->State() == TDataSetState::Insert;
    const bool found = !isNew && (tblKartaPracy->Editing() || locateCard(*tblKartaPracy, month));
    if (!found && !isNew && (tblKartaPracy->Filtered() || !tblKartaPracy->CFilter.isEmpty())) {
        CzytajTmpMiesiac(Rok, Miesiac, UrlPlan, Silent, PracPlan,
                         Basic); // the host's filter may hide the card
        return false;
    }
    readMonth(found ? tblKartaPracy : nullptr, {month, UrlPlan, Silent, PracPlan, Basic});
    InternalDateTime = found ? tblKartaPracy[u"X_F6DataCzas"].AsDateTime() : 0;
    return found;
}

bool CardReading::CzytajTmpMiesiac(int Rok, int Miesiac, bool UrlPlan, bool Silent, bool PracPlan,
                                   bool Basic) {
    const CardMonth month = CardMonth::checked(Rok, Miesiac);
    openCards();
    worktime::requeryWith(*tblTmpKartaPracy, {{u"Rok"_s, Rok}, {u"Miesiac"_s, Miesiac}});
    const bool found = locateCard(*tblTmpKartaPracy, month);
    readMonth(found ? tblTmpKartaPracy : nullptr, {month, UrlPlan, Silent, PracPlan, Basic, true});
    return found;
}

void CardReading::readMonth(const TDataSet *card, const Reading &reading) {
    const auto [year, month] = reading.month;
    const bool isNew = tblKartaPracy->State() == TDataSetState::Insert && standsOnCardOf(reading.month);
    const int key = card ? (*card)[u"X_I"].AsInteger() : isNew ? tblKartaPracy[u"X_I"].AsInteger() : 0;
    // Half a month, be it by a failure or on purpose, must never be written over the whole.
    heldMonth = {worktime::employment(), reading.month, key};
    const Finally release(
        [partial = reading.workedOnly || reading.basic, errors = std::uncaught_exceptions()] {
            if (partial || std::uncaught_exceptions() > errors)
                heldMonth = {};
        });

    dtmTabele->markContracts(reading.month, true, 1, mostDaysOfMonth);
    if (card) {
        readStoredDays(*card, reading);
        readPlan(*card);
    } else {
        dtmTabele->loadCalendar(worktime::employmentCalendar(), reading.month, false);
        KPG100 = 0;
    }
    dtmTabele->CzytajNieobecn(year, month, reading.plannedLeave, reading.silent, reading.basic);
    planHasChanged = card && differsFrom(*card, positionAt(arrPozKpBuf, workedRow).G);
}

void CardReading::readStoredDays(const TDataSet &card, const Reading &reading) {
    const TGlobalKPBuf stored = TGlobalKPBuf::inRow(card);
    arrUrlNominalne = {};
    for (int day = 1; day <= reading.month.days(); ++day) {
        arrDniNominalne[day] = {stored.NDP[day], stored.NGPK[day], stored.NGP[day]};
        arrUrlNominalne[day] = stored.NGP[day];
        if (arrKartaPracy[day].isEmployed() && isTakenFromCard(stored.DP[day], reading.month.year))
            arrKartaPracy[day].code() = stored.DP[day];
    }
    PozKPRequery(stored.card);
    const int lastRow = reading.workedOnly ? workedRow : reading.basic ? overtime100Row : KartaRows;
    for (int row = workedRow; row <= lastRow; ++row)
        ReadKartaGPoz(row, reading.month);
    if (!reading.workedOnly && worktime::hasOption(u"NadgOdprac"))
        readActualTimes(reading);
}

void CardReading::readActualTimes(const Reading &reading) {
    for (int kind = actualWork; kind <= actualGivenBack; ++kind)
        ReadKartaGFakt(kind, reading.month);
    if (reading.basic)
        return;
    for (ActualTimes &day : arrOdprac.items)
        day[actualNightWork] = day[actualPrivateExits] = 0;
    for (const int kind : furtherStoredActualTimes)
        ReadKartaGFakt(kind, reading.month);
    if (worktime::hasOption(u"ECP"))
        dtmTabele->GetOdpracNocne();
    else if (!reading.secondView && currentFirmValue(u"OdpracNocne").toBool())
        ReadKartaGFakt(actualNightWork, reading.month);
    if (worktime::hasOption(u"KPW"))
        dtmTabele->GetOdpracPryw();
}

void CardReading::ReadKartaGPoz(int n, CardMonth month) {
    const TGlobalPozKPBuf &position = positionAt(arrPozKpBuf, n);
    for (int day = 1, days = month.days(); day <= days; ++day)
        arrKartaPracy[day][n] = position.G[day];
    arrKartaPracy[monthTotals][n] = position.S;
}

void CardReading::ReadKartaGFakt(int n, CardMonth month) {
    const TGlobalPozKPBuf &position = positionAt(arrPozKpBuf, actualTimePositions + n);
    for (int day = 1, days = month.days(); day <= days; ++day)
        arrOdprac[day][n] = position.G[day];
    arrOdprac[monthTotals][n] = position.S + dtmTabele->broughtForward(n, worktime::employment(), month);
}
