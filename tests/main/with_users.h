#pragma once

#include "main/rights_fixture.h"

// For tests that need further users, and one of them logged in. At first nobody is.
class WithUsers : public Rights {
protected:
    void SetUp() override;
    void TearDown() override;

    static int groupIde(QStringView name);
    static int addUser(const QString &name, QStringView group = rights::administrators);
    static void logIn(int ide); // only who he is: no mark, no rights

    static TField &userField(QStringView name) { return DM->UserT->FieldByName(name); }
    static void editUser(int ide);
    static void setColumns(int ide, const QString &assignments); // past the program
    static QString columnsOf(int ide, const QString &columns);   // joined by "|"
};
