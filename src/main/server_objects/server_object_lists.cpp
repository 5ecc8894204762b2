#include "main/server_objects/server_object_lists.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "main/server_objects/built_in_objects.h"
#include "platform/system/finally.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

QStringList linesOf(const QString &memo) {
    static const QRegularExpression lineEnd(u"\r\n|\n|\r"_s);
    return memo.trimmed().isEmpty() ? QStringList() : memo.split(lineEnd);
}

// Read past the component: nobody is logged in yet, and a host's filter on it must not hide an object.
void addUserObjects(ServerObjects &list, const RADOTable &table, const QString &condition = {}) {
    const QString select =
        u"SELECT [Nazwa], [Funkcja], [Bin] FROM %1 %2 ORDER BY [X_I]"_s.arg(table.TableName, condition);
    for (const auto rows = ParseSQL(select, true, 60); rows->Active() && !rows->Eof(); rows->Next())
        list.entries.push_back({.Name = rows->FieldByName(u"Nazwa").AsString(),
                                .SQL = linesOf(rows->FieldByName(u"Funkcja").AsString()),
                                .Bin = rows->FieldByName(u"Bin").AsBoolean(),
                                .byUser = true});
}

enum class Routine { function, procedure }; // USERFUNCS.Rodzaj

void addUserRoutines(ServerObjects &list, RADOTable &table, Routine kind) {
    // A database of an older version may lack the table, or know only functions.
    table.CreateTable(true);
    table.CreateField(u"Rodzaj"_s, TFieldType::SmallInt, 0, false, int(Routine::function), true);
    addUserObjects(list, table, u"WHERE [Rodzaj]=%1"_s.arg(int(kind)));
}

} // namespace

// A list is kept only once it is whole, or a company could count as installed from half of it.
void ServerObjectLists::CreateStoredProc() {
    ZAStoredProc.reset();
    RStoredProc procedures;
    addUserRoutines(procedures, *UserFuncsT, Routine::procedure);
    addBuiltInProcedures(procedures);
    ZAStoredProc = std::move(procedures);
}

void ServerObjectLists::CreateViews() {
    ZAView.reset();
    RView views;
    UserViewsT->CreateTable(true); // a database of an older version may lack it
    addUserObjects(views, *UserViewsT);
    ZAView = std::move(views);
}

void ServerObjectLists::CreateFunctions() {
    ZAFunc.reset();
    RFunc functions;
    addUserRoutines(functions, *UserFuncsT, Routine::function);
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
    if (!StoredProcT->CheckVer(true))
        return {};
    unfinished = true;
    const QStringList problems = install(&ServerObjects::InitDaneX);
    unfinished = !problems.isEmpty();
    return problems;
}
