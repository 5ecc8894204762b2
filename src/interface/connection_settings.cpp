#include "interface/connection_settings.h"

#include "foundation/edition.h"
#include "foundation/lib_codes.h"
#include "foundation/lib_files.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "interface/working_day.h"
#include "platform/system/machine.h"
#include "platform/system/settings_file.h"
#include "platform/system/system_path.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace RApi {

namespace {

constexpr QStringView sql = u"SQL";

QString storedPassword(const SettingsFile &settings) {
    constexpr QStringView marker = u"{%za%}";
    constexpr int longestBehindMarker = 100;
    const QString stored = settings.readString(sql, u"Password");
    const QString password =
        settings.readString(sql, u"PwdCd") == u"1" ? DecodeStringEx(stored) : DecodeString(stored);
    return password.startsWith(marker) ? password.mid(marker.size(), longestBehindMarker) : password;
}

// A server on this computer writes its archives where the program reads them.
void readArchiveFolders(SettingsFile &settings) {
    const QString key = sqlDialect().settings.localServerKey.toString();
    mainServerArchDir = mainLocalArchDir = QString();
    if (key.isEmpty())
        return;
    const QString section = GetServerAndMachineName();
    if (mainSQLServer.toUpper().startsWith(computerName()) && !settings.readBool(section, key))
        settings.writeBool(section, key, true);
    const bool local = settings.readBool(section, key);
    mainServerArchDir = local ? mainBackupDirectory : settings.readString(section, u"ArchServ");
    mainLocalArchDir = local ? mainBackupDirectory : settings.readString(section, u"ArchLocal");
}

} // namespace

QString settingsFilePath() { return systemPath(mainApplicationDataDir + mainMainIni); }

void takeConnectionSettings(int kind, const QString &database, const QString &server, const QString &password,
                            const QString &user, bool trusted) {
    mainDatabaseKind = kind;
    setSqlDialect(edition().dialectFor(kind));
    mainFastLookup = sqlDialect().can.computedColumns;
    mainSQLDatabase = database;
    mainSQLServer = server == u"local" ? computerName() : server;
    mainSQLPassword = password;
    mainSQLUser = user;
    mainSQLNTLog = trusted;

    mainCurDate = 0; // whoever connects begins with this month
    takeWorkingDay();
}

bool ApiLoadCfg() {
    SettingsFile settings(settingsFilePath());
    if (!settings.exists())
        return false;
    const int kind = settings.readInteger(u"Baza danych", u"Rodzaj", 1);
    const SqlDialect &dialect = edition().dialectFor(kind);
    const QStringView usualUser = dialect.settings.usualUser;
    const bool ofSqlServer = dialect.settings.ofSqlServer;
    if (const QString problem = dialect.problem(); !problem.isEmpty())
        ErrorMsg(problem);
    takeConnectionSettings(
        kind, settings.readString(sql, u"Baza danych"), settings.readString(sql, u"Serwer", u"local"_s),
        storedPassword(settings),
        usualUser.isEmpty() ? QString() : settings.readString(sql, u"Użytkownik", usualUser.toString()),
        ofSqlServer && settings.readBool(sql, u"Logowanie NT"));
    mainSQLProvider = settings.readString(sql, u"Provider", usualProvider.toString());
    mainSQLEncrypt = ofSqlServer && settings.readBool(sql, u"Encryption");
    mainSQLPacketSize =
        ofSqlServer ? settings.readInteger(sql, u"Packet Size", usualPacketSize) : usualPacketSize;
    readArchiveFolders(settings);
    mainMainDirectory = DeleteLastBackslash(withoutBinFolder(mainApplicationExeName));
    mainBackupDirectory = mainApplicationDataDir + u"\\BACKUP"_s;
    return true;
}

} // namespace RApi
