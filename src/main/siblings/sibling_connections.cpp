#include "main/siblings/sibling_connections.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_codes.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/settings/setting_values.h"
#include "main/siblings/sibling_rows.h"
#include "platform/system/machine.h"
#include "tables/rows_by_sql.h"

#include <array>

using namespace Qt::StringLiterals;

namespace {

struct Program {
    QStringView code, name;
    std::array<int, 2> modules = {}; // what its databases may say that they are
};
constexpr QStringView thisProgram = u"Pla";
constexpr Program programs[] = {
    {u"FK", u"ZAfk/ZAksiega", {0, 1}},
    {u"Fak", u"ZAfaktury", {2, 3}},
    {thisProgram, u"Dididiz"},
};

const Program *programWith(const QString &code) {
    const auto found = std::ranges::find(programs, code, &Program::code);
    return found == std::end(programs) ? nullptr : &*found;
}

struct Location {
    int ide;
    ServerLogin login;
    QString database; // as mainSQLDatabase names ours: "_bin" follows
};

// The server is asked, as a host may have filtered the table.
std::optional<Location> locationOf(const QString &ProgramName) {
    const auto found =
        selectRows(commonDatabase, u"SELECT * FROM ZASync WITH (NOLOCK) WHERE [ProgramName]=:Program"_s,
                   {{u"Program"_s, ProgramName}});
    const TDataSet &row = *found;
    if (!row.Active() || row.IsEmpty())
        return {};
    return Location{.ide = row[u"X_I"].AsInteger(),
                    .login = {.server = row[u"Server"].AsString(),
                              .user = row[u"User"].AsString(),
                              .password = DecodeStringEx(row[u"Password"].AsString()),
                              .windowsAuthentication = row[u"WinAuth"].AsBoolean()},
                    .database = row[u"Prefix"].AsString() + u'_' + row[u"Database"].AsString()};
}

bool isOwnDatabase(const Location &location) {
    const auto named = [](QString server) {
        return server.replace(u"(local)"_s, computerName(), Qt::CaseInsensitive);
    };
    return named(location.login.server).compare(named(MainVar::mainSQLServer), Qt::CaseInsensitive) == 0 &&
           location.database.compare(MainVar::mainSQLDatabase, Qt::CaseInsensitive) == 0;
}

std::optional<Variant> moduleSetting(TADOConnection &database, const QString &key, TIniType type) {
    const auto found = siblings::openQuery(database,
                                           u"SELECT [VALUE] FROM DBASEINIT WITH (NOLOCK) WHERE [X_IUSER]=0 "
                                           u"AND [SECTION]='Modules' AND [KEY]=:Key AND [TYPE]=:Type"_s,
                                           {{u"Key"_s, key}, {u"Type"_s, int(type)}});
    if (found->IsEmpty())
        return {};
    return settingValue(found->Fields().front()->AsString(), type);
}

// False when the database doesn't say what it is.
bool GetDatabaseModule(TADOConnection &Connection, bool &Erp, int &Module) {
    try {
        const auto module = moduleSetting(Connection, u"Module"_s, itInteger),
                   erp = moduleSetting(Connection, u"Erp"_s, itBoolean);
        if (!module || !erp)
            return false;
        Module = module->toInt();
        Erp = erp->toBool();
        return true;
    } catch (const DatabaseError &) {
        return false; // it has no settings
    }
}

bool mayBelongTo(const Program &program, TADOConnection &database) {
    bool erp = false; // one database for all programs
    int module = 0;
    return program.code == thisProgram || !GetDatabaseModule(database, erp, module) || erp ||
           std::ranges::find(program.modules, module) != program.modules.end();
}

} // namespace

SiblingConnections::SiblingConnections() = default;
SiblingConnections::~SiblingConnections() = default;

// --- Connecting

void SiblingConnections::RefreshConnections() {
    tblZASync->Requery();
    OpenConnections();
}

void SiblingConnections::OpenConnections() {
    CloseConnections();
    for (auto *connection : {&conFK, &conFak, &conPla})
        *connection = std::make_unique<TADOConnection>();
    for (const Program &program : programs)
        conOpen(program.code.toString());
}

void SiblingConnections::CloseConnections() {
    for (auto *connection : {&conFK, &conFak, &conPla})
        connection->reset();
}

void SiblingConnections::conOpen(const QString &ProgramName) {
    TADOConnection &connection = *GetConnection(ProgramName);
    connection.Close();
    const std::optional<Location> location = locationOf(ProgramName);
    if (!location)
        return;
    const bool isOwn = isOwnDatabase(*location);
    if (ProgramName == thisProgram && !isOwn)
        return forgetLocation(location->ide);
    // Where all programs share one database, a firm in a sibling's form would spoil our own.
    if (ProgramName != thisProgram && isOwn)
        return;
    try {
        connection.ConnectionString =
            siblingConnectionString(location->login, location->database + u"_bin"_s);
        connection.Open();
        if (!mayBelongTo(*programWith(ProgramName), connection))
            connection.Close();
    } catch (const Exception &) {
        if (!frmZASyncVisible)
            WarningMsg(u"Nie udało się nawiązać połączenia z programem %1 (%2).\r"
                       u"Integracja danych nie będzie możliwa."_s.arg(
                           Lib::PLUpperCase(GetProgramName(ProgramName)), GetDatabaseName(ProgramName)));
    }
}

// The row came with a copy of another installation.
void SiblingConnections::forgetLocation(int ide) {
    changeRows(commonDatabase, u"DELETE FROM ZASync WHERE [X_I]=:Ide"_s, {{u"Ide"_s, ide}});
    tblZASync->Requery();
}

void SiblingConnections::forEachSibling(const Step &step) {
    RefreshConnections();
    for (const QString &program : {u"FK"_s, u"Fak"_s})
        if (TADOConnection *sibling = GetConnection(program); sibling->Connected())
            step(program, *sibling);
}

// --- Questions

TADOConnection *SiblingConnections::GetConnection(const QString &ProgramName) const {
    if (ProgramName == u"FK")
        return conFK.get();
    if (ProgramName == u"Fak")
        return conFak.get();
    return ProgramName == thisProgram ? conPla.get() : nullptr;
}

QString SiblingConnections::GetProgramName(const QString &ProgramName) {
    const Program *program = programWith(ProgramName);
    return program ? program->name.toString() : QString();
}

QString SiblingConnections::GetDatabaseName(const QString &ProgramName) {
    const std::optional<Location> location = locationOf(ProgramName);
    return location ? location->database + u" na "_s + location->login.server : QString();
}

bool SiblingConnections::IsZAksiega() {
    if (!conFK || !conFK->Connected())
        return false;
    const auto own =
        siblings::openQuery(*conFK, u"SELECT * FROM ZASYNC WITH (NOLOCK) WHERE [ProgramName]='FK'"_s, {});
    const TField *simpleBooks = own->FindField(u"ZAksiega");
    return simpleBooks && simpleBooks->AsBoolean();
}
