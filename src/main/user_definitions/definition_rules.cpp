/*
 * Binds common handlers to the tables of definitions, driven by one constant array with a row for
 * each table. Before a table opens its structure is completed, a new row gets its start values,
 * and a post is refused while a required text is empty. Some tables also refuse a repeated name or
 * reopen a detail table after they open. The three steps find their rules again by the table's
 * component name, so derived classes can call them from handlers of their own.
 */
#include "main/user_definitions/definition_rules.h"

#include "foundation/lib_general.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "tables/description/table_data.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

using tables::List;

// An omitted value means 0, so {u"BIN"} stores 0 and {u"VISIBLE", true} stores 1. Only flags and
// numbers fit here; a start value of another type needs its own handler.
struct StartValue {
    QStringView field;
    int value = 0;
};

struct RequiredText {
    QStringView field, refusal;
};

// The views point into string literals, which live as long as the program. Whatever a row leaves
// out is switched off: an empty uniqueName means no check, an empty detail means nothing to
// reopen.
struct Definitions {
    QStringView component;
    bool wholeTable = false; // an older database may lack it
    bool grows = false;      // or some of its columns
    List<QStringView> longerColumns = {};
    List<StartValue> newRow = {};
    List<RequiredText> required = {};
    QStringView uniqueName = {};
    QStringView detail = {}; // opens with it
};

constexpr Definitions definitions[] = {
    {.component = u"UserFieldsT",
     .grows = true,
     .longerColumns = {u"TABLENAME"},
     .newRow = {{u"FIELDTYPE"},
                {u"FIELDKIND"},
                {u"VISIBLE", true},
                {u"READONLY"},
                {u"ADDON"},
                {u"DEFTYPE"},
                {u"FTRIGGER", rado::beforePostFields},
                {u"PERSONAL"},
                {u"STATUS"}},
     .required = {{u"TABLENAME", u"Nazwa tabeli nie może być pusta"},
                  {u"FIELDNAME", u"Nazwa pola nie może być pusta"}}},
    {.component = u"UserTriggersT",
     .grows = true,
     .longerColumns = {u"TABLENAME"},
     .newRow = {{u"ACTIVE"}, {u"TRIGGER"}, {u"TYPE"}, {u"DOALWAYS"}},
     .required = {{u"TABLENAME", u"Nazwa tabeli nie może być pusta"}}},
    {.component = u"UserViewsT",
     .wholeTable = true,
     .grows = true,
     .newRow = {{u"Bin"}},
     .required = {{u"Nazwa", u"Nazwa widoku nie może być pusta"}},
     .uniqueName = u"Nazwa"},
    {.component = u"UserFuncsT",
     .wholeTable = true,
     .grows = true,
     .newRow = {{u"Bin"}, {u"Rodzaj"}},
     .required = {{u"Nazwa", u"Nazwa funkcji nie może być pusta"}},
     .uniqueName = u"Nazwa"},
    {.component = u"UserTablesT",
     .grows = true,
     .newRow = {{u"BIN"}, {u"LPR"}, {u"AUTO"}, {u"READONLY"}, {u"X_LPR"}, {u"KIND"}, {u"VISIBLE", true}},
     .required = {{u"TABLENAME", u"Nazwa tabeli nie może być pusta"}, {u"NAME", u"Nazwa nie może być pusta"}},
     .uniqueName = u"NAME",
     .detail = u"RightsUserTablesT"},
    {.component = u"UserModulesT", .wholeTable = true},
    {.component = u"UserMessagesT",
     .wholeTable = true,
     .grows = true,
     .newRow = {{u"Kiedy"}, {u"DzienMc"}, {u"Moment"}, {u"DzienTyg"}, {u"Aktywny"}},
     .detail = u"GroupsUserMessagesT"},
    {.component = u"GroupsUserMessagesT", .wholeTable = true},
    {.component = u"UserActionsT",
     .grows = true,
     .newRow = {{u"Rodzaj"}, {u"Aktywna", true}, {u"Pokazuj", true}, {u"SMS"}, {u"Trigger"}},
     .detail = u"PozUserActsT"},
    {.component = u"UserExportsT",
     .grows = true,
     .newRow = {{u"ACTIVE"}, {u"FONTDEF"}},
     .required = {{u"NAME", u"Nazwa eksportu nie może być pusta"},
                  {u"TABLENAME", u"Nazwa tabeli nie może być pusta"}}},
    {.component = u"AddonsT", .wholeTable = true, .grows = true, .newRow = {{u"Aktywny", true}}},
    {.component = u"ModulesT", .wholeTable = true},
    {.component = u"ToolsT", .grows = true},
    {.component = u"UserPracT", .wholeTable = true},
};

// The table's Name must be among the components above, spelled the same, because the result of the
// search is used without a test for the end.
const Definitions &definitionsIn(const TDataSet &table) {
    return *std::ranges::find(definitions, table.Name, &Definitions::component);
}

// Asked of the server, as the host may see only a part of the names.
void refuseRepeatedName(const TField &name) {
    // The cast holds because the constructor binds this handler only to fields of an RADOTable.
    const auto &table = static_cast<const RADOTable &>(*name.DataSet());
    if (table._BeforeNewRecord()) // a copy begins with the name of its original; its post asks again
        return;
    const QString entered = name.AsString();
    // Both sides are in capitals, so Abc and ABC count as the same name. The row's own X_I is left
    // out, or a change of case alone would be refused. The query goes to the common database, so
    // uniqueName suits only tables that lie there.
    if (findValue(commonDatabase,
                  u"SELECT [X_I] FROM %1 WHERE UPPER([%2])=:Name AND [X_I]<>:Own"_s.arg(table.TableName,
                                                                                        name.FieldName),
                  {{u"Name"_s, Lib::PLUpperCase(entered)}, {u"Own"_s, table[u"X_I"].AsInteger()}}))
        Lib::RaiseException(u"Nazwa musi być unikalna (%1)"_s.arg(entered));
}

} // namespace

// The components must exist by now, which the virtual base MainComponents ensures by being
// constructed first. The lambdas refer to the component itself and not to a loop variable, so they
// stay valid after the loop.
DefinitionRules::DefinitionRules() {
    for (const Definitions &rules : definitions) {
        RADOTable &defining = *table(rules.component);
        defining.BeforeOpen = [&defining](TDataSet &) { completeTable(defining); };
        defining.OnNewRecord = newRow({.usually = [&defining](TDataSet &) { startRow(defining); }});
        defining.BeforePost = [&defining](TDataSet &) { requireTexts(defining); };
        if (!rules.uniqueName.isEmpty())
            defining.FieldByName(rules.uniqueName).OnValidate = refuseRepeatedName;
        if (!rules.detail.isEmpty())
            defining.AfterOpen = [detail = table(rules.detail)](TDataSet &) { detail->Reopen(); };
    }
    // Must come after the loop, which would otherwise put the general handler back. It calls
    // startRow itself, as it replaces that handler. The date is worked out when a row is added, so
    // it follows the current day.
    UserMessagesT->OnNewRecord = newRow({.usually = [this](TDataSet &notification) {
        startRow(*UserMessagesT);
        notification[u"OneDate"].SetAsDateTime(MainVar::mainCurDate + 1);
    }});
}

// The table has to exist before columns can be added or widened, hence this order. UserViewsT goes
// through the first two steps, UserModulesT only through the first, and UserFieldsT through the
// last two.
void DefinitionRules::completeTable(RADOTable &table) {
    const Definitions &rules = definitionsIn(table);
    if (rules.wholeTable)
        table.CreateTable(false);
    if (rules.grows)
        upkeep::addColumns(table);
    for (const QStringView column : rules.longerColumns)
        upkeep::widen(table, column);
}

void DefinitionRules::startRow(RADOTable &table) {
    for (const auto &[field, value] : definitionsIn(table).newRow)
        table.FieldByName(field).SetAsInteger(value);
}

// Stops at the first empty text, so the order in the array decides the message: with both texts of
// UserTablesT empty, the user hears about TABLENAME. The exception keeps the row from being
// posted.
void DefinitionRules::requireTexts(const RADOTable &table) {
    for (const auto &[field, refusal] : definitionsIn(table).required)
        if (table.FieldByName(field).AsString().isEmpty())
            Lib::RaiseException(refusal.toString());
}
