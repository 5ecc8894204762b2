#pragma once

#include <QString>

// Who works in this session.
namespace RApi {

// Both give the user's number, 0 when he is refused.
int LoginUser(const QString &UserName, const QString &UserPassword);
int LoginUserAsProgram(); // the user whom a sibling program has admitted

// Why the last login was refused; empty when it wasn't, or nobody has tried. A host that overlooks the answer
// gets no firm: without a user all would be allowed.
inline QString refusedLogin;

bool LogoffUser(const QString &UserName); // without a name: the session's user
bool CheckLDAP(const QString &UserName, const QString &UserPassword, const QString &Domain);
void SetFreeWWWUser(bool FreeWWWUser, int UserWWWIde, int PozUserActionIde);

// The table of employees carries the filter of that user's rights; an empty one counts only with ShowAll.
bool CheckPracFilter(const QString &UserName, bool ShowAll);

} // namespace RApi
