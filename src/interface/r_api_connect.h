#pragma once

#include <QString>

// Connecting the common database and a firm's.
namespace RApi {

bool ConnectBin(const QString &IniPath);
bool LConnectBin(quint8 DatabaseKind, const QString &SQLDatabase, const QString &SQLServer,
                 const QString &SQLPassword, const QString &SQLUser, bool SQLNTLog);
bool ConnectDaneX(int FirmIde);
// Somebody may have deleted the connected firm meanwhile. Its session answers nothing any more, not even on
// the way to another firm or user.
void leaveDeletedFirm();
// For a user who logs in while a firm is connected: he gets his rights in it, or it is disconnected.
void admitUserToConnectedFirm();
// For a module that a host makes anew while a firm is connected: users' tables hang on those of its tables.
void linkUserTablesAgain();
void SetMainPcdIde(int Ide, bool OnlyStore);

void GetBinConnectionString(QString &Value);
void GetDaneXConnectionString(QString &Value);

} // namespace RApi
