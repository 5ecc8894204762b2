#pragma once

#include <QString>

// Where the server is and how to log in there, into MainVar. Both ways also make today the working date.
namespace RApi {

// In force until a settings file says otherwise.
inline constexpr QStringView usualProvider = u"SQLOLEDB.1";
inline constexpr int usualPacketSize = 24576;

QString settingsFilePath();
bool ApiLoadCfg(); // from the settings file; false when there is none
void takeConnectionSettings(int kind, const QString &database, const QString &server, const QString &password,
                            const QString &user, bool trusted);

} // namespace RApi
