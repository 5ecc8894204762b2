#include "main/server_objects/server_object_lists.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "main/server_objects/built_in_objects.h"
#include "main/server_objects/users_objects.h"
#include "platform/system/finally.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// A database of an older version may lack the table, or know only functions.
void bringRoutinesUpToDate(RADOTable &routines) {
    routines.CreateTable(true);
    routines.CreateField(u"Rodzaj"_s, TFieldType::SmallInt, 0, false, 0, true);
}

void installUsersObjects(int firm) {
    const UsersObjects objects;
    for (const int database : {0, firm})
        objects.installChanged(database);
}

} // namespace

// A list is kept only once it is whole, or a company could count as installed from half of it.
void ServerObjectLists::CreateStoredProc() {
    ZAStoredProc.reset();
    bringRoutinesUpToDate(*UserFuncsT);
    RStoredProc procedures = UsersObjects::readProcedures();
    addBuiltInProcedures(procedures);
    ZAStoredProc = std::move(procedures);
}

void ServerObjectLists::CreateViews() {
    ZAView.reset();
    UserViewsT->CreateTable(true); // a database of an older version may lack it
    ZAView = UsersObjects::readViews();
}

void ServerObjectLists::CreateFunctions() {
    ZAFunc.reset();
    bringRoutinesUpToDate(*UserFuncsT);
    RFunc functions = UsersObjects::readFunctions();
    addBuiltInFunctions(functions);
    ZAFunc = std::move(functions);
}

void ServerObjectLists::freeServerObjectLists() {
    ZAStoredProc.reset();
    ZAView.reset();
    ZAFunc.reset();
}

QStringList ServerObjectLists::install(ServerObjects::Failures (ServerObjects::*intoDatabase)() const) const {
    QStringList problems;
    const auto installList = [&](const auto &list, const QString &content) {
        if (!list) {
            problems += u"There is no list of "_s + content;
            return;
        }
        for (const ServerObjects::Failure &failure : (*list.*intoDatabase)())
            if (!failure.byUser)
                problems += failure.name + u": "_s + failure.reason;
    };
    installList(ZAStoredProc, u"procedures"_s);
    installList(ZAView, u"views"_s);
    installList(ZAFunc, u"functions"_s);
    return problems;
}

QStringList ServerObjectLists::updateCompanyObjects(int firm) {
    // The recorded version and "dane_0" in the scripts go by the current firm.
    const QScopedValueRollback current(MainVar::mainFirmaIde, firm);
    // The role first: the check of the version already records the new one.
    if (MainVar::NoCreate || !DM->IsRoleMember(u"db_owner"_s, false))
        return {};
    bool unfinished = false;
    const Finally settle([&] {
        StoredProcT->CVDone = false; // or the next connection would get the same answer again
        if (unfinished)
            StoredProcT->DeleteVer();
    });
    if (!StoredProcT->CheckVer(true)) {
        installUsersObjects(firm);
        return {};
    }
    unfinished = true;
    // Anew: users may have changed theirs since, and a host may have freed the lists.
    CreateStoredProc();
    CreateViews();
    CreateFunctions();
    const QStringList problems = install(&ServerObjects::InitDaneX);
    unfinished = !problems.isEmpty();
    UsersObjects::forgetInstalled(firm);
    installUsersObjects(firm);
    return problems;
}
