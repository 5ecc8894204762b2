// dadeve-setup: makes the common database, companies, and the script that fills a company's database.

#include "main/setup.h"
#include "foundation/dates/date_settings.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "interface/connection_settings.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_modules.h"
#include "legacy/sql/common_database.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/stored_differences.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "platform/system/machine.h"
#include "register_columns.h"
#include "tables/description/create_sql.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/table_module.h"
#include "worktime/calendars/later_holidays.h"

#include <QCommandLineParser>
#include <QDir>
#include <QRegularExpression>
#include <QSaveFile>
#include <QScopeGuard>
#include <QScopedValueRollback>
#include <QTemporaryDir>

#include <iostream>
#include <termios.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Printed to standard output for --help, and to standard error after a wrong call. An option named
// here must also be added in run, or parsing refuses it.
constexpr char usage[] = R"(Usage:
  dadeve-setup create  --server FOLDER|SERVER --database PREFIX [--settings FOLDER]
  dadeve-setup company --server FOLDER|SERVER --database PREFIX --name NAME
  dadeve-setup columns [--name REGISTER]
  dadeve-setup script  --output FILE [--kind 2|3 [--common]]

create   makes the common database with the user ADMIN, and the settings file that hosts read: in the
         folder given, else among the databases, or for a real server in the current folder. On an installation
         with coded columns, name the folder of the file that is there: it holds their key.
         ADMIN's password is taken from DADEVE_ADMIN_PASSWORD, else asked for. It needs 8 to 20
         characters: small and capital letters, and a digit or another sign.
         Run on an older installation, it brings that up to date, and adds the statutory rates that have come
         out since, also for firms with definitions of their own. How it counts stays as it was. Translations of the windows (ln_en.sql,
         ln_de.sql, ln_fr.sql, ln_ru.sql, ln_cz.sql) are read from the folder of dadeve-setup.
company  adds a firm with its database, and prints the firm's number.
columns  prints the columns of a register that hosts open, or of all: type, label, and what codes mean.
script   writes the script that fills a new company database (create_dane.txt); with --kind for a DB2 (2)
         or Oracle server (3). With --common it is the one that makes the tables of the common database there,
         with the user ADMIN: run it with the server's own command line (db2 -tvf FILE, sqlplus ... @FILE),
         connected to that database. It holds ADMIN's password in the form that the database keeps.

A server that holds a "/" is a folder of the embedded server: write ./data, not data. For a real one:
  --user NAME   its login, "sa" when not given; the password is taken from DADEVE_SQL_PASSWORD, else asked for
  --trusted     log in as the user who runs this program
  --encrypt     encrypt the connection
)";

// A type of its own, so that main can tell a wrong call from a failed one: it prints the usage and
// ends with 2 instead of 1.
struct WrongUse : Exception {
    using Exception::Exception;
};

QString askWithoutEcho(const char *question) {
    termios terminal;
    tcgetattr(STDIN_FILENO, &terminal);
    // The guard copies the settings before the echo is switched off, and puts them back however
    // the function ends. Without it the shell would go on without echo.
    const auto restore = qScopeGuard([terminal] { tcsetattr(STDIN_FILENO, TCSANOW, &terminal); });
    // ECHONL still shows the line break, so that later output starts on a new line.
    terminal.c_lflag = (terminal.c_lflag & ~tcflag_t(ECHO)) | ECHONL;
    tcsetattr(STDIN_FILENO, TCSANOW, &terminal);
    std::cerr << question << std::flush;
    std::string answer;
    std::getline(std::cin, answer);
    return QString::fromStdString(answer);
}

// Never from the command line, which other users of the machine can read.
QString password(const char *variable, const char *question) {
    // A variable that is set but empty counts as an answer; no question follows.
    if (qEnvironmentVariableIsSet(variable))
        return QString::fromUtf8(qgetenv(variable));
    if (!isatty(STDIN_FILENO))
        throw Exception(u"No terminal to ask for a password: set %1"_s.arg(QLatin1StringView(variable)));
    return askWithoutEcho(question);
}

// At a terminal the password is asked for twice. When the variable is set, both calls return the
// same value, so the comparison passes without a question.
QString administratorPassword() {
    constexpr char variable[] = "DADEVE_ADMIN_PASSWORD";
    const QString given = password(variable, "Password for ADMIN: ");
    if (given != password(variable, "The same again: "))
        throw Exception(u"The two passwords differ"_s);
    return given;
}

QString required(const QCommandLineParser &arguments, const QString &option) {
    // An option given with an empty value is refused just like one left out.
    if (arguments.value(option).isEmpty())
        throw WrongUse(u"--%1 is missing"_s.arg(option));
    return arguments.value(option);
}

// Statements name the databases without brackets, and the settings file keeps the prefix in code page 1250.
QString databasePrefix(const QCommandLineParser &arguments) {
    // The pattern has to fit the whole name: "Dane_1" passes, "1Dane" and "my data" don't. Unlike
    // "$", "\z" allows no line break at the end.
    static const QRegularExpression plainName(uR"(\A[\p{L}_][\p{L}0-9_]*\z)"_s);
    const QString prefix = required(arguments, u"database"_s);
    if (!prefix.contains(plainName) || !fitsCodePage1250(prefix))
        throw WrongUse(
            u"--database takes letters, digits and \"_\", and no digit first: \"%1\""_s.arg(prefix));
    return prefix;
}

// Judges by mainSQLServer, so it has an answer only after takeServer.
bool serverIsFolder() { return mainSQLServer.contains(u'/'); }

void takeServer(const QString &server, const QString &prefix, const QString &user, bool trusted) {
    mainSQLProvider = RApi::usualProvider.toString();
    RApi::takeConnectionSettings(1, prefix, server, {}, user, trusted);
}

void takeServer(const QCommandLineParser &arguments) {
    // Both are checked before any setting changes, so a wrong call leaves the connection settings
    // untouched.
    const QString server = required(arguments, u"server"_s), prefix = databasePrefix(arguments);
    takeServer(server, prefix, arguments.value(u"user"_s), arguments.isSet(u"trusted"_s));
    mainSQLEncrypt = arguments.isSet(u"encrypt"_s);
    // A password is asked for only when the server is no folder and --trusted is not given.
    if (serverIsFolder())
        mainSQLServer = QDir(mainSQLServer).absolutePath(); // hosts start in other folders
    else if (!mainSQLNTLog)
        mainSQLPassword = password("DADEVE_SQL_PASSWORD", "Password of the server's login: ");
}

constexpr QFile::Permissions ofOthers = QFile::ReadOther | QFile::WriteOther | QFile::ExeOther;

// The embedded server asks for no password, so a new folder is closed to everybody but its owner and his
// group.
void makeFolder(const QString &folder) {
    // A folder that is already there keeps its permissions.
    if (QFileInfo(folder).isDir())
        return;
    if (!QDir().mkpath(folder) || !QFile::setPermissions(folder, QFile::permissions(folder) & ~ofOthers))
        throw Exception(u"The folder %1 can't be made"_s.arg(folder));
}

// Steps go to standard error, which leaves standard output to results such as the number of a new
// firm.
void tell(const QString &step) { std::cerr << step.toStdString() << std::endl; }

// Needs the connection settings, so takeServer comes first. Only two modules are made here;
// createCommonDatabase makes the rest once the database is there.
void createModules() {
    mainDLL = true;
    mainDLLName = mainApplicationExeName = programFile();
    ForceCreate = true; // whichever version the tables record
    SetDefaultDateFormat();
    if (!RApi::CreateDataModule(u"Data"_s) || !RApi::CreateDataModule(u"RData"_s))
        throw Exception(mainLastError);
}

// The order matters: first the database, then the modules that were still missing, and then the
// rates and options, which are stored through one of the modules. The password is handed over as a
// function, so it is asked for only when setup calls for it.
void createCommonDatabase(Setup &setup) {
    setup.createCommonDatabase(administratorPassword);
    if (!RApi::createMissingDataModules())
        throw Exception(mainLastError);
    setup.storeCodeTexts();
    tell(u"Storing the statutory rates"_s);
    MmDM->storeStatutorySets();
    MmDM->storeStatutoryOptions();
}

// Earlier versions let every account of the machine read the databases.
void closeToOtherAccounts(const QString &folder) {
    // Takes files such as "x.db" and "x.db-wal" in the folder itself, not those in folders below.
    // A file whose permissions can't be changed is only reported, and the work goes on.
    for (const QFileInfo &file : QDir(folder).entryInfoList({u"*.db*"_s}, QDir::Files))
        if (file.permissions() & ofOthers &&
            !QFile::setPermissions(file.filePath(), file.permissions() & ~ofOthers))
            tell(u"%1 stays readable for everybody: it belongs to another account"_s.arg(file.filePath()));
}

// Left to whoever opens them first, new columns would go with his transaction when that is taken back.
void completeTables(const std::function<bool(const RADOTable &)> &are) {
    // Calls the step that comes before opening without opening the table. Tables without a name in
    // the database are passed over, and the caller's condition picks among the others.
    for (RADOTable *table : tablesOfAllModules())
        if (!table->TableName.isEmpty() && are(*table))
            table->_DoBeforeOpen();
}

bool hasOwnCopy(const RADOTable &definitions) {
    return definitions.Localized && DM->firmKeepsOwnDefinitions();
}

// Works on the firm that is connected, so inEachFirm has to connect it first.
void bringFirmUpToDate() {
    const QString name = DM->FirmT[u"Nazwa"].AsString();
    // The counterpart of the call in create: tables marked _Bin are completed there once, the
    // others here for each firm. A localized table of definitions joins them when the firm keeps
    // its own copy.
    completeTables([](const RADOTable &table) { return !table._Bin || hasOwnCopy(table); });
    if (hasOwnCopy(*MmDM->ParametrPolaSysT))
        MmDM->storeStatutorySets();
    if (hasOwnCopy(*MmDM->PolaInitT))
        MmDM->storeStatutoryOptions();
    // The call makes the change and returns the years it touched. An empty list means there was
    // nothing to do, and nothing is told.
    if (const QStringList years = freeChristmasEve(); !years.isEmpty())
        tell(u"Christmas Eve is a day off now in the calendars of %1: %2"_s.arg(name, years.join(u", ")));
    if (const int contracts = completePayStoredAsDifference())
        tell(u"%1 contracts of %2 had their pay stored as a difference, and have the whole again"_s.arg(
            QString::number(contracts), name));
}

// One that fails keeps no other from it, and is told at the end.
void inEachFirm(const std::function<void()> &step) {
    QStringList failures;
    // The list of firms is read once, before the first connection to one of them.
    for (const int firm : selectNumbers(commonDatabase, u"SELECT [X_I] FROM FIRM ORDER BY [X_I]"_s))
        try {
            // Thrown inside the try, so a firm that can't be connected is noted like one whose
            // step fails, and the next one gets its turn.
            if (!RApi::ConnectDaneX(firm))
                throw Exception(mainLastError);
            step();
        } catch (const Exception &failure) {
            failures += firmValue(firm, u"Nazwa").toString() + u": "_s + failure.message();
        }
    // Thrown only after the last firm, so the program still ends with an error while the other
    // firms are up to date.
    if (!failures.isEmpty())
        throw Exception(u"Firms that could not be brought up to date:\n"_s + failures.join(u'\n'));
}

// Also runs on an installation that exists. The folder must be there before the database, and the
// files before their permissions can be narrowed. The common tables are completed before the firms
// are.
void create(const QCommandLineParser &arguments, Setup &setup) {
    if (serverIsFolder())
        makeFolder(mainSQLServer);
    createCommonDatabase(setup);
    if (serverIsFolder())
        closeToOtherAccounts(mainSQLServer);
    QString folder = arguments.value(u"settings"_s);
    // Without --settings the file goes among the databases, or into the current folder when the
    // server is a real one.
    if (folder.isEmpty())
        folder = serverIsFolder() ? mainSQLServer : QDir::currentPath();
    makeFolder(folder);
    setup.writeSettingsFile(QDir(folder).filePath(u"Dididiz.ini"_s));
    {
        // The user is the administrator just within these braces. The old one comes back even when
        // a table throws, so the firms below are not handled under this identity.
        const QScopedValueRollback everythingOpens(mainUserIde, Users::adminIde);
        completeTables([](const RADOTable &table) { return table._Bin; });
    }
    inEachFirm(bringFirmUpToDate);
}

const OtherServer &otherServer(const QString &kind) {
    // Kind "1" gets here only from commonScript, as companyScript deals with it before. That is
    // why the message for it speaks of --common.
    if (kind != u"2" && kind != u"3")
        throw WrongUse(u"--kind takes %1"_s.arg(kind == u"1" ? u"2 or 3 with --common"_s : u"1, 2 or 3"_s));
    return kind == u"2" ? db2Dialect() : oracleDialect();
}

QString companyScript(const QString &kind) {
    constexpr auto company = tables::Database::company;
    // Kind "1", the default of --kind, needs no dialect: the statements are used as they are made.
    if (kind == u"1")
        return tables::createDatabase(company);
    const OtherServer &server = otherServer(kind);
    return server.companyScript(tables::createDatabase(company, server));
}

// Such a database is first made on the embedded server, where all rules work.
QByteArray commonScript(const QString &kind) {
    // Comes first, so that a wrong kind is told before a database is made and a password asked
    // for.
    const OtherServer &server = otherServer(kind);
    // Removed with all its files when the function ends. Its path holds a "/", so the server
    // counts as a folder.
    const QTemporaryDir place;
    takeServer(place.path(), u"Nowa"_s, {}, false);
    createModules();
    Setup setup(tell);
    createCommonDatabase(setup);
    return scriptOf(copyOfCommonDatabase(server), server);
}

void writeScript(const QString &path, const QString &kind, bool isCommon) {
    // The script is complete before the file is opened, so a failure while making it touches
    // nothing at the path.
    const QByteArray script = isCommon ? commonScript(kind) : toCodePage1250(companyScript(kind));
    // Writes to a temporary file and puts it in place on commit. If writing fails, an older script
    // at the path stays whole.
    QSaveFile file(path);
    // The common script holds ADMIN's password, so only the owner may read and write it. This is
    // set before the first byte is written.
    const bool isOpen = file.open(QIODevice::WriteOnly) &&
                        (!isCommon || file.setPermissions(QFile::ReadOwner | QFile::WriteOwner));
    if (!isOpen || file.write(script) < 0 || !file.commit())
        throw Exception(path + u": "_s + file.errorString());
}

void printColumns(const QString &name) {
    const QString columns = columnsOfRegisters(name);
    // An empty name asks for all registers, so the text is empty mainly when the name is unknown.
    if (columns.isEmpty())
        throw Exception(u"There is no register \"%1\""_s.arg(name));
    std::cout << columns.toStdString() << std::endl;
}

void run(const QStringList &words) {
    QCommandLineParser arguments;
    for (const QString &name : {u"server"_s, u"database"_s, u"name"_s, u"settings"_s, u"output"_s})
        arguments.addOption({name, {}, name});
    arguments.addOptions({{u"user"_s, {}, u"user"_s, u"sa"_s},
                          {u"kind"_s, {}, u"kind"_s, u"1"_s},
                          QCommandLineOption(u"trusted"_s),
                          QCommandLineOption(u"encrypt"_s),
                          QCommandLineOption(u"common"_s),
                          QCommandLineOption(u"help"_s)});
    // parse only reports a mistake, where process would print its own message and end the program.
    // The first word is taken as the name of the program.
    if (!arguments.parse(words))
        throw WrongUse(arguments.errorText());
    if (arguments.isSet(u"help"_s)) {
        std::cout << usage;
        return;
    }
    // Several words become one command with blanks, so "create company" is refused as unknown
    // instead of running the first word.
    const QString command = arguments.positionalArguments().join(u' ');
    // script and columns are dealt with before takeServer, so they need no --server and no
    // --database.
    if (command == u"script")
        return writeScript(required(arguments, u"output"_s), arguments.value(u"kind"_s),
                           arguments.isSet(u"common"_s));
    if (command == u"columns")
        return printColumns(arguments.value(u"name"_s));
    // Checked before the connection, so a misspelt command is named as such, not answered with a
    // missing --server.
    if (command != u"create" && command != u"company")
        throw WrongUse(u"Unknown command \"%1\""_s.arg(command));

    // The modules need the connection settings, and Setup works with the modules, so these three
    // keep their order.
    takeServer(arguments);
    createModules();
    Setup setup(tell);
    if (command == u"create")
        create(arguments, setup);
    else
        std::cout << setup.addCompany(required(arguments, u"name"_s)) << std::endl;
}

} // namespace

int main(int count, char **arguments) {
    QStringList words;
    for (int i = 0; i < count; ++i)
        words += QString::fromUtf8(arguments[i]);
    // Stands outside the try, so the modules are freed after success and after failure alike, and
    // only once the message has been printed.
    const auto freeModules = qScopeGuard(RApi::freeEveryDataModule);
    try {
        run(words);
        return 0;
    } catch (const WrongUse &error) {
        std::cerr << "dadeve-setup: " << error.what() << "\n\n" << usage;
        return 2;
    } catch (const AbortException &error) {
        // The text in mainLastError comes before that of the exception, which serves only when the
        // other is empty.
        std::cerr << "dadeve-setup: "
                  << (mainLastError.isEmpty() ? error.message() : mainLastError).toStdString() << '\n';
    } catch (const std::exception &error) {
        std::cerr << "dadeve-setup: " << error.what() << '\n';
    }
    // Reached after each failure except wrong use, which has returned 2 already.
    return 1;
}
