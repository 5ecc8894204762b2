#include "main/users/sessions.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "main/rights/right_tables.h"
#include "tables/rows_by_sql.h"

#include <QThread>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr int probeTries = 15;

// By the user's number, wherever UserT stands.
void updateUser(int ide, QStringView assignments, SqlParameters values = {}) {
    values.emplace_back(u"Ide"_s, ide);
    changeUncounted(commonDatabase, u"UPDATE USERS SET %1 WHERE [X_I]=:Ide"_s.arg(assignments), values);
}

bool isOverTimeLimit(const TDataSet &session) {
    const int limit = session[u"X_TimeLimit"].AsInteger();
    const TField &start = session[u"X_LoginTime"];
    if (limit <= 0 || start.IsNull())
        return false;
    constexpr qint64 ticksPerMinute = serverTicksPerDay / 1440;
    return (toServerTicks(now()) - toServerTicks(start.AsDateTime())) / ticksPerMinute > limit;
}

} // namespace

Sessions::Sessions() : pauseOfProbe([] { QThread::msleep(1000); }) {}

// --- The login

void Sessions::CheckUserAdmission(int Ide) {
    do {
        locateValidAccount(Ide);
        CheckIfNotBlocked();
    } while (!DM->beginOnlySession(Ide));
}

void Sessions::CheckUserAccount(int Ide) {
    locateValidAccount(Ide);
    refuseWhenBlocked();
}

void Sessions::locateValidAccount(int Ide) {
    UserT->Requery();
    if (!UserT->Locate(u"X_I"_s, Ide))
        throw Exception(u"Nie można zlokalizować użytkownika %1"_s.arg(Ide));
    const QString name = UserT[u"Nazwa"].AsString();
    if (UserT[u"X_Unused"].AsBoolean())
        throw Exception(u"Konto użytkownika %1 jest wyłączone"_s.arg(name));
    if (const TDateTime last = UserT[u"ExpireDate"].AsDateTime(); last > 0 && today() > dateOf(last))
        throw Exception(u"Konto użytkownika %1 wygasło"_s.arg(name));
}

void Sessions::refuseWhenBlocked() {
    const QString name = UserT[u"Nazwa"].AsString();
    if (name != Users::adminName && CheckIfUserBlocked(UserT[u"X_I"].AsInteger()))
        throw Exception(u"Użytkownik %1 został zablokowany przez Administratora"_s.arg(name));
}

void Sessions::CheckIfNotBlocked() {
    refuseWhenBlocked();
    if (!UserT[u"X_InUse"].AsBoolean())
        return;
    const int ide = UserT[u"X_I"].AsInteger();
    const QString name = UserT[u"Nazwa"].AsString(), group = DM->groupOfCurrentUser();
    const QString atWork =
        u"Użytkownik %1 jest zalogowany na %2"_s.arg(name, UserT[u"Machine_Name"].AsString());
    if (name == Users::adminName && mainRC)
        return DM->UnblockUser(ide);
    if (group == rights::webUsers) // one such account serves many people at once
        return;
    // The mark of an earlier login of this very program, which would wait in vain for its own answer.
    if (UserT[u"X_ConnectionId"].AsString() == mainConnectionId && !mainConnectionId.isEmpty())
        return DM->UnblockUser(ide);
    if (group == rights::servers) {
        if (!mainSwitch_ReadOnly_IsOn && CheckIfUserStillWorks(ide))
            throw Exception(atWork + u" jako Serwer ZA"_s + mainMainIni.mid(1, 1));
    } else if (CheckIfUserStillWorks(ide)) {
        throw Exception(atWork);
    }
    DM->UnblockUser(ide);
}

TADOQuery &Sessions::askAboutUser(QStringView columns, int Ide) {
    UserQ->SetSQL(u"SELECT %1 FROM USERS WITH (NOLOCK) WHERE [X_I]=:Ide"_s.arg(columns));
    UserQ->Parameters.ParamByName(u"Ide").Value = Ide;
    UserQ->Open();
    return *UserQ;
}

bool Sessions::CheckIfUserBlocked(int Ide) {
    return !mainErrorInBinTables && Ide != 0 && askAboutUser(u"[X_Blocked]", Ide)[u"X_Blocked"].AsBoolean();
}

bool Sessions::CheckIfUserStillWorks(int Ide) {
    if (mainErrorInBinTables || Ide == 0)
        return false;
    TADOQuery &user = askAboutUser(u"[X_InUse], [X_ForceEnd], [X_Idle_Time]", Ide);
    if (!user[u"X_InUse"].AsBoolean())
        return false;
    if (user[u"X_ForceEnd"].AsBoolean()) {
        DM->UserInUse(iuClear, Ide);
        return false;
    }
    updateUser(Ide, u"[X_Idle_Time]=10");
    for (int tries = 0; tries < probeTries; ++tries) {
        pauseOfProbe();
        user.Requery();
        if (!user[u"X_InUse"].AsBoolean()) // asked first: a logout clears the probe too
            return false;
        if (user[u"X_Idle_Time"].AsInteger() == 0)
            return true;
    }
    return false;
}

// --- The running session

// False when the user has no row.
bool Sessions::readOwnSession() {
    try {
        if (!qryCheckIfCon->Active())
            qryCheckIfCon->SetSQL(
                u"SELECT [X_ForceEnd], [X_ForceEndCloseAllModules], [X_Idle_Time], [X_LoginTime], [X_TimeLimit] FROM USERS WITH (NOLOCK) WHERE [X_I]=:UId"_s);
        qryCheckIfCon->Parameters.ParamByName(u"UId").Value = mainUserIde;
        qryCheckIfCon->Active() ? qryCheckIfCon->Requery() : qryCheckIfCon->Open();
    } catch (const Exception &) {
        mainErrorInBinTables = true; // told once, not at every tick of the timer
        throw;
    }
    return !qryCheckIfCon->IsEmpty();
}

void Sessions::CheckIfYouAreStillConnected(bool TimerMode) {
    if (mainErrorInBinTables || mainUserIde == 0 || !mainBinConnection || !readOwnSession())
        return;
    const TDataSet &session = *qryCheckIfCon;
    if (TimerMode && isOverTimeLimit(session))
        return endSession(u"Limit czasu sesji został przekroczony. Program zostanie zamknięty."_s, true);
    // Who adds a user or a firm under a time limit has used it up at the next check.
    if (!TimerMode && session[u"X_TimeLimit"].AsInteger() > 0)
        updateUser(mainUserIde, u"[X_LoginTime]=:Start", {{u"Start"_s, Variant::dateTime(now() - 2)}});

    if (session[u"X_ForceEnd"].AsBoolean()) {
        const QString reason = u"Zostałeś odłączony przez administratora. Program zostanie zamknięty."_s;
        endSession(reason, !session[u"X_ForceEndCloseAllModules"].AsBoolean());
        if (!TimerMode)
            throw Exception(reason);
    } else if (session[u"X_Idle_Time"].AsInteger() > 0) {
        updateUser(mainUserIde, u"[X_Idle_Time]=0");
    }
}

void Sessions::endSession(const QString &reason, bool warn) {
    updateUser(mainUserIde,
               u"[X_ForceEnd]=0, [X_InUse]=0, [X_RemoteInUse]=0, [X_NoC]=0, [X_ConnectionId]='', "
               u"[Machine_Name]='', [X_Idle_Time]=0, [X_LogCount]=0, [X_LoginTime]=null");
    InUseMarks::ReleaseAllUserLocks(mainUserIde);
    if (warn)
        WarningMsg(reason);
    DM->EndProgram(reason);
}
