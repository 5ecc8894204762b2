#pragma once

#include "main/main_components.h"

// The two connections that every table uses: to the common database and to the current company's. Where the
// server is stands in MainVar; why a connection failed, in mainDatabaseError.
class Connections : public virtual MainComponents {
public:
    void CreateConnections(); // those that don't exist yet
    bool ConnectBinToSQLServer();
    bool ConnectDaneXToSQLServer(int n);
    void CloseConnections(); // and frees them

    // Every dataset of the connection; the connection stays open.
    void _CloseBinTables();
    void _CloseDaneXTables();

    bool IsRoleMember(const QString &s, bool _Bin); // the server's login has that role in the database

    // Where a program would end. The host's process goes on, but gets errors instead of data from now on.
    void EndProgram(const QString &reason);

private:
    bool tryFirstConnection();
    void MakeBinQueries();
};
