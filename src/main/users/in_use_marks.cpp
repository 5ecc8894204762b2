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
#include "tables/rado_edit_support.h"
#include "tables/row_by_key.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr int highestTempIde = 30;

void assign(RADOTable &table, const std::vector<std::pair<QStringView, Variant>> &values) {
    for (const auto &[name, value] : values)
        table.FieldByName(name).SetValue(value);
}

// While this program didn't answer, somebody has logged in as its user elsewhere.
bool isTakenOver(int ide) {
    return ide == mainUserIde && findValue(commonDatabase,
                                           u"SELECT [X_I] FROM USERS WHERE [X_I]=:Ide AND [X_LogCount]<2 "
                                           u"AND [X_ConnectionId]<>'' AND [X_ConnectionId]<>:Own"_s,
                                           {{u"Ide"_s, ide}, {u"Own"_s, mainConnectionId}});
}

} // namespace

// Past the rules of UserT, and whatever filter a host gave it. Other programs wait meanwhile: of two logins
// at once the second would find its row changed. False when there is no such user.
bool InUseMarks::changeUser(int ide, const std::function<void()> &change) {
    UserT->Reopen();
    UserT->CheckBrowseMode(); // now: a host's open edit must not be posted while the rules are off
    UserT->DisableLFormAll({}, {});
    const Finally back([this] { UserT->EnableLFormAll(); });
    const auto off = rado::eventsOff(*UserT);
    bool known = false;
    inTransaction(commonDatabase, [&] {
        rowByKey(commonDatabase, u"SELECT [X_I] FROM USERS WITH (UPDLOCK, HOLDLOCK)"_s, ide);
        UserT->Requery();
        known = UserT->Locate(u"X_I"_s, ide);
        if (!known)
            return;
        UserT->Edit();
        const Finally leaveNothingHalfDone([this] { UserT->Cancel(); });
        change();
        if (UserT->Editing())
            UserT->Post();
    });
    return known;
}

void InUseMarks::ReleaseAllUserLocks(int UserIde) {
    changeUncounted(commonDatabase, u"DELETE FROM LOCKS WHERE [X_IUSER]=:User"_s, {{u"User"_s, UserIde}},
                    300);
}

// --- Login and logout

void InUseMarks::UserInUse(iuOps mode, int i, bool) {
    if (mainErrorInBinTables || i <= 0 || (mode == iuClear && isTakenOver(i)))
        return;
    ReleaseAllUserLocks(i);
    bool wasLastSession = true;
    const bool known = changeUser(i, [&] {
        if (mode == iuSet)
            setMark();
        else if (mode == iuClear)
            wasLastSession = leaveSession();
        else
            assign(*UserT, {{u"X_ForceEnd", true}, {u"X_SessionEnded", false}, {u"X_LoginTime", nullptr}});
    });
    if (!known)
        return;
    if (mode == iuSet)
        FillUserRegistry(i);
    else if (wasLastSession && handedOverUser().name == DM->GetUserField(gfUserName, i))
        ClearUserRegistry();
}

bool InUseMarks::beginOnlySession(int ide) {
    if (mainErrorInBinTables)
        return true;
    bool isFree = true;
    changeUser(ide, [&] {
        isFree = !UserT[u"X_InUse"].AsBoolean() || DM->groupOfCurrentUser() == rights::webUsers;
        isFree ? setMark() : UserT->Cancel();
    });
    if (!isFree)
        return false;
    ReleaseAllUserLocks(ide);
    FillUserRegistry(ide);
    return true;
}

void InUseMarks::setMark() {
    const bool inUse = UserT[u"X_InUse"].AsBoolean();
    const int sessions = inUse ? UserT[u"X_LogCount"].AsInteger() : 0;
    assign(*UserT, {{u"X_InUse", true},
                    {u"X_ConnectionId", mainConnectionId},
                    {u"X_ForceEnd", false},
                    {u"X_SessionEnded", false},
                    {u"X_Idle_Time", 0},
                    {u"Machine_Name", mainRC ? mainRCIP : computerName()},
                    {u"X_LogCount", sessions + 1},
                    {u"X_LoginTime", Variant::dateTime(now())}});
    if (mainRC)
        assign(*UserT, {{u"X_RemoteInUse", true}});
}

// True when the mark went with it.
bool InUseMarks::leaveSession() {
    assign(*UserT, {{u"X_NoC", false}});
    TField &sessions = UserT[u"X_LogCount"];
    if (sessions.AsInteger() > 1 && DM->groupOfCurrentUser() != rights::webUsers) {
        sessions.SetAsInteger(sessions.AsInteger() - 1);
        return false;
    }
    assign(*UserT, marksWithoutSession);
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

void InUseMarks::unblockRow() {
    assign(*UserT, {{u"X_InUse", false}, {u"X_RemoteInUse", false}, {u"X_NoC", false}});
}

void InUseMarks::UnblockUser(int UserIde) {
    if (UserIde == Users::adminIde &&
        Confirm(u"Użytkownik ADMIN jest zablokowany\r\nOdblokować?"_s) != answerYes)
        throw Exception(u"Użytkownik %1 jest zablokowany"_s.arg(DM->GetUserField(gfUserName, UserIde)));
    ReleaseAllUserLocks(UserIde);
    changeUser(UserIde, [this] { unblockRow(); });
}

// Under the rules of UserT: not everybody may do that.
void InUseMarks::UnblockAllUsers() {
    UserT->Reopen();
    UserT->Requery(); // others may have logged in since it was opened
    const QScopedValueRollback noQuestion(UserT->_BeforePostConfirmation, false);
    for (UserT->First(); !UserT->Eof(); UserT->Next()) {
        UserT->Edit();
        const Finally leaveNothingHalfDone([this] { UserT->Cancel(); });
        unblockRow();
        assign(*UserT, {{u"X_ConnectionId", u""}});
        UserT->Post();
    }
}

int InUseMarks::SetFirstFreeUserTempIde() {
    for (int number = 1; number <= highestTempIde; ++number)
        if (UserT->GetLookup(u"X_TempIde"_s, number, u"X_I"_s).isNull())
            return changeUser(mainUserIde, [&] { assign(*UserT, {{u"X_TempIde", number}}); }) ? number : 0;
    return 0;
}
