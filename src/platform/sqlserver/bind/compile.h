#pragma once

#include "platform/ado/session.h"
#include "platform/sqlserver/catalog/schema.h"
#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/syntax/ast.h"

#include <optional>
#include <vector>

// From a statement's tree to SQLite text. Call these inside Store::read() or write(); they throw the server's
// errors.
//
// A plan holds for as long as all this stays the same: the versions in Plan::databases, the types of its
// inputs, Settings::database and dateOrder and, for an INSERT, the table under IDENTITY_INSERT.
namespace sqlserver {

class Catalog;
class Store;

// A value that is known only when the plan runs. The slot is the caller's own number for it, 0 or more.
struct Input {
    int slot = 0;
    SqlType type;
};

// Called as call_function(id, arguments...), each argument already of its parameter's type.
struct UserFunction {
    struct Parameter {
        SqlType type;
        const syntax::Expression *defaultValue = nullptr; // needed only while the statement is compiled
    };
    qint64 id = 0;
    std::vector<Parameter> parameters;
    SqlType returns;
};

// What the place where a statement stands knows.
class Surroundings {
public:
    virtual ~Surroundings() = default;

    virtual Catalog &catalog() = 0;
    virtual const Settings &settings() = 0; // names without a database are looked up in Settings::database
    // "@x", "@@ROWCOUNT" as written, and "SCOPE_IDENTITY" for that function. Empty: not declared.
    virtual std::optional<Input> variable(const QString &name) = 0;
    virtual Input parameter(int index) = 0; // the n-th "?"; type Unknown only for a NULL without a type
    virtual std::optional<UserFunction> function(const ObjectName &name) = 0; // empty: there is none
    virtual bool identityInsert(const Table &table) = 0;
};

struct Plan {
    QByteArray sql;
    std::vector<int> inputs;    // the slot to bind to SQLite's parameter 1, 2, ...
    ado::Columns columns;       // of the rows, hidden ones last; the values lie as README.md says
    std::vector<SqlType> types; // of the same columns, with the scale of a numeric

    struct Database {
        QString name;
        qint64 version = 0;  // Catalog::version
        bool locked = false; // a hint asks for Store::lockForWriting() on it
    };
    std::vector<Database> databases; // of its tables, views and user functions

    bool writes = false;         // Store::rowsChanged() counts its rows
    bool givesIdentity = false;  // an INSERT after which Catalog::lastIdentity() is @@IDENTITY
    bool callsFunctions = false; // user functions, which may read any database

    std::shared_ptr<const Table> written; // by an INSERT, UPDATE or DELETE

    // "SELECT @a = x, @b = y": the slots of the variables. Column n is already of the type of assigned[n].
    std::vector<int> assigned;
    // Not empty when the values read the variables that are being assigned (@sum = @sum + x). Then the
    // columns are only raw material: for each row in turn, run steps[n] and give its value to assigned[n].
    // Among the inputs of a step, -1 stands for the row's first column, -2 for the second.
    std::vector<Plan> steps;

    // Short cuts of compileValue and compileCondition; "sql" gives the same.
    std::optional<Value> constant;
    bool copiesInput = false; // the value is inputs[0] as it is
};

// keyColumns: see ado::ExecuteOptions. An INTO is not looked at.
Plan compileQuery(const syntax::Query &query, Surroundings &surroundings, bool keyColumns = false);
Plan compileInsert(const syntax::Insert &insert, Surroundings &surroundings);
Plan compileUpdate(const syntax::Update &update, Surroundings &surroundings);
Plan compileDelete(const syntax::Delete &remove, Surroundings &surroundings);

// SELECT ... INTO: create a table with these columns, then compile and run what fills it.
std::vector<Column> columnsForInto(const syntax::Query &query, Surroundings &surroundings);
Plan compileInto(const syntax::Query &query, Surroundings &surroundings);

// One row of one column: the value converted as for a variable of the type, or without one as it is.
Plan compileValue(const syntax::Expression &value, const std::optional<SqlType> &type,
                  Surroundings &surroundings);
// One row of one column: the integer 1 when the condition is true, else 0 or NULL.
Plan compileCondition(const syntax::Expression &condition, Surroundings &surroundings);

// Throws what CREATE VIEW reports about the view's query; gives its columns.
std::vector<Column> columnsOfView(const syntax::CreateView &view, Surroundings &surroundings);

// Fills in the database ("tempdb" for "#name") and the schema.
ObjectName resolveName(const syntax::ObjectName &name, const Settings &settings);

// A value as SQLite text, for Catalog::addColumn.
QByteArray sqliteLiteral(const Value &value);

// What plans call besides T-SQL's functions and call_function. Once for each store.
void registerPlanFunctions(Store &store);

} // namespace sqlserver
