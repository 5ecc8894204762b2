/*
 * Puts each test in the place of user 1 in the administrators' group and gives it short steps for
 * changing and reading rights. The cursor of RightsT is the shared state: goToGroup and addGroup
 * move it, and groupField and storedRight then speak of the group under it.
 */
#include "main/rights_fixture.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

void Rights::SetUp() {
    ConnectedModules::SetUp();
    goToGroup(rights::administrators);
    mainUserIde = 1;
    mainUserRights = groupField(u"X_I").AsInteger();
}

// These globals outlive the fixture, so what a login left in them would otherwise reach the next
// test.
void Rights::TearDown() {
    ConnectedModules::TearDown();
    mainFdRightsTables.clear();
    mainRightsInDaneX = mainExDzial = false;
    mainUserSuperiorList = u"-1"_s;
}

void Rights::beginGroup(const QString &name) {
    RDM->RightsT->Insert();
    groupField(u"NAZWA").SetAsString(name);
}

int Rights::addGroup(const QString &name) {
    beginGroup(name);
    RDM->RightsT->Post();
    return groupField(u"X_I").AsInteger();
}

void Rights::goToGroup(QStringView name) { ASSERT_TRUE(RDM->RightsT->Locate(u"NAZWA"_s, name.toString())); }

// Asks the database, so it also shows rows of a group that isn't posted yet. Without a row the
// text is empty.
QString Rights::storedRight(const QString &table) {
    return rowsOf(u"SELECT CAST(F6 AS char(1))+CAST(F7 AS char(1))+CAST(F8 AS char(1))+CAST(F6A AS char(1))+"
                  u"CAST(F8A AS char(1)), F, FILTR FROM TBRIGHTS WHERE X_I_WZOR=%1 AND TABLENAME='%2'"_s.arg(
                      groupField(u"X_I").AsString(), table),
                  RDM->RightsT->_Bin)
        .join(u'\n');
}

void Rights::setRight(const QString &table, const SqlParameters &values) {
    RADOTable &row = *RDM->TbRightsT;
    ASSERT_TRUE(row.Locate(u"TABLENAME"_s, table));
    row.Edit();
    for (const auto &[column, value] : values)
        row.FieldByName(column).SetValue(value);
    row.Post();
}

// AllCheckRights has to come last, when UserT holds the new row and the globals name its user and
// group.
void Rights::logInTo(int group) {
    onCommon(u"DELETE FROM USERS WHERE X_I=7 "
             u"INSERT INTO USERS (X_I, Nazwa, X_IRights, PasswordEncrypted) VALUES (7, 'ewa', %1, 1)"_s.arg(
                 group));
    DM->UserT->Requery();
    mainUserIde = 7;
    mainUserRights = group;
    RDM->AllCheckRights();
}

QString Rights::rightsOf(const RADOTable &table) {
    QString text;
    for (const bool right :
         {table.CanEdit, table.CanInsert, table.CanDelete, table.CanAlienEdit, table.CanAlienDelete})
        text += right ? u'1' : u'0';
    return text + u'|' + table.RFilter;
}
