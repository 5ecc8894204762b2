// What the lists of the modules promise, tried as a host would: every component opens by its names, takes a
// row and shows it again. The rules of the modules are switched off meanwhile: they would refuse made-up
// values.

#include "foundation/sql_helpers.h"
#include "interface/r_api_cursor.h"
#include "interface/r_api_editing.h"
#include "interface/r_api_fields.h"
#include "interface/r_api_tables.h"
#include "interface/table_handles.h"
#include "modules/session.h"
#include "personnel/personnel_module.h"
#include "tables/description/component_data.h"
#include "tables/select/rado_sql.h"
#include "tables/table_module.h"

#include <QRegularExpression>

#include <map>

using namespace Qt::StringLiterals;
using namespace RApi;

namespace {

// Only ever writes rows of history: its filter lets none be read.
constexpr QStringView showsNoRows = u"FieldHistT";

using Row = std::map<QString, Variant>; // by the name of the column, in capitals

Variant sampleValue(const tables::Field &column, int number) {
    using tables::Type;
    switch (column.type) {
    case Type::string:
    case Type::wideString:
        return u"ż%1"_s.arg(number).right(tables::sizeOf(column));
    case Type::memo:
    case Type::wideMemo:
        return u"Zażółć\r\n%1"_s.arg(number);
    case Type::smallint:
    case Type::integer:
        return number;
    case Type::boolean:
        return true;
    case Type::real:
        return number + 0.125;
    case Type::currency:
        return Money::fromDouble(number + 0.25);
    case Type::date:
        return Variant::dateTime(50000 + number);
    case Type::time:
    case Type::dateTime:
        return Variant::dateTime(50000.75 + number);
    case Type::bytes:
        return QByteArray(column.size, 'b');
    case Type::picture:
        return "\x89\0p"_ba;
    case Type::identity:
        break;
    }
    return {};
}

// Gives the row the values that the component's filter asks for, and the filter's parameters those of the
// row.
void meetFilter(int handle, const QString &filter, Row &row) {
    static const QRegularExpression comparison(
        uR"(\[(\w+)\]\s*(<>|[<>]?=|LIKE)\s*(?::(\w+)|'%(\w+)%'|(-?\d+)))"_s);
    for (const QRegularExpressionMatch &match : comparison.globalMatch(filter)) {
        Variant &value = row[match.captured(1).toUpper()];
        const int number = match.captured(5).toInt() + (match.captured(2) == u"<>");
        if (match.hasCaptured(3)) // a day as a plain number, as the rules give it
            SetTableParam(handle, match.captured(3), value.holds<DateTimeValue>() ? value.toDouble() : value);
        else if (match.hasCaptured(4))
            value = match.captured(4);
        else if (match.captured(2) != u">=") // the samples are great enough
            value = value.holds<bool>() ? Variant(number != 0) : Variant(number);
    }
}

bool setField(int handle, const QString &name, const Variant &value) {
    if (value.holds<QByteArray>() && isBlobType(GetTable(handle)->FieldByName(name).DataType()))
        return SetTableFieldAsBlob(handle, name, value.as<QByteArray>().data(), int(value.toBytes().size()));
    if (value.holds<QByteArray>())
        return SetTableFieldAsBytes(handle, name, value.as<QByteArray>().data());
    if (value.holds<DateTimeValue>())
        return SetTableFieldAsDate(handle, name, value.toDateTime());
    return SetTableFieldAsString(handle, name, value.toString());
}

bool takesValues(const TField *field) {
    return field && field->FieldKind == TFieldKind::Data && field->Origin.isEmpty() && !field->ReadOnly;
}

// For a component that is read-only, or lacks a column that its filter asks for: it shows what others wrote.
void insertOnServer(const RADOTable &table, const Row &row) {
    QStringList columns, places;
    SqlParameters values;
    for (const auto &[name, value] : row) {
        columns += bracketed(name);
        places += u":P%1"_s.arg(values.size());
        values.emplace_back(places.last().sliced(1), value);
    }
    ExecQuery(
        u"INSERT INTO %1 (%2) VALUES (%3)"_s.arg(table.TableName, columns.join(u','), places.join(u',')),
        values, table._Bin, 60);
}

class EveryComponent : public Session {
protected:
    static void expectNoError() { EXPECT_EQ(std::exchange(MainVar::mainLastError, {}), QString()); }

    // Names may repeat among the modules, and then a host gets the first table that has it.
    static void openByNames(const RADOTable &table) {
        const RADOTable *byName = GetTable(OpenIntTable(table.Name, false));
        expectNoError();
        EXPECT_TRUE(byName && byName->TableName == table.TableName);
        if (table._OutTableName.isEmpty())
            return;
        for (const int handle :
             {OpenTable(table._OutTableName.toLower(), false), OpenTableEx(table._OutTableName, false, {})})
            EXPECT_TRUE(GetTable(handle) && GetTable(handle)->TableName == table.TableName);
        expectNoError();
    }

    // The table ends on the row that it got, and so do its masters.
    void standOnOwnRow(RADOTable &table) {
        if (RADOTable *master = table.MasterTable())
            standOnOwnRow(*master);
        SCOPED_TRACE(table.Name.toStdString());
        table.Reopen(true);
        giveHandle(table, 1);
        TableDisableEvents(int(table.Tag), true);
        if (!written.contains(&table))
            write(table);
        TableRequery(int(table.Tag));
        const auto &[key, value] = keyOf(table);
        EXPECT_TRUE(TableLocate(int(table.Tag), key, value, false));
        expectNoError();
    }

    void write(RADOTable &table) {
        const int handle = int(table.Tag);
        Row &row = written[&table];
        ++rowNumber;
        for (const tables::Field &column : tables::columnsOf(*tables::findTable(table.TableName)))
            if (column.type != tables::Type::identity)
                row[column.name.toString().toUpper()] = sampleValue(column, rowNumber);
        meetFilter(handle, table.PFilter, row);
        if (const RADOTable *master = table.MasterTable())
            row[table.DetailFields.toUpper()] = master->FieldByName(table.MasterFields).Value();
        const auto isField = [&](const QString &name) { return table.FindField(name); };
        if (table.LockType == TLockType::ReadOnly ||
            !std::ranges::all_of(rado::bracketedNames(table.PFilter), isField))
            return insertOnServer(table, row);

        for (TField *field : table.Fields())
            field->OnValidate = field->OnChange = nullptr;
        std::erase_if(row, [&](const auto &entry) { return !takesValues(table.FindField(entry.first)); });
        row.erase(u"X_J"_s); // the table numbers it
        ASSERT_TRUE(TableInsert(handle)) << MainVar::mainLastError.toStdString();
        for (const auto &[name, value] : row)
            EXPECT_TRUE(setField(handle, name, value)) << MainVar::mainLastError.toStdString();
        EXPECT_TRUE(TablePost(handle)) << MainVar::mainLastError.toStdString();
        TableCancel(handle);
        if (table.LockType == TLockType::BatchOptimistic)
            table.UpdateBatch();
    }

    std::pair<QString, Variant> keyOf(const RADOTable &table) {
        Row &row = written[&table];
        if (!table.FindField(u"X_I"))
            return *std::ranges::find_if(row,
                                         [&](const auto &entry) { return table.FindField(entry.first); });
        if (!row.contains(u"X_I"_s))
            row[u"X_I"_s] = ParseSQL(u"SELECT MAX([X_I]) FROM "_s + table.TableName, table._Bin, 60)
                                ->Fields()[0]
                                ->Value();
        return {u"X_I"_s, row[u"X_I"_s]};
    }

    void expectWrittenValues(const RADOTable &table) {
        for (const auto &[name, value] : written[&table])
            if (const TField *field = table.FindField(name); takesValues(field)) {
                EXPECT_TRUE(field->Value() == value)
                    << name.toStdString() << ": " << field->AsString().toStdString();
            }
    }

    std::map<const RADOTable *, Row> written;
    int rowNumber = 2000; // above all keys that exist
};

} // namespace

TEST_F(EveryComponent, OpensByItsNamesAndShowsARowThatItWrote) {
    PDM->UmPracaS->OnDataChange = nullptr; // gives a contract its end, with events off too
    std::vector<RADOTable *> stored = tablesOfAllModules();
    // The others get their table or statement from the code that uses them.
    std::erase_if(stored, [](const RADOTable *table) { return table->TableName.isEmpty(); });
    for (const RADOTable *table : stored) {
        SCOPED_TRACE(table->Name.toStdString());
        openByNames(*table);
    }
    for (RADOTable *table : stored) {
        if (table->Name == showsNoRows)
            continue;
        SCOPED_TRACE(table->Name.toStdString());
        try {
            standOnOwnRow(*table);
            expectWrittenValues(*table);
        } catch (const Exception &error) {
            ADD_FAILURE() << error.what();
        }
    }
}

// What a refused step had begun would be stored by the next move.
TEST_F(Session, AStepThatAnyComponentRefusesSaysWhyAndBeginsNothing) {
    for (const RADOTable *table : tablesOfAllModules()) {
        if (table->TableName.isEmpty())
            continue;
        SCOPED_TRACE(table->Name.toStdString());
        const int handle = OpenIntTable(table->Name, false);
        const bool isEmpty = TableRecordCount(handle) == 0;
        for (const auto step : {TableEdit, TableInsert, TablePost}) {
            if (step(handle)) {
                EXPECT_FALSE(isEmpty && step == TableEdit);
                TableCancel(handle);
            } else {
                EXPECT_NE(MainVar::mainLastError, QString());
            }
            EXPECT_EQ(table->State(), TDataSetState::Browse);
        }
    }
}
