#include "main/users/user_numbers.h"

#include "main/data.h"
#include "main/left_rows.h"

using namespace Qt::StringLiterals;

namespace {

const QString retiredNumbers = u"USERS"_s;

QString highestRetired(int user) { return user > serviceAccountsAbove ? u"LastServiceIde"_s : u"LastIde"_s; }

// Not the log of what he did, nor the jobs that he has planned for the firms.
constexpr OwnedRows rowsOfUsers[] = {
    // With how he prints; but not what lies under numbers that no user has (SharedSettings::scopeOf).
    {u"DBASEINIT", u"[X_IUSER] IN (%1,100000000+%1) AND [X_IUSER] NOT IN (0,101,102,103)"},
    {u"USERPRAC", u"[X_IUser]=%1"},
    {u"EWIDEXCEPT", u"[X_IUser]=%1"},
    {u"HIGHLIGHTS", u"[X_USERIDE]=%1"},
    {u"LOCKS", u"[X_IUSER]=%1"},
    {u"MESSAGE", u"[X_I_USER]=%1"},
    {u"DLLMESSAGE", u"[X_IUSER]=%1"},
    {u"DOCLANG", u"[X_IUSER]=%1"},
    {u"MENUINIT", u"[USER_IDE]=%1"},
    {u"TOOLS", u"[X_IUser]=%1"},
    {u"ADDONS", u"[X_IUser]=%1"},
};

} // namespace

int newUserNumber(int above) {
    const int retired = DM->ReadProgramIniInt(retiredNumbers, highestRetired(above + 1), 0);
    int user = Users::FindFirstFreeIde(*DM->UserT, std::max(above, retired));
    if (above < serviceAccountsAbove && user > serviceAccountsAbove) // all of them were used once
        user = Users::FindFirstFreeIde(*DM->UserT, above);
    // An earlier version, or another program, may have deleted one without this.
    deleteRowsLeftBy(user, u"USERS", rowsOfUsers);
    return user;
}

void retireUserNumber(int user) {
    if (user <= Users::adminIde) // he can't be deleted; 0 is everybody
        return;
    if (user > DM->ReadProgramIniInt(retiredNumbers, highestRetired(user), 0))
        DM->WriteProgramIniInt(retiredNumbers, highestRetired(user), user);
    deleteRowsLeftBy(user, u"USERS", rowsOfUsers);
}
