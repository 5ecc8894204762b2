#include "main/with_users.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

void WithUsers::SetUp() {
    Rights::SetUp();
    mainUserIde = mainUserRights = 0;
    mainFastLookup = true;
    qputenv("XDG_CONFIG_HOME", installation.folder().toUtf8()); // where users are handed over
    DM->UserT->Reopen();
}

void WithUsers::TearDown() {
    Rights::TearDown();
    mainFastLookup = mainUserDBLog = mainUserCommLog = mainRC = mainAzure = mainSwitch_ReadOnly_IsOn = false;
    mainUserRightsName.clear();
    qunsetenv("XDG_CONFIG_HOME");
}

int WithUsers::groupIde(QStringView name) {
    return rowsOf(u"SELECT [X_I] FROM RIGHTS WHERE [NAZWA]='%1'"_s.arg(name)).value(0).toInt();
}

int WithUsers::addUser(const QString &name, QStringView group) {
    DM->UserT->Reopen();
    DM->UserT->Append();
    userField(u"Nazwa").SetAsString(name);
    userField(u"X_IRights").SetAsInteger(groupIde(group));
    DM->UserT->Post();
    return rowsOf(u"SELECT [X_I] FROM USERS WHERE [Nazwa]='%1'"_s.arg(name)).value(0).toInt();
}

void WithUsers::logIn(int ide) {
    mainUserIde = ide;
    mainUserName = DM->GetUserField(gfUserName, ide);
    mainUserRights = columnsOf(ide, u"X_IRights"_s).toInt();
    mainUserRightsName = rowsOf(u"SELECT [NAZWA] FROM RIGHTS WHERE [X_I]=%1"_s.arg(mainUserRights)).value(0);
}

void WithUsers::editUser(int ide) {
    ASSERT_TRUE(DM->UserT->Locate(u"X_I"_s, ide));
    DM->UserT->Edit();
}

void WithUsers::setColumns(int ide, const QString &assignments) {
    onCommon(u"UPDATE USERS SET %1 WHERE [X_I]=%2"_s.arg(assignments).arg(ide));
}

QString WithUsers::columnsOf(int ide, const QString &columns) {
    return rowsOf(u"SELECT %1 FROM USERS WHERE [X_I]=%2"_s.arg(columns).arg(ide)).value(0);
}
