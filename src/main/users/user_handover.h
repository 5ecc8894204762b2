#pragma once

#include <QString>

// The logged-in user, left for sibling programs so that they need not ask for his password again. Only the
// system account that wrote it can read it, and each installation (server and databases) has its own. It
// holds while a program runs that he has logged in to: one that was killed can't take it back.
struct HandedOverUser {
    QString name;           // empty when nobody is handed over
    QString storedPassword; // as column Haslo holds it
};

void handOverUser(const HandedOverUser &user); // a failure only costs the sibling its question
HandedOverUser handedOverUser();
void forgetHandedOverUser();
