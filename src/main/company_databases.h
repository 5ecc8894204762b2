#pragma once

#include "main/main_components.h"

// The database that each firm has beside the common one. All work here runs on connections of its own.
class CompanyDatabases : public virtual MainComponents {
public:
    // Fills it from "create_dane.txt" beside the host program, else from the library's. One that exists is no
    // error.
    void CreateDaneX(int Num);
    bool DaneXExists(int Num); // false also when the server could not be asked
    void DropDaneX(int Num);   // cuts other users off; a database that can't be dropped stays
    void CheckFirmsIfDane();   // deletes the firms whose database the server does not have

    QString scriptOfNewDatabases; // used instead of the file by a program that knows the tables itself
};

// The same for any database of the session's server. Failures are thrown.
bool databaseExists(const QString &name);
bool holdsEmployees(const QString &name); // false when there is no such database
void createDatabase(const QString &name); // nothing when it exists
void runScript(const QString &database, const QString &script);
