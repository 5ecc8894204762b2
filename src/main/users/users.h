#pragma once

#include "main/main_components.h"

enum gfOps { gfUserName, gfUserFirstLastName, gfPassword, gfCodedPassword };

// The users of the program, rows of USERS. Only the administrator adds and deletes them; the others edit
// themselves, but for their number and group. While nobody is logged in nothing is forbidden: the first user
// must come from somewhere.
class Users : public virtual MainComponents {
public:
    Users();

    static constexpr int adminIde = 1;
    static constexpr QStringView adminName = u"ADMIN";

    QString GetUserField(gfOps mode, int i); // empty for an unknown user; UserT stays where it is
    static int FindFirstFreeIde(const RADOTable &Table, int Offset); // the lowest unused X_I above Offset
    QString groupOfCurrentUser() const; // the name of the rights group in the row of UserT

    // The row that is being edited or deleted, as it was; empty and 0 for a new one.
    QString userLastNazwa;
    int userLastIde = 0;

private:
    void completeRows();
    void rememberRow();
    void refuseTakenName() const;

    void UserTBeforeOpen();
    void UserTAfterOpen();
    void UserTBeforeInsert();
    void UserTNewRecord();
    void UserTBeforeEdit();
    void UserTBeforePost();
    void UserTAfterPost();
    void UserTBeforeDelete();
    void UserTAfterDelete();
    void UserTAfterScroll();

    std::vector<Variant> admissionBeforeEdit;
};
