#include "main/setup.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_codes.h"
#include "foundation/lib_files.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "main/firms/firm_upkeep.h"
#include "main/r_data.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/finally.h"
#include "platform/system/machine.h"
#include "platform/system/settings_file.h"
#include "tables/description/create_sql.h"
#include "tables/rows_by_sql.h"

#include <QFile>
#include <QRandomGenerator>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

bool hasRows(const QString &select) { return !selectRows(commonDatabase, select)->IsEmpty(); }

void connect() {
    if (!DM->ConnectBinToSQLServer())
        throw Exception(mainDatabaseError);
    DM->FirmT->DisableAfterOpenEvent = true; // it would add a first firm of its own
}

// All or none: a table that a killed run had left without its indexes or first rows would count as made.
void createMissingTables(const QString &database, tables::Database kind) {
    createDatabase(database);
    TADOConnection connection;
    connection.ConnectionString = administrativeConnectionString(database);
    connection.CommandTimeout = 300;
    connection.BeginTrans();
    connection.Execute(tables::createDatabase(kind));
    connection.CommitTrans();
}

void requireInstalled(const QStringList &problems) {
    if (!problems.isEmpty())
        throw Exception(u"Procedures or functions could not be installed:\n"_s + problems.join(u'\n'));
}

void installCompanyObjects(int firm) {
    const QScopedValueRollback current(mainFirmaIde, firm);
    DM->StoredProcT->DeleteVer(); // a run that was killed, or a database that was lost, may have left it
    if (!DM->ConnectDaneXToSQLServer(firm))
        throw Exception(mainDatabaseError);
    // Connecting has installed them. If that failed it said nothing, and a second try tells why.
    requireInstalled(DM->updateCompanyObjects(firm));
}

// Hosts refuse a database that is older than their library. The one of a newer version stays so.
void recordVersion() {
    const auto [major, minor, compile] = versionNumbers(libraryFile());
    const SqlParameters version = {{u"Major"_s, major}, {u"Minor"_s, minor}, {u"Compile"_s, compile}};
    if (!hasRows(u"SELECT [X_I] FROM VERSION WHERE [HELP]=0"_s))
        changeRows(commonDatabase,
                   u"INSERT INTO VERSION ([VER_MAJOR],[VER_MINOR],[VER_COMPILE],[DATE],[HELP]) "
                   u"VALUES (:Major,:Minor,:Compile,GETDATE(),0)"_s,
                   version);
    else
        changeRows(commonDatabase,
                   u"UPDATE VERSION SET [VER_MAJOR]=:Major,[VER_MINOR]=:Minor,[VER_COMPILE]=:Compile,"
                   u"[DATE]=GETDATE() WHERE [HELP]=0 AND ([VER_MAJOR]<:Major OR ([VER_MAJOR]=:Major AND "
                   u"([VER_MINOR]<:Minor OR ([VER_MINOR]=:Minor AND [VER_COMPILE]<:Compile))))"_s,
                   version);
}

// The column would keep another text without a word, and the given one would never be found there again.
void requireStorable(const QString &what, const QString &text, const TField &field) {
    if (text.isEmpty() || text.size() > field.Size || !fitsCodePage1250(text))
        throw Exception(u"%1 must have 1 to %2 characters of code page 1250"_s.arg(what).arg(field.Size));
}

void addAdministrator(const QString &password) {
    requireStorable(u"The administrator's password"_s, password, DM->UserT[u"Haslo"]);
    // Through the table, whose rules give the first user his name, group and checksum.
    RADOTable &users = *DM->UserT;
    users.Reopen();
    users.Append();
    users[u"Haslo"].SetText(password);
    users.Post();
}

// The scrambler may give characters that would end the line; its random part decides.
QString passwordForOneLine(const QString &password) {
    constexpr int length = 100, tries = 1000;
    for (int i = 0; i < tries; ++i) {
        const QString stored = CodeStringEx(password, length);
        if (!stored.contains(u'\r') && !stored.contains(u'\n') && !stored.contains(u'\0') &&
            DecodeStringEx(stored) == password)
            return stored;
    }
    throw Exception(u"The server's password can't be kept in a settings file"_s);
}

QString randomSeed() {
    std::array<quint32, 8> words;
    QRandomGenerator::system()->fillRange(words.data(), words.size());
    return QString::fromLatin1(
        QByteArray(reinterpret_cast<const char *>(words.data()), sizeof words).toHex());
}

} // namespace

void Setup::createCommonDatabase(const std::function<QString()> &administratorPassword) {
    const QString name = commonDatabaseName();
    tell(u"Creating the database %1 and its tables"_s.arg(name));
    createMissingTables(name, tables::Database::common);
    connect();
    DM->CreateNewTables(); // a database of an older version lacks columns
    DM->readTranslations();
    tell(u"Installing its procedures and functions"_s);
    requireInstalled(DM->installCommonObjects());
    tell(u"Adding the built-in groups of rights"_s);
    // Some thousand rows, each of which would wait for the disk by itself; and no group is left with half its
    // rights.
    inTransaction(commonDatabase, [] { RDM->CreateBuiltInGroups(); });
    if (!hasRows(u"SELECT [X_I] FROM USERS WHERE [X_I]=1"_s)) {
        const QString password = administratorPassword();
        tell(u"Adding the user ADMIN"_s);
        addAdministrator(password);
    }
    recordVersion(); // last: without it hosts refuse a database that is not finished
}

void Setup::storeCodeTexts() {
    tell(u"Storing the texts of codes"_s);
    DM->CreateKody(true);
}

void Setup::writeSettingsFile(const QString &path) {
    const QString coding = u"DBaseEncrypt"_s, seed = u"Seed"_s;
    const bool hasKey = !SettingsFile(path).readString(coding, seed).isEmpty();
    // Whoever worked with another key would spoil each name that he stores.
    if (!hasKey && DM->ReadProgramIniBool(coding, u"Encrypt"_s, false))
        throw Exception(
            u"Columns are coded here, and %1 has no key. Name the folder of the settings file that "
            u"has it: --settings FOLDER"_s.arg(path));
    tell(u"Writing "_s + path);
    // It holds the server's password, so it is never readable for everybody, not even for a moment.
    if (QFile file(path);
        !file.exists() &&
        !file.open(QIODevice::WriteOnly, QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup))
        throw Exception(path + u": "_s + file.errorString());
    SettingsFile settings(path);
    const QString sql = u"SQL"_s;
    settings.writeInteger(u"Baza danych"_s, u"Rodzaj"_s, mainDatabaseKind);
    settings.writeString(sql, u"Baza danych"_s, mainSQLDatabase);
    settings.writeString(sql, u"Serwer"_s, mainSQLServer);
    settings.writeString(sql, u"Użytkownik"_s, mainSQLUser);
    settings.writeString(sql, u"PwdCd"_s, u"1"_s);
    settings.writeString(sql, u"Password"_s, passwordForOneLine(mainSQLPassword));
    settings.writeBool(sql, u"Logowanie NT"_s, mainSQLNTLog);
    settings.writeBool(sql, u"Encryption"_s, mainSQLEncrypt);
    if (!hasKey) // never replaced: columns that were coded with it could not be read again
        settings.writeString(coding, seed, randomSeed());
}

int Setup::addCompany(const QString &givenName) {
    const QString name = givenName.trimmed();
    connect();
    RADOTable &firms = *DM->FirmT;
    firms.Open();
    requireStorable(u"The firm's name"_s, name, firms[u"Nazwa"]);
    // Now, before anybody has entered what it would overwrite.
    CheckFirm_ST_3_18_6();

    if (firms.Locate(u"Nazwa"_s, name, {.CaseInsensitive = true})) {
        const QString database = companyDatabaseName(firms[u"X_I"].AsInteger());
        tell(u"Completing the database "_s + database);
        createMissingTables(database, tables::Database::company);
    } else {
        const QScopedValueRollback ownScript(DM->scriptOfNewDatabases,
                                             tables::createDatabase(tables::Database::company));
        firms.Append();
        const Finally giveLockBack([&] { firms.Cancel(); });
        const QString database = companyDatabaseName(firms[u"X_I"].AsInteger());
        if (const QString first = companyDatabaseName(Users::FindFirstFreeIde(firms, 0)); first != database)
            tell(u"Leaving %1 alone: it belongs to no known firm but holds employees"_s.arg(first));
        tell(u"Adding the firm %1 with the new database %2"_s.arg(name, database));
        firms[u"Nazwa"].SetAsString(name);
        firms.Post();
    }
    const int firm = firms[u"X_I"].AsInteger();
    tell(u"Installing its procedures and functions"_s);
    installCompanyObjects(firm);
    return firm;
}
