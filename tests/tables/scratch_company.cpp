/*
 * Gives every test its own pair of databases and a fresh session state. The databases are made
 * once, and the constructor copies their files, opens both connections through a session that
 * listens to each statement, resets the globals and fills them for user 3. Tests then declare or
 * create table components, which the module owns. The destructor frees the lookups, the module and
 * the globals while the connections are still open, since those are members and go later.
 */
#include "tables/scratch_company.h"

#include "platform/system/window_messages.h"
#include "tables/description/create_sql.h"
#include "tables/description/declared_fields.h"
#include "tables/field_crypt.h"
#include "tables/select/lookup_queries.h"

#include <QDir>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

const QString commonName = u"T_bin"_s, companyName = u"T_dane_1"_s;

// These are created in T_bin alone. Each name must be one that findTable knows, as its result is
// used unchecked.
constexpr QStringView systemTables[] = {u"VERS",       u"REFS",      u"NEXTI",     u"LOCKS",
                                        u"HIGHLIGHTS", u"COMBOINIT", u"FIELDHIST", u"USERLOG",
                                        u"USERS",      u"RIGHTS",    u"TBRIGHTS",  u"FDRIGHTS"};

// Made once; every test gets a copy of its files.
struct Original : TemporaryServer {
    // The session is local to the constructor, so it has ended before the first test copies the
    // files.
    Original() : TemporaryServer({commonName, companyName}) {
        const auto session = open(commonName);
        for (const QStringView name : systemTables)
            session->execute(tables::createWithRows(*tables::findTable(name)));
    }
};

// Stands between a connection and the real session: the listener sees each batch first, and the
// two switches of ScratchServer can hide what the real session is able to do. Everything else is
// passed on as it is.
class ListeningSession : public ado::Session {
public:
    using Listener = std::function<std::vector<ado::Result>(const QString &, std::span<ado::Parameter>)>;
    ListeningSession(std::unique_ptr<ado::Session> server, Listener listener, const ScratchServer &abilities)
        : server(std::move(server)), listener(std::move(listener)), abilities(abilities) {}

    std::vector<ado::Result> execute(const QString &batch, std::span<ado::Parameter> parameters,
                                     const ado::ExecuteOptions &options) override {
        auto answer = listener(batch, parameters);
        // An empty answer means that the listener has nothing to say, and the server runs the
        // batch. Any other answer replaces the server's, and the batch never reaches it.
        return answer.empty() ? server->execute(batch, parameters, options) : answer;
    }
    void begin() override { server->begin(); }
    void commit() override { server->commit(); }
    void rollback() override { server->rollback(); }
    bool inTransaction() const override { return server->inTransaction(); }
    void reserveDatabase(int timeoutSeconds) override { server->reserveDatabase(timeoutSeconds); }
    std::optional<qint64> foreignChanges() override {
        // With the switch off the answer is nullopt, which is not the same as a count of 0.
        return abilities.tellsOfOthers ? server->foreignChanges() : std::nullopt;
    }
    bool join(Session &other) override {
        // The real session is joined with the other real one, so the wrapper of the other must be
        // taken off first. A session of another type gives a null pointer here and the join is
        // declined.
        const auto *const same = dynamic_cast<ListeningSession *>(&other);
        return abilities.commitsAsOne && same && server->join(*same->server);
    }

private:
    std::unique_ptr<ado::Session> server;
    Listener listener;
    // A reference, so a test that flips a switch after the connections are open changes the very
    // next answer. The fixture must outlive the session.
    const ScratchServer &abilities;
};

// As in a process that has just started.
void forgetSession() {
    mainBinConnection = mainDaneXConnection = nullptr;
    for (int *number : {&mainDatabaseKind, &mainUserIde, &mainUserRights, &mainUserMask, &mainUserMaskEx,
                        &mainFirmaIde, &mainPcdIde, &BinTransCount, &DaneXTransCount, &MainFormHandle,
                        &DecodeFieldsCount, &FLBinCount, &FLDaneXCount})
        *number = 0;
    for (bool *flag : {&mainDLL, &NoCreate, &ForceCreate, &mainFastLookup, &mainFastNavig, &mainAlwaysRefresh,
                       &mainPracAsFirm, &mainUserDBLog, &mainBinDenySelect, &mainDaneXDenySelect,
                       &mainFieldEncryption, &mainDefInterface, &UseStoredProc, &_FreeWWWUser})
        *flag = false;
    for (QString *text : {&mainSQLServer, &mainSQLDatabase, &mainUserName, &mainFirmName, &mainLastError,
                          &mainLastInfo, &mainApplicationExeName, &mainDLLName, &ServerInfo})
        text->clear();
    mainInfo = {};
    mainCurDate = 0;
    setFieldKey({});
    mainFdRightsTables.clear();
    arrDecodeFields.clear();
    FLBin.clear();
    FLDaneX.clear();
}

} // namespace

ListWindow::ListWindow(RADOTable &table)
    : handle(registerWindow([this, &table](int message, qint64, qint64) {
          // The handler holds the addresses of this window and of the table, so neither may move
          // or go while it is registered.
          messages.push_back(message);
          // Set anew for each message, so a refusal counts for that one message and doesn't stick
          // to the next.
          table.MessageError = message == refused;
          return 0;
      })) {
    table._LFormHandle = handle;
}

ListWindow::~ListWindow() { unregisterWindow(handle); }

std::vector<int> ListWindow::take() { return std::exchange(messages, {}); }

ScratchCompany::ScratchCompany() {
    // Built by the first test that gets here and kept until the program ends; later tests only
    // copy its files.
    static const Original original;
    // The copy must be complete before Open below, which finds the databases in this folder.
    for (const QFileInfo &file : QDir(original.folder()).entryInfoList(QDir::Files | QDir::Hidden))
        QFile::copy(file.filePath(), server.folder() + u'/' + file.fileName());
    const auto listen = [this](const QString &batch, std::span<ado::Parameter> parameters) {
        // Noted before anyone answers, so statements also holds the batches that ownAnswer keeps
        // from the server.
        statements += batch;
        return ownAnswer ? ownAnswer(batch, parameters) : std::vector<ado::Result>();
    };
    for (const auto &[connection, name] :
         {std::pair(&common, commonName), std::pair(&company, companyName)}) {
        connection->ConnectionString = server.connectionString(name);
        const ScratchServer &abilities = *this;
        // The listener is copied into the session but refers to the fixture, so ownAnswer may be
        // set or cleared at any time while the connection is open.
        connection->OpenSession = [&abilities, listen](const QString &text, int timeout) {
            return std::make_unique<ListeningSession>(ado::openSession(text, timeout), listen, abilities);
        };
        connection->Open();
    }
    // Must come before the assignments below, as it would set the connections to null and the user
    // to 0 again.
    forgetSession();
    mainBinConnection = &common;
    mainDaneXConnection = &company;
    mainSQLServer = server.folder();
    mainSQLDatabase = u"T"_s;
    mainDLL = mainFastLookup = true;
    mainDatabaseKind = mainFirmaIde = mainUserRights = 1;
    mainUserIde = 3;
    mainUserMask = 4;
    mainUserName = u"ANNA"_s;
    module->Name = u"DM"_s;
    // Comes last, when the connections, the session state and the module's name are in place.
    prepareLookupQueries(module.get());
}

ScratchCompany::~ScratchCompany() {
    // The lookup queries were prepared with the module, so they are freed before it. The globals
    // are cleared last, since components may still need the connections while they are destroyed.
    freeLookupQueries();
    module.reset();
    forgetSession();
}

RADOTable &ScratchCompany::declare(const QString &name, const tables::Table &table,
                                   tables::List<tables::Field> more) {
    auto &component = *new RADOTable(module.get());
    // The name is set before the fields are declared, so that a lookup can find this very
    // component by name.
    component.Name = name;
    component.TableName = table.name.toString();
    // Whatever isn't declared for the company database is taken to lie in the common one; create()
    // uses the same test, so the table is made where its component reads.
    component._Bin = table.database != tables::Database::company;
    component.AutoSystemFields = table.stamps;
    for (const std::vector<tables::Field> &fields : {tables::columnsOf(table), tables::writtenOut(more)})
        for (const tables::Field &field : fields) {
            declareField(component, field);
            // The lookup's target is found by its component name, so it must have been declared
            // earlier. The field just declared is the last one in the list.
            if (!field.lookup.component.isEmpty()) // one that was declared before, or this one
                component.Fields().back()->LookupDataSet =
                    dynamic_cast<TDataSet *>(module->FindComponent(field.lookup.component));
        }
    return component;
}

RADOTable &ScratchCompany::create(const QString &name, const tables::Table &table,
                                  tables::List<tables::Field> more) {
    run(tables::createWithRows(table), table.database != tables::Database::company);
    return declare(name, table, more);
}

void ScratchCompany::link(RADOTable &detail, const QString &column, RADOTable &master, bool custom) {
    auto *source = new TDataSource(module.get());
    source->SetDataSet(&master);
    detail.MasterFields = u"X_I"_s;
    detail.DetailFields = column;
    detail._CustomMasterDetail = custom;
    // Set last, when both column lists and the kind of link are known to the detail.
    detail.SetMasterSource(source);
}

void ScratchCompany::run(const QString &sql, bool bin) { sqlConnection(bin)->Execute(sql); }

QString ScratchCompany::select(const QString &sql, bool bin) {
    QStringList rows;
    for (const auto query = ParseSQL(sql, bin, 60); !query->Eof(); query->Next()) {
        QStringList values;
        for (const TField *field : query->Fields())
            values += field->IsNull() ? u"NULL"_s : field->AsString();
        rows += values.join(u'|');
    }
    return rows.join(u"; ");
}

QString ScratchCompany::shown(RADOTable &table, QStringView field) {
    QStringList values;
    for (table.First(); !table.Eof(); table.Next())
        values += table.FieldByName(field).AsString();
    return values.join(u',');
}

QString ScratchCompany::errorOf(const std::function<void()> &step) {
    try {
        step();
        return {};
    } catch (const Exception &error) {
        return error.message();
    }
}
