#include "personnel/employees/amounts_from_elsewhere.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "main/field_history/earlier_values.h"
#include "payroll/system_fields/kept_for_each.h"
#include "platform/system/format_number.h"
#include "tables/rado_table.h"
#include "tables/select/rado_statements.h"

#include <algorithm>
#include <map>
#include <memory>

using namespace Qt::StringLiterals;

namespace {

int yearOf(TDateTime day) { return decodeDate(day).year; }
TDateTime newYear(int year) { return encodeDate(year, 1, 1); }

// --- The history of a column

constexpr QStringView ofColumn =
    u" WHERE [X_TableName]=:TableName AND [X_IRec]=:Record AND [X_FieldName]=:Column";

struct Column {
    QString table, name;
    int record = 0;

    SqlParameters parameters() const {
        return {{u"TableName"_s, table}, {u"Record"_s, record}, {u"Column"_s, name}};
    }
};

Column columnIn(const RADOTable &table, const QString &name) {
    return {table.TableName, name, table.FieldByName(table.PrimaryKeyField).AsInteger()};
}

struct DatedAmount {
    TDateTime from = 0, to = 0; // 0: open
    Money amount;
};

std::vector<DatedAmount> historyOf(const TField &column) {
    std::vector<DatedAmount> history;
    forEachEarlierValue(column, [&](TDateTime from, TDateTime to, const QString &text) {
        history.push_back({from, to, Money::fromDouble(readFloat(text).value_or(0))});
    });
    return history;
}

// --- For which year

TDateTime dayIn(const QString &sql, int employee) {
    const auto day = rado::firstValue(sql, {{u"Employee"_s, employee}}, false);
    return day ? dateOf(day->toDateTime()) : 0;
}

// It is for this year, or for that in which the employee begins. Before he has been paid in it the entry also
// reaches back to his last pay: somebody may be making lists of the past, and the first one decides.
DatedAmount enteredToday(int employee, Money amount) {
    const TDateTime hired = dayIn(u"SELECT MIN([Od]) FROM HISTORIA WITH (NOLOCK) "
                                  u"WHERE [X_IPracownik]=:Employee AND [AktZatrudnienie]=1"_s,
                                  employee),
                    lastPaid =
                        dayIn(u"SELECT MAX(L.[Data_wyplaty]) FROM NPOZLIST P WITH (NOLOCK) "
                              u"JOIN LISTA L ON L.[X_I]=P.[X_ILista] WHERE P.[X_IPracownik]=:Employee"_s,
                              employee);
    const TDateTime beforeAnyList = newYear(1990); // mandates date no employment
    const int year = std::max(yearOf(MainVar::mainCurDate), yearOf(hired));
    const TDateTime since = lastPaid != 0 ? lastPaid + 1 : hired != 0 ? hired : beforeAnyList;
    return {std::min(since, newYear(year)), newYear(year + 1) - 1, amount};
}

bool isPaidBetween(int employee, TDateTime from, TDateTime to) {
    return rado::firstValue(u"SELECT TOP 1 P.[X_I] FROM NPOZLIST P WITH (NOLOCK) "
                            u"JOIN LISTA L ON L.[X_I]=P.[X_ILista] WHERE P.[X_IPracownik]=:Employee "
                            u"AND L.[Data_wyplaty] BETWEEN :From AND :To"_s,
                            {{u"Employee"_s, employee},
                             {u"From"_s, Variant::dateTime(from)},
                             {u"To"_s, Variant::dateTime(to)}},
                            false)
        .has_value();
}

// The first year in which the employee has been paid since it was entered.
bool counts(const DatedAmount &entry, int employee, TDateTime paid) {
    const TDateTime year = newYear(yearOf(paid));
    return CommonPeriods(entry.from, entry.to, paid, paid) &&
           (entry.from == 0 || entry.from >= year || !isPaidBetween(employee, entry.from, year - 1));
}

// --- Writing

// A later entry for the same time takes the place of an earlier one.
void writeEntry(const Column &column, const DatedAmount &entry) {
    const std::pair from(u"From"_s, Variant::dateTime(entry.from));
    const auto run = [&](const QString &statement, const SqlParameters &further) {
        SqlParameters parameters = column.parameters();
        parameters.insert(parameters.end(), further.begin(), further.end());
        ExecQuery(statement, parameters, false, rado::statementTimeout);
    };
    run(u"DELETE FROM FIELDHIST%1 AND [Od]>=:From"_s.arg(ofColumn), {from});
    run(u"UPDATE FIELDHIST SET [Do]=:Before%1 AND ([Do] IS NULL OR [Do]=:Open OR [Do]>=:From)"_s.arg(
            ofColumn),
        {from, {u"Before"_s, Variant::dateTime(entry.from - 1)}, {u"Open"_s, Variant::dateTime(0)}});
    run(u"INSERT INTO FIELDHIST ([X_TableName], [X_Group], [X_IRec], [X_FieldName], [Od], [Do], [Value]) "
        u"VALUES (:TableName, 0, :Record, :Column, :From, :To, :Amount)"_s,
        {from, {u"To"_s, Variant::dateTime(entry.to)}, {u"Amount"_s, currToStr(entry.amount)}});
}

int employeeOf(const RADOTable &table) {
    const TField *employee = table.FindField(u"X_IPracownik"_s);
    return employee ? employee->AsInteger() : table.FieldByName(table.PrimaryKeyField).AsInteger();
}

// Earlier versions noted no year. What they left can't have been entered after the row was changed last; 0
// when nobody knows.
TDateTime endOfUndated(const RADOTable &table) {
    for (const QString &moment : {u"X_F6DataCzas"_s, u"X_F7DataCzas"_s})
        if (const TField *changed = table.FindField(moment); changed && !changed->IsNull())
            return newYear(yearOf(changed->AsDateTime()) + 1) - 1;
    return 0;
}

bool isUndated(const Column &column) { return DM->HistIsEmpty(column.table, column.name, column.record); }

class YearsOfTable {
public:
    YearsOfTable(const RADOTable &table, std::initializer_list<QStringView> columns)
        : table(table), columns(columns) {}

    void beginEdit() { undatedUntil = endOfUndated(table); }

    void note(const TField &amount) {
        if (std::exchange(edit, table.ChangesBegun) != table.ChangesBegun)
            entered.clear();
        entered[amount.FieldName] = amount.AsCurrency();
    }

    void store() {
        const auto amounts = edit == table.ChangesBegun ? std::exchange(entered, {}) : decltype(entered)();
        for (const QStringView name : columns) {
            const Column column = columnIn(table, name.toString());
            const Money present = table.FieldByName(name).AsCurrency();
            if (const auto amount = amounts.find(column.name); amount != amounts.end())
                writeEntry(column, enteredToday(employeeOf(table), amount->second));
            else if (undatedUntil != 0 && present != Money() && isUndated(column))
                writeEntry(column, {0, undatedUntil, present}); // this post would make it look new
        }
    }

private:
    const RADOTable &table;
    std::vector<QStringView> columns;
    int edit = 0; // in which they were entered
    std::map<QString, Money> entered;
    TDateTime undatedUntil = 0;
};

// --- Reading

Money readAmount(const TField &field, int employee, TDateTime paid) {
    const auto &table = static_cast<const RADOTable &>(*field.DataSet());
    const Money present = field.AsCurrency();
    std::vector<DatedAmount> history = historyOf(field);
    if (history.empty())
        return present != Money() && CommonPeriods(0, endOfUndated(table), paid, paid) ? present : Money();

    // A host that keeps the earlier values only has left the present one to the row.
    if (const DatedAmount last = history.back(); last.to != 0 && last.amount != present)
        history.push_back({last.to + 1, 0, present});
    const auto entry = std::ranges::find_if(history.rbegin(), history.rend(), [&](const DatedAmount &each) {
        return counts(each, employee, paid);
    });
    return entry == history.rend() ? Money() : entry->amount;
}

} // namespace

void noteYearsOf(RADOTable &table, std::initializer_list<QStringView> columns) {
    const auto years = std::make_shared<YearsOfTable>(table, columns);
    for (const QStringView column : columns)
        table.FieldByName(column).OnChange = [years](TField &amount) { years->note(amount); };
    table.BeforeEdit = [years, others = table.BeforeEdit](TDataSet &row) {
        years->beginEdit();
        if (others)
            others(row);
    };
    table.AfterPost = [years, others = table.AfterPost](TDataSet &row) {
        years->store();
        if (others)
            others(row);
    };
}

Money amountFromElsewhere(const TField &column, int employee, TDateTime paid) {
    static KeptForEach<std::pair<const TField *, TDateTime>, Money> kept;
    return kept.get({&column, paid}, [&] { return readAmount(column, employee, paid); });
}
