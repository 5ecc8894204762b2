#include "main/users/users.h"

#include "foundation/code_fields.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "main/r_data.h"
#include "main/rights/right_tables.h"
#include "main/synchronisation.h"
#include "main/users/user_numbers.h"
#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/rado_edit_support.h"
#include "tables/row_by_key.h"
#include "tables/row_rights.h"
#include "tables/silent_refusal.h"

#include <QSet>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Sessions write them past the component, which leaves the row's checksum as it was.
constexpr QStringView uncheckedColumns[] = {
    u"X_Idle_Time",    u"X_ConnectionId", u"X_ForceEnd", u"X_InUse",    u"X_RemoteInUse",
    u"Machine_Name",   u"X_SessionEnded", u"X_LogCount", u"X_TempIde",  u"X_NoC",
    u"X_LastPassDate", u"X_F6DataCzas",   u"X_Remote",   u"X_LoginTime"};

bool isOrdinaryUser() { return mainUserIde > Users::adminIde; }

bool editsOnlyHimself() { return isOrdinaryUser() && mainUserRightsName != rights::sqlAdministrators; }

[[noreturn]] void refuseFor(QStringView action) { abortSilently(lacksRight(action, *DM->UserT)); }

// What an administrator decides about a user: who he is, what he may do, and for how long. His name counts
// too: filters of the rights may hold it, and whoever is called ADMIN is never blocked.
std::vector<Variant> admissionOf(const RADOTable &users) {
    return {users[u"X_I"].AsInteger(),         users[u"X_IRights"].AsInteger(),
            users[u"ExpireDate"].AsDateTime(), users[u"X_TimeLimit"].AsInteger(),
            users[u"X_Unused"].AsBoolean(),    users[u"X_Blocked"].AsBoolean(),
            users[u"Nazwa"].AsString()};
}

// Users are common, so their groups are known by the common table, whatever a firm keeps.
int administratorsGroup() {
    return selectValue(commonDatabase, u"SELECT [X_I] FROM RIGHTS WITH (NOLOCK) WHERE [NAZWA]=:Name"_s,
                       {{u"Name"_s, rights::administrators.toString()}})
        .toInt();
}

} // namespace

Users::Users() {
    UserT->BeforeOpen = handler(this, &Users::UserTBeforeOpen);
    UserT->AfterOpen = handler(this, &Users::UserTAfterOpen);
    UserT->BeforeInsert = handler(this, &Users::UserTBeforeInsert);
    UserT->OnNewRecord = handler(this, &Users::UserTNewRecord);
    UserT->BeforeEdit = handler(this, &Users::UserTBeforeEdit);
    UserT->BeforePost = handler(this, &Users::UserTBeforePost);
    UserT->AfterPost = handler(this, &Users::UserTAfterPost);
    UserT->BeforeDelete = handler(this, &Users::UserTBeforeDelete);
    UserT->AfterDelete = handler(this, &Users::UserTAfterDelete);
    UserT->AfterScroll = handler(this, &Users::UserTAfterScroll);
    showAsMark(UserT[u"X_InUse"]);
}

// --- Questions

QString Users::GetUserField(gfOps mode, int i) {
    UserT->Reopen();
    const Variant row = UserT->GetLookup(u"X_I"_s, i, u"Nazwa;Imie;Nazwisko;Haslo;PasswordEncrypted"_s);
    if (row.isNull())
        return {};
    const auto text = [&](size_t place) { return row.toArray()[place].toString(); };
    switch (mode) {
    case gfUserName:
        return text(0);
    case gfUserFirstLastName:
        return text(1) + u' ' + text(2);
    case gfPassword:
        return Passwords::plainPassword(text(3), row.toArray().back());
    case gfCodedPassword:
        return text(3);
    }
    return {};
}

int Users::FindFirstFreeIde(const RADOTable &Table, int Offset) {
    QSet<int> taken;
    if (Table.TableName == u"USERS")
        taken = {101, 102, 103}; // under these the system settings are kept, as if they were users
    for (const int ide : selectNumbers(commonDatabase, u"SELECT [X_I] FROM "_s + bracketed(Table.TableName)))
        taken += ide;
    int ide = Offset + 1;
    while (taken.contains(ide))
        ++ide;
    return ide;
}

// Not the field Grupa: as a sub-select it follows X_IRights only once the row is posted.
QString Users::groupOfCurrentUser() const {
    return valueByKey(commonDatabase, u"SELECT [NAZWA] FROM RIGHTS WITH (NOLOCK)"_s,
                      UserT[u"X_IRights"].AsInteger())
        .toString();
}

// --- Opening

void Users::UserTBeforeOpen() {
    UserT->CRCRestricted = true;
    for (const QStringView column : uncheckedColumns)
        UserT->CRCAddExclField(column.toString());
    upkeep::addColumns(*UserT);
    if (UserT->FieldType(u"X_Remote"_s) == TFieldType::Boolean)
        upkeep::retype(*UserT, u"X_Remote");
}

void Users::UserTAfterOpen() {
    // Also after a failure: on the common tables a firm's own rights would stop working.
    const Finally localRights([] {
        if (mainDaneXConnection && mainDaneXConnection->Connected())
            DM->CheckLocalRights();
    });
    if (RDM) {
        UserRights::useCommonRights();
        RDM->_TbRightsT->Reopen();
        RDM->RightsT->Reopen();
    }
    MessageT->Reopen();
    completeRows();
}

void Users::completeRows() {
    const int administrators = administratorsGroup();
    UserT->_BeforePostConfirmation = false;
    const Finally confirmation([this] { UserT->_BeforePostConfirmation = true; });
    const auto off = rado::eventsOff(*UserT);
    const Finally leaveNothingHalfDone([this] { UserT->Cancel(); });
    const auto set = [this](QStringView name, const Variant &value) {
        UserT->Edit();
        UserT->FieldByName(name).SetValue(value);
    };
    for (UserT->First(); !UserT->Eof(); UserT->Next()) {
        const int group = UserT[u"X_IRights"].AsInteger();
        if (group != administrators && (group == 0 || UserT[u"X_I"].AsInteger() == adminIde))
            set(u"X_IRights", administrators);
        if (UserT[u"PasswordEncrypted"].IsNull())
            set(u"PasswordEncrypted", true);
        if (UserT[u"X_PassChange"].IsNull())
            set(u"X_PassChange", false);
        if (UserT->Editing())
            UserT->Post();
    }
    UserT->First(); // not at the end: a table that was just opened must not seem empty
}

void Users::UserTAfterScroll() {
    UserT[u"Nazwa"].ReadOnly = false;
    if (UserT->_LFormHandle != 0)
        UserT->SendMessage(UserT->_LFormHandle, userScrolledMessage);
}

// --- Inserting and editing

void Users::UserTBeforeInsert() {
    userLastNazwa.clear();
    userLastIde = 0;
    if (isOrdinaryUser())
        refuseFor(u"tworzenia nowych pozycji");
    DM->CheckIfYouAreStillConnected(false);
    FirstFreeIde = newUserNumber();
}

void Users::UserTNewRecord() {
    UserT[u"X_I"].SetAsInteger(FirstFreeIde);
    for (const QStringView name :
         {u"X_InUse", u"X_RemoteInUse", u"X_NoC", u"X_PassChange", u"X_CommLog", u"X_Blocked", u"X_ForceEnd"})
        UserT->FieldByName(name).SetAsBoolean(false);
    for (const QStringView name :
         {u"X_DBLog", u"X_StrongPassword", u"PasswordEncrypted", u"X_SupressPassChange", u"X_FirstLogin"})
        UserT->FieldByName(name).SetAsBoolean(true);
    UserT[u"X_Remote"].SetAsInteger(0);
    UserT[u"StatusNT"].SetAsInteger(0);

    TField &name = UserT[u"Nazwa"];
    name.ReadOnly = false;
    if (FirstFreeIde != adminIde)
        return;
    name.SetAsString(adminName.toString());
    name.ReadOnly = true;
    UserT[u"X_IRights"].SetAsInteger(administratorsGroup());
}

void Users::rememberRow() {
    userLastNazwa = UserT[u"Nazwa"].AsString();
    userLastIde = UserT[u"X_I"].AsInteger();
    admissionBeforeEdit = admissionOf(*UserT);
}

void Users::UserTBeforeEdit() {
    const int ide = UserT[u"X_I"].AsInteger();
    if (editsOnlyHimself() && ide != mainUserIde)
        refuseFor(u"poprawiania");
    UserT[u"Nazwa"].ReadOnly = ide == adminIde;
    rememberRow();
}

// A login finds the first user of a name: no other could ever log in.
void Users::refuseTakenName() const {
    const QString name = UserT[u"Nazwa"].AsString();
    const bool keepsName = UserT->State() == TDataSetState::Edit && name == userLastNazwa;
    if (!keepsName &&
        findValue(commonDatabase, u"SELECT TOP 1 [X_I] FROM USERS WHERE [Nazwa]=:Name AND [X_I]<>:Own"_s,
                  {{u"Name"_s, name}, {u"Own"_s, userLastIde}}))
        Lib::RaiseException(u"Użytkownik \"%1\" już istnieje"_s.arg(name));
}

void Users::UserTBeforePost() {
    const int group = UserT[u"X_IRights"].AsInteger();
    if (UserT->State() == TDataSetState::Insert) {
        const QString name = groupOfCurrentUser();
        const bool isService = name == rights::servers || name == rights::webUsers;
        // Anew, as another program may have added a user meanwhile.
        UserT[u"X_I"].SetAsInteger(newUserNumber(isService ? serviceAccountsAbove : 0));
    } else if (editsOnlyHimself() && admissionOf(*UserT) != admissionBeforeEdit) {
        refuseFor(u"poprawiania"); // he would choose his own rights
    }
    refuseTakenName();
    // The next opening will make him an administrator. Sessions mark rows that others have left so.
    const bool hadNone = UserT->State() == TDataSetState::Edit && admissionBeforeEdit[1].toInt() == 0;
    if (group == 0 && (!hadNone || UserT->_LFormHandle != 0))
        throw Exception(u"Nieokreślona grupa praw dostępu"_s);
    if (dtmZASync)
        dtmZASync->SynchronizeThisUser(stuCheck);
}

void Users::UserTAfterPost() {
    LkUserT->Requery();
    if (dtmZASync)
        dtmZASync->SynchronizeThisUser(stuSynchro);
    if (mainUserIde == 0 || UserT[u"X_I"].AsInteger() != mainUserIde)
        return;
    mainUserDBLog = UserT[u"X_DBLog"].AsBoolean();
    mainUserCommLog =
        UserT[u"X_CommLog"].AsBoolean() || DM->ReadProgramIniBool(u"Zaawansowane"_s, u"NoLongComms"_s, false);
}

// --- Deleting

void Users::UserTBeforeDelete() {
    if (UserT[u"X_I"].AsInteger() == adminIde || isOrdinaryUser())
        refuseFor(u"usuwania");
    if (UserT[u"X_InUse"].AsBoolean()) {
        ErrorMsg(u"Użytkownik %1 ma otwartą sesję. Najpierw go odłącz."_s.arg(UserT[u"Nazwa"].AsString()));
        throw AbortException();
    }
    rememberRow();
}

void Users::UserTAfterDelete() {
    retireUserNumber(userLastIde);
    LkUserT->Requery();
    if (dtmZASync)
        dtmZASync->DeleteThisUser();
}
