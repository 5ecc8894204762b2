/*
 * Records logins, logouts and requests to end in the rows of USERS. Most methods choose the marks
 * in a callback: changeMarks calls it with the locked row inside a transaction, then writes what
 * it returns, so another login can't come between a decision and its update. Locks are deleted in
 * the same transaction. Afterwards the registry methods hand the user over or forget him, and send
 * a window message. UnblockAllUsers goes another way and posts through UserT.
 */
#include "main/users/in_use_marks.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "main/rights/right_tables.h"
#include "main/users/session_marks.h"
#include "main/users/user_handover.h"
#include "platform/system/finally.h"
#include "platform/system/machine.h"
#include "platform/system/window_messages.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr int highestTempIde = 30;

// Of a session that died.
const SqlParameters marksLeftBehind = {
    {u"X_InUse"_s, false}, {u"X_RemoteInUse"_s, false}, {u"X_NoC"_s, false}};

// While this program didn't answer, somebody has logged in as its user elsewhere.
bool isTakenOver(int ide) {
    // With a count of 2 or more the row also covers other sessions, so the logout still has to
    // take its own off.
    return ide == mainUserIde && findValue(commonDatabase,
                                           u"SELECT [X_I] FROM USERS WHERE [X_I]=:Ide AND [X_LogCount]<2 "
                                           u"AND [X_ConnectionId]<>'' AND [X_ConnectionId]<>:Own"_s,
                                           {{u"Ide"_s, ide}, {u"Own"_s, mainConnectionId}});
}

SqlParameters marksOfLogout() {
    SqlParameters marks;
    for (const auto &[name, value] : marksWithoutSession)
        marks.emplace_back(name.toString(), value);
    return marks;
}

bool servesMany(const TDataSet &user) { return user[u"GroupName"].AsString() == rights::webUsers; }

SqlParameters marksOfLogin(const TDataSet &user) {
    // The count holds only while X_InUse is set: with it set and 1 stored the login writes 2, with
    // it cleared and 3 stored it writes 1.
    const int sessions = user[u"X_InUse"].AsBoolean() ? user[u"X_LogCount"].AsInteger() : 0;
    const QString machine = mainRC ? mainRCIP : computerName();
    SqlParameters marks = {{u"X_InUse"_s, true},
                           {u"X_ConnectionId"_s, mainConnectionId},
                           {u"X_ForceEnd"_s, false},
                           {u"X_SessionEnded"_s, false},
                           {u"X_Idle_Time"_s, 0},
                           {u"Machine_Name"_s, machine.left(user[u"Machine_Name"].Size)},
                           {u"X_LogCount"_s, sessions + 1},
                           {u"X_LoginTime"_s, Variant::dateTime(now())}};
    if (mainRC)
        marks.emplace_back(u"X_RemoteInUse"_s, true);
    return marks;
}

// By SQL: nobody who comes or goes waits for a colleague's pay list, as he would to post the row. Other
// programs wait meanwhile: of two logins at once the second would not see the first. The counter is raised
// and locks are released in the same step, since each commit waits for the disk. False when there is no such
// user.
bool changeMarks(int ide, const std::function<SqlParameters(const TDataSet &user)> &marksFrom) {
    bool known = false;
    inTransaction(commonDatabase, [&] {
        const auto user =
            selectRows(commonDatabase,
                       u"SELECT U.*, (SELECT R.[NAZWA] FROM RIGHTS R WHERE R.[X_I]=U.[X_IRights]) "
                       u"AS [GroupName] FROM USERS U WITH (UPDLOCK, HOLDLOCK) WHERE U.[X_I]=:User"_s,
                       {{u"User"_s, ide}});
        // A known user stays known even when the callback returns no marks, which leaves his row
        // and the counter untouched.
        known = !user->IsEmpty();
        SqlParameters marks = known ? marksFrom(*user) : SqlParameters();
        if (marks.empty())
            return;
        QStringList changes;
        // Parameters bear the names of their columns, as in [X_InUse]=:X_InUse; User is added
        // after this loop, or it would be set as a column too.
        for (const auto &[name, value] : marks)
            changes += u"[%1]=:%1"_s.arg(name);
        marks.emplace_back(u"User"_s, ide);
        changeUncounted(commonDatabase, u"UPDATE USERS SET %1 WHERE [X_I]=:User"_s.arg(changes.join(u", ")),
                        marks);
        changeUncounted(commonDatabase, u"UPDATE REFS SET [X_LASTREF]=[X_LASTREF]+1"_s + rado::ownRows,
                        {{u"Name"_s, u"USERS"_s}, {u"Firm"_s, 0}});
    });
    showChanges(*DM->UserT);
    return known;
}

} // namespace

void InUseMarks::ReleaseAllUserLocks(int UserIde) {
    changeUncounted(commonDatabase, u"DELETE FROM LOCKS WHERE [X_IUSER]=:User"_s, {{u"User"_s, UserIde}},
                    300);
}

// --- Login and logout

void InUseMarks::UserInUse(iuOps mode, int i, bool) {
    // A logout mustn't clear the marks of the session that has taken over the user.
    if (mainErrorInBinTables || i <= 0 || (mode == iuClear && isTakenOver(i)))
        return;
    bool wasLastSession = true;
    // The callback runs before changeMarks returns, so wasLastSession is settled by the time it is
    // read below.
    const bool known = changeMarks(i, [&](const TDataSet &user) -> SqlParameters {
        ReleaseAllUserLocks(i);
        if (mode == iuSet)
            return marksOfLogin(user);
        if (mode == iuForceEnd)
            return {{u"X_ForceEnd"_s, true}, {u"X_SessionEnded"_s, false}, {u"X_LoginTime"_s, {}}};
        // A count of 2 becomes 1 and the user stays in use; at 1 or less, or for web users, the
        // marks of a logout are written.
        wasLastSession = user[u"X_LogCount"].AsInteger() <= 1 || servesMany(user);
        return wasLastSession ? marksOfLogout()
                              : SqlParameters{{u"X_NoC"_s, false},
                                              {u"X_LogCount"_s, user[u"X_LogCount"].AsInteger() - 1}};
    });
    if (!known)
        return;
    // The handed-over user is forgotten only if he is this one, since another may have taken his
    // place. iuForceEnd also gets to the second branch, as it leaves wasLastSession true.
    if (mode == iuSet)
        FillUserRegistry(i);
    else if (wasLastSession && handedOverUser().name == DM->GetUserField(gfUserName, i))
        ClearUserRegistry();
}

bool InUseMarks::beginOnlySession(int ide) {
    if (mainErrorInBinTables)
        return true;
    bool isFree = true;
    // Looking and marking happen under one row lock, so two programs can't both find the user
    // free. When he isn't, the empty marks leave his row as it was.
    changeMarks(ide, [&](const TDataSet &user) {
        isFree = !user[u"X_InUse"].AsBoolean() || servesMany(user);
        if (!isFree)
            return SqlParameters();
        ReleaseAllUserLocks(ide);
        return marksOfLogin(user);
    });
    if (!isFree)
        return false;
    FillUserRegistry(ide);
    return true;
}

void InUseMarks::FillUserRegistry(int ide) {
    if (mainAzure)
        return;
    handOverUser({DM->GetUserField(gfUserName, ide), DM->GetUserField(gfCodedPassword, ide)});
    sendWindowMessage(PMainHandle, userHandedOverMessage);
}

void InUseMarks::ClearUserRegistry() {
    if (mainAzure)
        return;
    forgetHandedOverUser();
    sendWindowMessage(PMainHandle, handOverEndedMessage);
}

// --- Marks that were left behind

void InUseMarks::UnblockUser(int UserIde) {
    // For ADMIN any answer but yes throws, and his marks stay.
    if (UserIde == Users::adminIde &&
        Confirm(u"Użytkownik ADMIN jest zablokowany\r\nOdblokować?"_s) != answerYes)
        throw Exception(u"Użytkownik %1 jest zablokowany"_s.arg(DM->GetUserField(gfUserName, UserIde)));
    changeMarks(UserIde, [=](const TDataSet &) {
        ReleaseAllUserLocks(UserIde);
        return marksLeftBehind;
    });
}

// Under the rules of UserT: not everybody may do that.
void InUseMarks::UnblockAllUsers() {
    UserT->Reopen();
    UserT->Requery(); // others may have logged in since it was opened
    const QScopedValueRollback noQuestion(UserT->_BeforePostConfirmation, false);
    for (UserT->First(); !UserT->Eof(); UserT->Next()) {
        UserT->Edit();
        // Runs at the end of each pass, also when a value or the post is refused, so no row is
        // left in edit.
        const Finally leaveNothingHalfDone([this] { UserT->Cancel(); });
        for (const auto &[name, value] : marksLeftBehind)
            UserT->FieldByName(name).SetValue(value);
        UserT[u"X_ConnectionId"].SetAsString({});
        UserT->Post();
    }
}

int InUseMarks::SetFirstFreeUserTempIde() {
    // The first number without a holder ends the search: if the logged-in user has no row, the
    // result is 0, not the next number.
    for (int number = 1; number <= highestTempIde; ++number)
        if (UserT->GetLookup(u"X_TempIde"_s, number, u"X_I"_s).isNull())
            return changeMarks(mainUserIde,
                               [=](const TDataSet &) {
                                   return SqlParameters{{u"X_TempIde"_s, number}};
                               })
                       ? number
                       : 0;
    return 0;
}
