// What a table has to say. In library mode it becomes the last error or information, else the host's main
// window is asked to show it.

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/message_windows.h"
#include "foundation/warnings_for_host.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"
#include "tables/rado_edit_support.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// A program with windows is asked to show what a library leaves as data.
bool isSilent() { return mainDLL && !messageWindows(); }

int askHost(ProgramMessage request) { return int(sendWindowMessage(MainFormHandle, request)); }

void reportFailure(RADOTable &table, const QString &text) {
    table.ErrorMsg(u"%1 (%2): %3"_s.arg(table._OutTableName, table.TableName, text), true, u"Błąd"_s);
}

// Not this side's, which finds a row changed or a field empty.
bool isServersOwn(const DatabaseError &error) { return error.nativeCode != 0; }

// What another user has done to a row is known by these words of the recordset.
bool tellsOfDeletedRow(const QString &message) { return message.contains(u"usunięty"); }
bool tellsOfChangedRow(const QString &message) { return message.contains(u"zmieniły się"); }

} // namespace

void RADOTable::ErrorMsg(const QString &Msg, bool CreateLog, const QString &Caption) {
    if (mainDLL)
        mainLastError = Msg;
    if (isSilent())
        return;
    mainError = {Msg, CreateLog, Caption};
    askHost(showErrorRequest);
}

void RADOTable::WarningMsg(const QString &Msg, const QString &Title) {
    if (mainDLL)
        addForHost(Msg);
    if (isSilent())
        return;
    mainWarning = {Msg, Title};
    askHost(showWarningRequest);
}

void RADOTable::InfoMsg(const QString &Msg, const QString &Title, bool ForceInfo) {
    if (isSilent()) {
        mainLastInfo = Msg;
    } else if (!Msg.isEmpty()) {
        mainInfo = {Msg, Title, ForceInfo};
        askHost(showInfoRequest);
    }
}

int RADOTable::Confirm(const QString &Msg, quint16 Buttons, bool ForceConfirm) {
    if (isSilent())
        return defaultAnswer(Buttons);
    mainConfirm = {Msg, Buttons, ForceConfirm};
    return askHost(askQuestionRequest);
}

void RADOTable::DetailErrorMsg(const QString &Msg, const QString &DetailMsg, bool Wrn) {
    if (isSilent())
        return;
    mainDetailError = {Msg, DetailMsg, Wrn};
    askHost(showDetailErrorRequest);
}

// --- Progress

void RADOTable::BeginStripe(int Min, int Total, bool Simple, prgOps BreakMode, const QString &Text,
                            const QString &FormCaption) {
    mainProgres = {Min, Total, FormCaption, Text, BreakMode, Simple};
    askHost(openStripeRequest);
}

bool RADOTable::GoStripe(const QString &Text) {
    mainProgres.Text = Text;
    return askHost(advanceStripeRequest) == 1;
}

void RADOTable::EndStripe() { askHost(closeStripeRequest); }

// --- When the database refuses

// The message names the field by its label, in which "@" stands for "X_". People know a reference better by
// the lookup that shows it.
QString RADOTable::FieldMustHaveAValueError(const QString &Message) const {
    constexpr qsizetype longestName = 49;
    const QString text = Lib::StrExchange(Message, u"@"_s, u"X_"_s);
    const qsizetype start = text.indexOf(u'\'') + 1;
    QString name = text.mid(start, std::clamp(text.lastIndexOf(u'\'') - start, qsizetype(0), longestName));
    const auto shows = [&](const TField *field) {
        return field->LookupDataSet && field->KeyFields.compare(name, Qt::CaseInsensitive) == 0;
    };
    if (const auto lookup = std::ranges::find_if(Fields(), shows); lookup != Fields().end())
        name = (*lookup)->FieldName;
    return u"Nieokreślone pole "_s + Lib::PLUpperCase(name);
}

void RADOTable::PostError(TDataSet &, const DatabaseError &E, TDataAction &Action) {
    Action = TDataAction::Abort;
    const QString &message = E.message();
    if (isServersOwn(E))
        rado::spoilTransaction(message);
    if (message.contains(u"must have a value"))
        return ErrorMsg(FieldMustHaveAValueError(message), true, u"Błąd"_s);
    if (message.contains(u"insert"))
        return reportFailure(*this, u"Klucz nie może być NULL (%1)"_s.arg(message));
    reportFailure(*this, tellsOfDeletedRow(message)
                             ? u"Bieżący rekord został usunięty przez innego użytkownika"_s
                         : tellsOfChangedRow(message)
                             ? u"Rekord został zmieniony przez innego użytkownika\r\n(%1)"_s.arg(message)
                             : message);
    // What a cancel gives back would go with the transaction of this post.
    afterAllOrNothing(*this, [isOfHost = !ChangedByRule](RADOTable &table) {
        if (table._BeforeCancelConfirmation) // who is asked may keep his entry
            table.Cancel();
        else
            rado::giveUpSurely(table);
        table.EntryWasLost |= isOfHost;
        rado::readAgain(table);
    });
}

void RADOTable::EditError(TDataSet &, const DatabaseError &E, TDataAction &Action) {
    Action = TDataAction::Abort;
    reportFailure(*this, E.message());
}

void RADOTable::DeleteError(TDataSet &, const DatabaseError &E, TDataAction &Action) {
    Action = TDataAction::Abort;
    if (isServersOwn(E))
        rado::spoilTransaction(E.message());
    reportFailure(*this, tellsOfDeletedRow(E.message()) || tellsOfChangedRow(E.message())
                             ? u"Rekord został usunięty przez innego użytkownika\r\n(%1)"_s.arg(E.message())
                             : E.message());
    _Requery(false, true, true);
}
