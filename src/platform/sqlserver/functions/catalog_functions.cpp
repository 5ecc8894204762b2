/*
 * Answers the SQL functions that ask about objects, columns, databases and types. A call first
 * turns its name or number into a database, object or table, through the private helpers of
 * CatalogFunctions, and then reads one fact from what was found. If a step finds nothing, no
 * result is set. Names without a database, and object numbers in most of the functions, are looked
 * up in the current database of the settings. addCatalogFunctions binds the methods to their SQL
 * names.
 */
#include "platform/sqlserver/catalog/catalog.h"
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/sqlserver/store/store.h"

#include <algorithm>

namespace sqlserver {

namespace {

using Answer = std::optional<qint64>;

// An empty answer sets no result at all, which is how NULL is given here. A zero is an answer and
// must not be mixed up with it.
void give(FunctionCall &call, Answer answer) {
    if (answer)
        call.giveInteger(*answer);
}

// For texts and bytes this property is the length.
Answer precisionOrLength(const SqlType &type) {
    using enum ado::Type;
    // These types answer with a fixed limit instead of a declared size. NText gets half,
    // 1073741823, as its characters take two bytes each.
    if (type.type == Text || type.type == NText || type.type == Image)
        return type.type == NText ? INT_MAX / 2 : INT_MAX;
    // Precision goes first, then the size. A type that has neither above zero answers -1.
    return precisionOf(type) > 0 ? precisionOf(type) : type.size > 0 ? type.size : -1;
}

// Texts, bytes and floats have none.
Answer scaleIfAny(const SqlType &type) {
    // An empty Answer differs from a scale of 0, so the two cases can't be merged into one number.
    const bool counts = type.type == ado::Type::Numeric || storageOf(type.type) == ado::Storage::Integer;
    return counts ? Answer(scaleOf(type)) : Answer();
}

Answer propertyOf(const Column &column, const QString &property) {
    // All the answers are worked out before the name is looked for. The flags turn into 0 or 1,
    // and a name that isn't in the list gives an empty Answer.
    const std::pair<QStringView, Answer> properties[] = {
        {u"AllowsNull", column.nullable},
        {u"ColumnId", column.id},
        {u"IsComputed", 0},
        {u"IsIdentity", column.identity},
        {u"Precision", precisionOrLength(column.type)},
        {u"Scale", scaleIfAny(column.type)},
    };
    for (const auto &[name, answer] : properties)
        if (sameName(name, property))
            return answer;
    return {};
}

// Whatever is not there gives NULL.
class CatalogFunctions {
public:
    // Keeps references only, so the store, the catalog and the settings must outlive the functions
    // registered with this object.
    CatalogFunctions(Store &store, Catalog &catalog, const Settings &settings)
        : store(store), catalog(catalog), settings(settings) {}

    void objectId(FunctionCall &call) const {
        const std::optional<ObjectName> name = objectNamed(call.text(0));
        const auto object = name ? catalog.object(*name) : std::nullopt;
        // The optional second argument narrows the search: an object of another type counts as not
        // found. Blanks around the type are dropped before comparing.
        if (object && (call.argumentCount() == 1 || sameName(call.text(1).trimmed(), object->type)))
            call.giveInteger(object->id);
    }

    void objectName(FunctionCall &call) const {
        // A database number that isn't known ends the search here, it doesn't fall back to the
        // current database.
        const std::optional<QString> database = databaseNumbered(call, 1);
        if (const auto object = database ? catalog.object(*database, int(call.integer(0))) : std::nullopt)
            call.giveText(object->name);
    }

    void objectProperty(FunctionCall &call) const {
        // Each property is paired with the object type for which it is 1. An object of type U
        // gives 1 for IsTable and 0 for IsView.
        constexpr std::pair<QStringView, QStringView> kinds[] = {
            {u"IsDefaultCnst", u"D"}, {u"IsMSShipped", u""},        {u"IsPrimaryKey", u"PK"},
            {u"IsProcedure", u"P"},   {u"IsScalarFunction", u"FN"}, {u"IsTable", u"U"},
            {u"IsUniqueCnst", u"UQ"}, {u"IsUserTable", u"U"},       {u"IsView", u"V"},
        };
        const QString property = call.text(1);
        const auto object = catalog.object(settings.database, int(call.integer(0)));
        // The object is part of the condition, so that a missing one gives NULL and not 0.
        for (const auto &[name, type] : kinds)
            if (object && sameName(name, property))
                return call.giveInteger(object->type == type);
        // Reached by names that are not among the kinds, or when there is no such object. The
        // properties below need the table itself.
        const auto table = tableNumbered(call.integer(0));
        if (table && sameName(property, u"TableHasIdentity"))
            call.giveInteger(table->identityColumn() >= 0);
        // A table without a key, or with one that isn't primary, gives 0. Only a missing table
        // gives NULL.
        if (table && sameName(property, u"TableHasPrimaryKey"))
            call.giveInteger(table->key() && table->key()->primary);
    }

    void columnProperty(FunctionCall &call) const {
        const auto table = tableNumbered(call.integer(0));
        // The place is -1 both without a table and without the column, so the table is touched
        // only when both are there.
        if (const int place = table ? table->columnAt(call.text(1)) : -1; place >= 0)
            give(call, propertyOf(table->columns[place], call.text(2)));
    }

    // Unlike columnProperty it takes the table by name, so a name of three parts can reach into
    // another database. The answer is in bytes, not characters.
    void columnLength(FunctionCall &call) const {
        const std::optional<ObjectName> name = objectNamed(call.text(0));
        const auto table = name ? catalog.table(*name) : nullptr;
        if (const int place = table ? table->columnAt(call.text(1)) : -1; place >= 0)
            call.giveInteger(byteLength(table->columns[place].type));
    }

    void columnName(FunctionCall &call) const {
        const auto table = tableNumbered(call.integer(0));
        if (!table)
            return;
        // Searches by the column's id, which must not be used as an index into columns.
        if (const auto column = std::ranges::find(table->columns, call.integer(1), &Column::id);
            column != table->columns.end())
            call.giveText(column->name);
    }

    void currentIdentity(FunctionCall &call) const {
        if (const std::optional<ObjectName> name = objectNamed(call.text(0)))
            give(call, catalog.currentIdentity(*name));
    }

    void databaseId(FunctionCall &call) const {
        // Without an argument it is the current database that is looked up.
        give(call, catalog.databaseId(call.argumentCount() > 0 ? call.text(0) : settings.database));
    }

    void databaseName(FunctionCall &call) const {
        if (const std::optional<QString> name = databaseNumbered(call, 0))
            call.giveText(*name);
    }

    void databaseProperty(FunctionCall &call) const {
        // The answers are the same for each database and are given as texts, even the 0. The
        // database named in the first argument still has to exist.
        constexpr std::pair<QStringView, QStringView> properties[] = {
            {u"Collation", u"Polish_CI_AS"},   {u"IsAutoClose", u"0"},
            {u"Recovery", u"SIMPLE"},          {u"Status", u"ONLINE"},
            {u"Updateability", u"READ_WRITE"}, {u"UserAccess", u"MULTI_USER"},
        };
        for (const auto &[name, answer] : properties)
            if (sameName(name, call.text(1)) && store.hasDatabase(call.text(0)))
                call.giveText(answer.toString());
    }

private:
    // Reads a name of one to three parts from its end: object, schema, database. Nothing is
    // returned for other counts or for a database that the store doesn't have.
    std::optional<ObjectName> objectNamed(const QString &text) const {
        QStringList parts = partsOfName(text);
        if (parts.isEmpty() || parts.size() > 3)
            return {};
        ObjectName name{.name = parts.takeLast()};
        // An empty schema part keeps the default of ObjectName. From the parts shop, nothing and
        // orders come the database shop, that default schema and the object orders.
        if (!parts.isEmpty() && !parts.last().isEmpty())
            name.schema = parts.last();
        // The object's part is already taken off, so two parts left mean that a database was
        // given. A single one left is the schema.
        name.database = parts.size() == 2 && !parts.first().isEmpty() ? parts.first() : settings.database;
        return store.hasDatabase(name.database) ? std::optional(name) : std::nullopt;
    }

    // The current one when the argument is left out.
    std::optional<QString> databaseNumbered(const FunctionCall &call, int argument) const {
        return argument < call.argumentCount() ? catalog.databaseName(int(call.integer(argument)))
                                               : settings.database;
    }

    // Goes from the number to the object and by its names to the table, in the current database
    // only. Callers must check for null. The shared pointer keeps the table alive while they read
    // its columns.
    std::shared_ptr<const Table> tableNumbered(qint64 id) const {
        const auto object = catalog.object(settings.database, int(id));
        return object ? catalog.table({settings.database, object->schema, object->name}) : nullptr;
    }

    Store &store;
    Catalog &catalog;
    // Held by reference so that each call sees the database that is current then, not the one at
    // registration.
    const Settings &settings;
};

void typeName(FunctionCall &call) {
    // If several types had the same userCode, the first in allTypes() would answer. The name is
    // read up to its closing zero, as no length is passed.
    if (const auto type = std::ranges::find(allTypes(), call.integer(0), &TypeFacts::userCode);
        type != allTypes().end())
        call.giveText(QString::fromUtf16(type->name));
}

} // namespace

void addCatalogFunctions(Store &store, Catalog &catalog, const Settings &settings) {
    constexpr std::pair<const char *, void (CatalogFunctions::*)(FunctionCall &) const> bodies[] = {
        {"col_length", &CatalogFunctions::columnLength},
        {"col_name", &CatalogFunctions::columnName},
        {"columnproperty", &CatalogFunctions::columnProperty},
        {"databasepropertyex", &CatalogFunctions::databaseProperty},
        {"db_id", &CatalogFunctions::databaseId},
        {"db_name", &CatalogFunctions::databaseName},
        {"ident_current", &CatalogFunctions::currentIdentity},
        {"object_id", &CatalogFunctions::objectId},
        {"object_name", &CatalogFunctions::objectName},
        {"objectproperty", &CatalogFunctions::objectProperty},
    };
    // Each function gets its own copy of CatalogFunctions, so the temporary may go. The copies
    // share the same store, catalog and settings.
    for (const auto &[name, body] : bodies)
        addStrictFunction(store, name, std::bind_front(body, CatalogFunctions(store, catalog, settings)),
                          false);
    // Needs only the list of types, so it is a plain function outside the class.
    addStrictFunction(store, "type_name", typeName);
}

} // namespace sqlserver
