#include "worktime/cards/card_writing.h"

#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "main/firms/current_firm.h"
#include "platform/system/finally.h"
#include "tables/details_of_edit.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/cards/card_rows.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/cards/noted_time_off.h"
#include "worktime/registrations/new_plan.h"
#include "worktime/registrations/period_overtime.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

CardWriting::CardWriting() {
    keepDetailsOfEdit(*tblKartaPracy,
                      {[](int card) { deleteRowsOfCard(worktime::employment(), card, true); }});
    tblKartaPracy->OnNewRecord = handler(this, &CardWriting::tblKartaPracyNewRecord);
    tblKartaPracy->AfterInsert = handler(this, &CardWriting::tblKartaPracyAfterInsert);
    tblKartaPracy->BeforeEdit = handler(this, &CardWriting::tblKartaPracyBeforeEdit);
    tblKartaPracy->AfterEdit = handler(this, &CardWriting::tblKartaPracyAfterEdit);
    tblKartaPracy->EarlyBeforePost = handler(this, &CardWriting::tblKartaPracyEarlyBeforePost);
    tblKartaPracy->BeforePost = handler(this, &CardWriting::tblKartaPracyBeforePost);
    tblKartaPracy->AroundWrite = [this](const auto &writeRow) { writeWithPositions(writeRow); };
    tblKartaPracy->AfterPost = handler(this, &CardWriting::tblKartaPracyAfterPost);
    tblKartaPracy->BeforeCancel = handler(this, &CardWriting::tblKartaPracyBeforeCancel);
    tblKartaPracy->AfterCancel = handler(this, &CardWriting::tblKartaPracyAfterCancel);
    tblKartaPracy->BeforeDelete = handler(this, &CardWriting::tblKartaPracyBeforeDelete);
    tblKartaPracy->AfterDelete = handler(this, &CardWriting::tblKartaPracyAfterDelete);
}

CardMonth CardWriting::monthOfCard() const {
    return {tblKartaPracy[u"ROK"].AsInteger(), tblKartaPracy[u"MIESIAC"].AsInteger()};
}

// --- Writing the buffers

void CardWriting::ZapiszMiesiac(int Rok, int Miesiac) {
    const CardMonth month = CardMonth::checked(Rok, Miesiac);
    writeHeader(month);
    inTransaction(companyDatabase, [&] { writePositions(month); });
}

void CardWriting::writeHeader(CardMonth month) {
    const auto stored = [](auto valueOfDay) {
        return storedDayValues(dayValues(mostDaysOfMonth, valueOfDay));
    };
    tblKartaPracy[u"NDP"].SetAsBytes(stored([](int day) { return arrDniNominalne[day].NDP; }));
    tblKartaPracy[u"NGPK"].SetAsBytes(stored([](int day) { return arrDniNominalne[day].NGPK; }));
    tblKartaPracy[u"NGP"].SetAsBytes(stored([](int day) { return arrDniNominalne[day].NGP; }));
    tblKartaPracy[u"DP"].SetAsBytes(stored([&](int day) { return codeToStore(day, month.year); }));
    const quint32 own = daysWithOwnPlan();
    tblKartaPracy[u"X_DNI_WLASNE"].SetAsInteger(int(own));
    tblKartaPracy[u"X_DNI_BEZ_ZMIANY"].SetAsInteger(int(daysWithoutShift & ~own));
    tblKartaPracy[u"X_DNI_WG_PLANU"].SetAsInteger(int(daysAsPlanned()));
    if (const auto minutes = std::exchange(heldMonth.periodOvertime, {}))
        tblKartaPracy[u"OKR_100"].SetAsInteger(*minutes);

    // A card with days of its own keeps its calendar when the employment gets another.
    TField &calendar = tblKartaPracy[u"X_I_KALENDARZA"];
    if (hidesRecordedDays() || !dtmTabele->JestKartaPustaHCP(month.year, month.month)) {
        if (calendar.AsInteger() == 0)
            calendar.SetAsInteger(worktime::employmentCalendar());
    } else if (calendar.AsInteger() > 0 && !tblKartaPracy[u"URL_MOD"].AsBoolean() &&
               !tblKartaPracy[u"USR_MOD"].AsBoolean()) {
        calendar.SetAsInteger(0);
    }
}

void CardWriting::writePositions(CardMonth month) {
    const int card = tblKartaPracy[u"X_I"].AsInteger();
    const bool registers = worktime::hasOption(u"ECP");
    CardPositions positions;
    for (int row = workedRow; row <= KartaRows; ++row)
        positions[row] = positionOfCardRow(row, month);
    if (worktime::hasOption(u"NadgOdprac")) {
        std::vector<int> kinds = {actualWork, actualOvertime50, actualOvertime100, actualGivenBack};
        kinds.insert(kinds.end(), std::begin(furtherStoredActualTimes), std::end(furtherStoredActualTimes));
        if (!registers && currentFirmValue(u"OdpracNocne").toBool())
            kinds.push_back(actualNightWork);
        for (const int kind : kinds)
            positions[actualTimePositions + kind] = positionOfActualTime(kind, month);
    }
    storeCardPositions(*tblPozKP, card, positions);
    if (registers)
        markImportedDays(*tblKPNrImp, card);
}

void CardWriting::FillKartaGFakt(int ikp, int n, int Rok, int Miesiac, bool XSOnly) {
    const int number = actualTimePositions + n;
    TGlobalPozKPBuf position = positionOfActualTime(n, {Rok, Miesiac});
    if (XSOnly) {
        const CardPositions stored = readCardPositions(ikp);
        if (!stored.contains(number))
            return;
        position.G = stored.at(number).G;
    }
    storeCardPositions(*tblPozKP, ikp, {{number, position}});
}

bool CardWriting::PrzeliczKartUrl() {
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        if (arrDniNominalne[day].NGP != arrUrlNominalne[day])
            return true;
    return false;
}

// --- Beginning a change

void CardWriting::tblKartaPracyNewRecord() {
    tblKartaPracy[u"X_I_HISTORII"].SetAsInteger(worktime::employment());
    tblKartaPracy[u"MIESIAC"].SetAsInteger(MiesiacKarty);
    tblKartaPracy[u"ROK"].SetAsInteger(RokKarty);
    tblKartaPracy[u"KOREKTA"].SetAsBoolean(false);
    tblKartaPracy[u"WYPL_NA_KL"].SetAsBoolean(true);
    for (const QStringView number : {u"ECP_KOR", u"ZAPL_50", u"ZAPL_100", u"ODD_50", u"ODD_100"})
        tblKartaPracy->FieldByName(number).SetAsInteger(0);
}

void CardWriting::tblKartaPracyAfterInsert() {
    dtmTabele->openCards();
    editedMonth = {};
    heldMonth = {worktime::employment(), cardMonth(), tblKartaPracy[u"X_I"].AsInteger(), true};
    dtmTabele->ZerujMiesiac(RokKarty, MiesiacKarty);
    dtmTabele->InternalDateTime = 0;
    worktime::tellWindow(*tblKartaPracy, cardInsertedMessage);
}

// A post would store the days as they are in the buffers, and an absence that is gone by now has taken their
// work.
bool CardWriting::holdsPresentAbsences() const {
    return heldMonth.absences &&
           *heldMonth.absences ==
               readAllAbsences(heldMonth.employment, WholeDays::ofMonths(heldMonth.month, heldMonth.month));
}

// What a host has put into the buffers of this card stays, unless the card or an absence has changed since.
void CardWriting::tblKartaPracyBeforeEdit() {
    arrWnioski.clear();
    const CardMonth month = editedMonth = monthOfCard();
    if (!month.exists())
        return;
    setCardMonth(month);
    if (dtmTabele->buffersHoldCurrentCard() &&
        tblKartaPracy[u"X_F6DataCzas"].AsDateTime() == dtmTabele->InternalDateTime && holdsPresentAbsences())
        return;
    const QScopedValueRollback reads(dtmTabele->InternalCzytajMiesiac, false);
    if (!dtmTabele->CzytajMiesiac(month.year, month.month))
        throw Exception(u"Ten rekord został usunięty przez innego użytkownika"_s);
}

void CardWriting::tblKartaPracyAfterEdit() {
    tblKartaPracy[u"X_TIMESTAMP"].SetAsDateTime(now());
    worktime::tellWindow(*tblKartaPracy, cardEditedMessage);
}

// --- Posting

void CardWriting::refuseClosedMonth(CardMonth month) {
    if (month.exists())
        BDM->abortWhenClosed(u"KartPracy"_s, month.last());
}

void CardWriting::refuseSecondCard() const {
    const CardMonth month = monthOfCard();
    if (!readCardHeaders(tblKartaPracy[u"X_I_HISTORII"].AsInteger(), month, month).empty())
        throw Exception(u"Karta pracy %1-%2 już istnieje"_s.arg(month.year).arg(month.month));
}

void CardWriting::tblKartaPracyEarlyBeforePost() {
    posting = {};
    if (worktime::tellWindow(*tblKartaPracy, mayCardBePostedMessage) == -1)
        throw AbortException();
}

void CardWriting::tblKartaPracyBeforePost() {
    posting = {};
    const CardMonth month = CardMonth::checked(monthOfCard().year, monthOfCard().month);
    refuseClosedMonth(editedMonth);
    if (month != editedMonth) { // a new card, or one that is given to another month
        refuseSecondCard();
        if (editedMonth.exists())
            refuseClosedMonth(month);
    }
    const bool held = dtmTabele->buffersHoldCurrentCard();
    if (held && std::exchange(planHasChanged, false) && worktime::hasOption(u"ECP"))
        registerNewPlan();
    if (held)
        writeHeader(month);
    // Its pay list would do so, too, but not once the month is closed.
    if (held && !arrWnioski.empty() && notesTimeOffFromRequests() && !worktime::hasOption(u"ECP"))
        dtmTabele->UwzglednijWnioski();
    posting = {tblKartaPracy[u"X_I"].AsInteger(), month, held, held && PrzeliczKartUrl()};
    worktime::tellWindow(*tblKartaPracy, cardPostingMessage);
}

// The row last: once it is written, the table can't take it back.
void CardWriting::writeWithPositions(const std::function<void()> &writeRow) {
    if (!posting.writesDays)
        return writeRow();
    inTransaction(companyDatabase, [&] {
        if (tblKartaPracy->State() == TDataSetState::Insert)
            refuseSecondCard(); // a time clock and a clerk may both have found the month without one
        writePositions(posting.month);
        writeRow();
    });
    posting.writesDays = false;
}

void CardWriting::readAgain(CardMonth month) {
    if (!month.exists())
        return;
    setCardMonth(month);
    dtmTabele->CzytajMiesiac(month.year, month.month);
}

void CardWriting::tblKartaPracyAfterPost() {
    const Posting posted = std::exchange(posting, {});
    if (DisableKartaPracyAfterPost || posted.card == 0)
        return;
    tblTmpKartaPracy->Requery();
    if (posted.recountsLeave) {
        // A leave may be waiting to be counted from an earlier day.
        const QScopedValueRollback from(dtmTabele->KartUrlDateChanged, posted.month.first()),
            checked(dtmTabele->KartUrlDateChanged2, posted.month.first());
        dtmTabele->CountPozostalo(0);
    }
    readAgain(posted.month);
    renewOvertimeOfPeriods(WholeDays::ofMonths(posted.month, posted.month), posted.month);
    worktime::tellWindow(*tblKartaPracy, cardPostedMessage);
    runWorkflowOfRequests(posted.card);
}

void CardWriting::runWorkflowOfRequests(int card) {
    const std::vector<TWnioski> touched = std::exchange(arrWnioski, {});
    if (touched.empty())
        return;
    tblKPWnioski->Reopen();
    tblKPWnioski->DisableUserActions = false;
    const auto showDay = [&](const Variant &day) {
        worktime::requeryWith(*tblKPWnioski, {{u"IKarty"_s, card}, {u"NDzien"_s, day}});
    };
    const Finally back([&, day = tblKPWnioski->Parameters.ParamByName(u"NDzien").Value] { showDay(day); });
    for (const TWnioski &request : touched) {
        showDay(request.Dzien);
        if (!tblKPWnioski->Locate(u"X_I"_s, request.I))
            continue;
        tblKPWnioski->DoUserActions(rado::afterPostActions, 0, 0);
        changeRows(u"UPDATE KPWNIOSKI SET [OLD_STATUS]=[STATUS] WHERE [X_I]=:Request"_s,
                   {{u"Request"_s, request.I}});
    }
}

// --- Cancelling and deleting

void CardWriting::tblKartaPracyBeforeCancel() {
    posting = {};
    worktime::tellWindow(*tblKartaPracy, cardCancellingMessage);
    if (tblKartaPracy->State() == TDataSetState::Insert)
        deleteRowsOfCard(tblKartaPracy[u"X_I_HISTORII"].AsInteger(), tblKartaPracy[u"X_I"].AsInteger(), true);
}

void CardWriting::tblKartaPracyAfterCancel() {
    heldMonth = {};
    arrWnioski.clear();
    readAgain(cardMonth());
    worktime::tellWindow(*tblKartaPracy, cardCancelledMessage);
}

void CardWriting::tblKartaPracyBeforeDelete() {
    refuseClosedMonth(monthOfCard());
    deleting = {tblKartaPracy[u"X_I_HISTORII"].AsInteger(), tblKartaPracy[u"X_I"].AsInteger()};
}

// Only now: a card that could not be deleted must keep its hours.
void CardWriting::tblKartaPracyAfterDelete() {
    const auto [employment, card] = std::exchange(deleting, {});
    deleteRowsOfCard(employment, card, false);
    tblTmpKartaPracy->Requery();
}
