/*
 * Leads a pay list through its life: a new row gets register, definition and kind, an edit is
 * checked and posted, and a deletion takes the positions along. What a post must do to the
 * positions is gathered in a note of the edit: ListaTBeforeEdit writes the former definition
 * there, confirmOtherDefinition decides by it, and writeWithPositions carries the decision out
 * around the writing of the row. Work on positions goes through PozListT, which must first be
 * brought to the current list by goToItsPositions. Windows learn of moves and choices by messages.
 */
#include "payroll/lists/pay_lists.h"

#include "foundation/code_fields.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "payroll/component_slots.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/outdated_positions.h"
#include "payroll/positions/position_summary.h"
#include "personnel/employments/first_units.h"
#include "personnel/personnel_module.h"
#include "platform/dataset/data_source.h"
#include "platform/system/window_messages.h"
#include "tables/new_row.h"
#include "tables/notes_of_edit.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// An empty name takes the first row. A name that isn't found gives nothing, and ListaTNewRecord
// then leaves the columns unset instead of falling back on the first row.
std::optional<LibraryRow> chosenFrom(RADOTable &library, const QString &name) {
    if (name.isEmpty())
        return firstRowOf(library);
    const TableWalk walk(library);
    if (!library.Locate(u"Nazwa"_s, name))
        return std::nullopt;
    return LibraryRow{library[u"X_I"].AsInteger(), library[u"X_J"].AsInteger()};
}

// What the post of the edited list does to its positions.
struct ChangeOfList {
    // Set in ListaTBeforeEdit, which a new list doesn't pass through.
    int formerDefinition = 0; // 0: the list is new
    // Releasing brings rewriting with it, see confirmOtherDefinition. Rewriting alone, as
    // rewritePositionsWithList asks for, leaves connections and amounts in place.
    bool releasesPositions = false, rewritesPositions = false;
};

void requeryOpen(RADOTable &table) {
    if (table.Active())
        table._Requery(false, true, true);
}

int positionsOf(int list) {
    return selectValue(u"SELECT COUNT(*) FROM NPOZLIST WHERE [X_ILista]=:List"_s, {{u"List"_s, list}})
        .toInt();
}

} // namespace

PayLists::PayLists() {
    ListaT->AfterOpen = handler(this, &PayLists::ListaTAfterOpen);
    ListaT->OnNewRecord =
        newRow({.usually = handler(this, &PayLists::ListaTNewRecord), .always = [this](TDataSet &) {
                    ListaT[u"Zamknieta"].SetAsBoolean(false);
                    ListaT[u"Data_wyplaty"].SetAsDateTime(MainVar::mainCurDate);
                    // Comes after the date of payment, because a register with Rodzaj payment
                    // takes the year and month of the series from it.
                    FirstAndLastNr();
                }});
    ListaT->BeforeEdit = handler(this, &PayLists::ListaTBeforeEdit);
    ListaT->BeforePost = handler(this, &PayLists::ListaTBeforePost);
    ListaT->AroundWrite = [this](const auto &writeRow) { writeWithPositions(writeRow); };
    ListaT->AfterPost = ListaT->AfterDelete = handler(this, &PayLists::listsChanged);
    ListaT->AfterCancel = [](TDataSet &) { LDM->pzlstCreatePozListPolaT(); };
    ListaT->BeforeDelete = handler(this, &PayLists::ListaTBeforeDelete);
    ListaT->BeforeScroll = [this](TDataSet &) {
        PozListT->DisableAfterScroll = true; // until the list's own
        sendWindowMessage(PozListT->_LFormHandle, listBeforeScrollMessage);
    };
    ListaT->AfterScroll = handler(this, &PayLists::ListaTAfterScroll);
    showAsMark(ListaT[u"Zamknieta"]);
    ListaT[u"X_IDefList"].OnChange = [this](TField &) {
        sendWindowMessage(PozListT->_LFormHandle, definitionChosenMessage);
    };
    ListaT[u"X_IRodzaj"].OnChange = [this](TField &kind) {
        const auto order =
            findValue(u"SELECT [X_J] FROM Rodzlist WHERE [X_I]=:Kind"_s, {{u"Kind"_s, kind.AsInteger()}});
        // X_JRodzaj repeats the X_J of the chosen kind, so it has to follow each change of
        // X_IRodzaj. A kind that isn't found leaves the former value.
        if (ListaT->Editing() && order)
            ListaT[u"X_JRodzaj"].SetValue(*order);
    };
    ListaS->OnStateChange = [](TDataSource &) { LDM->ChangeIPL = true; };
}

void PayLists::ListaTAfterOpen() {
    for (const ModuleTable table : {PDM->PracownikT, DefListT, PozListT, RodzListT})
        table->Reopen();
}

void PayLists::ListaTAfterScroll() {
    for (const ModuleTable table : {ListaT, PozListT})
        sendWindowMessage(table->_LFormHandle, listScrolledMessage);
    // Set in BeforeScroll. It is lifted after both messages have gone out, so that positions
    // moving along with the list don't act on their own in between.
    PozListT->DisableAfterScroll = false;
    LDM->ResetKolSkl();
}

void PayLists::goToItsPositions() {
    // The host's setting comes back at the end of the scope, also after an exception.
    const QScopedValueRollback following(ListaT->DisableMasterDetail, false);
    ListaT->DoMasterDetail(false, false);
}

// Tables that are closed stay closed; they read the change when they are opened.
void PayLists::listsChanged() {
    requeryOpen(*LkListaT);
    requeryOpen(*TmpListaT);
    LDM->LastListaId = 0;
}

// --- A new list

void PayLists::ListaTNewRecord() {
    ListaT[u"X_EnhSkl"].SetAsBoolean(ComponentSlots::isEnhanced());
    if (const auto series = chosenFrom(*RejestrT, CurrentRejestr)) {
        ListaT[u"X_IRejestr"].SetAsInteger(series->key);
        ListaT[u"X_JRejestr"].SetAsInteger(series->order);
    }
    // With 0 the column stays unset, and refuseIncompleteList has the last word at the post.
    if (const int definition = proposedDefinition())
        ListaT[u"X_IDefList"].SetAsInteger(definition);
    if (const auto kind = chosenFrom(*RodzListT, CurrentRodzaj)) {
        ListaT[u"X_IRodzaj"].SetAsInteger(kind->key);
        ListaT[u"X_JRodzaj"].SetAsInteger(kind->order);
    }
    ListaT[u"Korekta"].SetAsBoolean(false);
    ListaT[u"Korekta2"].SetAsBoolean(false);
}

// Those assigned to the firm, if any are, and among them those that the user works with.
int PayLists::proposedDefinition() const {
    const QString chosenByUser = DM->ReadUserIniString(u"Definicje list"_s, u"AdvFilter"_s, {});
    const auto ofDefinition = [&](int id) {
        return chosenByUser.isEmpty() ? u"[X_I]=%1"_s.arg(id)
                                      : u"([X_I]=%1 AND %2)"_s.arg(QString::number(id), chosenByUser);
    };
    DefFirmT->Reopen(); // which puts it into its database
    const std::vector<int> ofFirm = selectNumbers(
        databaseOf(*DefFirmT), u"SELECT ISNULL([X_IDefinicja],0) FROM DEFFIRM WHERE [X_IFirma]=:Firm"_s,
        {{u"Firm"_s, MainVar::mainFirmaIde}});
    // For a firm with definitions 5 and 8 and no choice of the user this grows to [X_I]=0 OR
    // [X_I]=5 OR [X_I]=8; the first part gives the loop something to append OR to. With a choice,
    // each part carries it after AND, as otherwise the firm's definitions would come through
    // without it. A firm with no definitions leaves the user's choice alone to decide.
    QString condition = ofFirm.empty() ? chosenByUser : ofDefinition(0);
    for (const int definition : ofFirm)
        condition += u" OR "_s + ofDefinition(definition);
    const TableWalk walk(*DefListT, {.condition = condition});
    DefListT->First();
    return DefListT[u"X_I"].AsInteger();
}

// --- Changing a list

void PayLists::ListaTBeforeEdit() {
    if (!lstSkipListaTBeforeEdit && ListaT[u"Zamknieta"].AsBoolean())
        throw Exception(u"Lista jest zamknięta"_s);
    if (LDM->CheckIfPozlistEdited())
        throw Exception(u"Nie można edytować listy, ponieważ jedna z pozycji jest zablokowana przez innego "
                        u"użytkownika"_s);
    rememberNumber();
    // Noted now, since at the post the field already holds the new definition.
    noteOfEdit<ChangeOfList>(*ListaT).formerDefinition = ListaT[u"X_IDefList"].AsInteger();
}

void PayLists::refuseIncompleteList() const {
    if (!LDM->definitionOfList())
        throw Exception(u"Nieokreślona definicja naliczania wynagrodzeń"_s);
    const bool adjusts = ListaT[u"Korekta"].AsBoolean(), corrects = ListaT[u"Korekta2"].AsBoolean();
    const int adjusted = ListaT[u"X_IKorLista"].AsInteger(), corrected = ListaT[u"X_IKorLista2"].AsInteger();
    if (!LDM->listRegister(ListaT[u"X_IRejestr"].AsInteger()))
        throw Exception(u"Nieokreślony rejestr"_s);
    if ((adjusts && adjusted == 0) || (corrects && corrected == 0))
        throw Exception(u"Nieokreślona lista do której jest ta korekta"_s);
    const DateParts from = decodeDate(ListaT[u"Od"].AsDateTime()),
                    to = decodeDate(ListaT[u"Do"].AsDateTime());
    // Counts months by the calendar, without days. February 2023 to January 2024 gives 12 + 1 - 2
    // = 11 and passes as twelve months; to February 2024 it gives 12 and is refused.
    if ((to.year - from.year) * 12 + to.month - from.month > 11)
        throw Exception(u"Lista nie może obejmować wynagrodzeń za więcej niż 12 miesięcy"_s);
    const int own = ListaT[u"X_I"].AsInteger();
    if (adjusts && adjusted == own)
        throw Exception(u"Wyrównanie do tej samej listy"_s);
    if (corrects && corrected == own)
        throw Exception(u"Korekta do tej samej listy"_s);
}

void PayLists::ListaTBeforePost() {
    // Such a list has no date of its own for this column, so it follows the payment at every post.
    if (!ListaT[u"Korekta"].AsBoolean() && !ListaT[u"Korekta2"].AsBoolean())
        ListaT[u"Data_wyplaty_kor"].SetValue(ListaT[u"Data_wyplaty"].Value());
    // The order matters: refusals come before the number is replaced, which needs a known
    // register, and before the user is asked about losing amounts. A list that can't be posted
    // thus raises no needless question.
    LDM->lookForChangedDefinitions();
    refuseIncompleteList();
    replaceTakenNumber();
    confirmOtherDefinition();
    LDM->lstUpdateDefinicjeListy(udlAloud, false);
}

void PayLists::confirmOtherDefinition() {
    ChangeOfList &change = noteOfEdit<ChangeOfList>(*ListaT);
    // A post can fail and be tried again in the same edit, perhaps with the former definition
    // chosen back. An answer given before must not release the positions then.
    change.releasesPositions = false;
    // Nothing to confirm for a new list, for an unchanged definition or for a list without
    // positions.
    if (change.formerDefinition <= 0 || change.formerDefinition == ListaT[u"X_IDefList"].AsInteger() ||
        positionsOf(ListaT[u"X_I"].AsInteger()) == 0)
        return;
    // One settled position forbids the change altogether, so this comes before the question.
    if (const QStringView reason = LDM->settledPosition(); !reason.isEmpty())
        throw Exception(reason.toString());
    confirmOrAbort(u"Zmieniasz definicję listy. Wszystkie naliczenia zostaną wyzerowane. Kontynuować ?"_s);
    // Reached after consent; a refusal aborts the post.
    change.releasesPositions = change.rewritesPositions = true;
}

void PayLists::rewritePositionsWithList() { noteOfEdit<ChangeOfList>(*ListaT).rewritesPositions = true; }

void PayLists::writeWithPositions(const std::function<void()> &writeRow) {
    const ChangeOfList change = noteOfEdit<ChangeOfList>(*ListaT);
    if (!change.rewritesPositions)
        return writeRow();
    // Positions and row are written together. If one step fails, the list keeps its former
    // definition along with its former amounts.
    allOrNothing([&] {
        if (change.releasesPositions)
            releasePositions();
        LDM->pzlstUpdateDefinicjeListy();
        writeRow();
    });
}

// What the positions have claimed is free again before their amounts go.
void PayLists::releasePositions() {
    // Where a host has switched off the following of details, PozListT may still stand on another
    // list, and the loop below would clear that one's connections.
    goToItsPositions();
    const TableWalk walk(*PozListT);
    for (PozListT->First(); !PozListT->Eof(); PozListT->Next())
        LDM->ClearPozListConnections();
    LDM->ClearPozLSklAndSys();
    clearSummaries(ListaT[u"X_I"].AsInteger());
}

// --- Deleting a list

void PayLists::ListaTBeforeDelete() {
    if (ListaT[u"Zamknieta"].AsBoolean())
        throw Exception(u"Lista jest zamknięta"_s);
    goToItsPositions();
    {
        // In a scope of its own, so the walk is over before the remaining positions are counted.
        const TableWalk allPositions(*PozListT);
        outdatedBy([this] { PozListT->Empty(); }); // nothing is left to compute
    }
    // Counted by a statement on the table itself, without the filters of PozListT. Positions that
    // Empty() left behind therefore stop the deletion, and the list isn't taken from under them.
    if (positionsOf(ListaT[u"X_I"].AsInteger()) > 0)
        throw Exception(u"Nie można skasować wszystkich pozycji listy"_s);
}
