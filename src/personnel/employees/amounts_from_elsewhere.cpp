#include "personnel/employees/amounts_from_elsewhere.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "main/field_history/earlier_values.h"
#include "payroll/system_fields/kept_for_each.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"

#include <algorithm>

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
    const auto day = findValue(sql, {{u"Employee"_s, employee}});
    return day ? dateOf(day->toDateTime()) : 0;
}

constexpr int daysUntilPayIsLate = 92; // some are paid once a quarter

// It is for this year, or for that in which the employee begins. But where his pay has long been late, or was
// never counted here, somebody may be making lists of the past: then the entry also reaches back to the last
// one, and the first that is paid by it decides. That may be the last one again, when the entry puts right
// what it was paid by.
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
    const TDateTime since = lastPaid + daysUntilPayIsLate >= MainVar::mainCurDate ? newYear(year)
                            : lastPaid != 0                                       ? lastPaid
                            : hired != 0                                          ? hired
                                                                                  : beforeAnyList;
    return {std::min(since, newYear(year)), newYear(year + 1) - 1, amount};
}

bool isPaidBetween(int employee, TDateTime from, TDateTime to) {
    return findValue(u"SELECT TOP 1 P.[X_I] FROM NPOZLIST P WITH (NOLOCK) "
                     u"JOIN LISTA L ON L.[X_I]=P.[X_ILista] WHERE P.[X_IPracownik]=:Employee "
                     u"AND L.[Data_wyplaty] BETWEEN :From AND :To"_s,
                     {{u"Employee"_s, employee},
                      {u"From"_s, Variant::dateTime(from)},
                      {u"To"_s, Variant::dateTime(to)}})
        .has_value();
}

bool isPaidIn(int employee, int year) {
    return isPaidBetween(employee, newYear(year), newYear(year + 1) - 1);
}

// An entry that reaches over several years is for one of them. Which one, its row says in X_Master, as it has
// no master, once a position has been paid by it: lists that are added or computed later change nothing. When
// the last position of that year is deleted, the question is open again.
int decidedYear(const Column &column, const DatedAmount &entry, int employee) {
    SqlParameters parameters = column.parameters();
    parameters.emplace_back(u"From"_s, Variant::dateTime(entry.from));
    const int year =
        selectValue(
            u"SELECT TOP 1 [X_Master] FROM FIELDHIST%1 AND [Od]=:From AND [X_Master]>0"_s.arg(ofColumn),
            parameters)
            .toInt();
    return year != 0 && isPaidIn(employee, year) ? year : 0;
}

struct OpenEntry {
    Column column;
    TDateTime from = 0, paid = 0;
};
std::vector<OpenEntry> usedByPosition; // that is being computed

void noteUse(const Column &column, const DatedAmount &entry, TDateTime paid) {
    static int computation = 0;
    if (std::exchange(computation, payComputationsBegun) != payComputationsBegun)
        usedByPosition.clear();
    if (isComputingPayList())
        usedByPosition.push_back({column, entry.from, paid});
}

bool isOfOneYear(const DatedAmount &entry) { return entry.to != 0 && yearOf(entry.from) == yearOf(entry.to); }

// Until a position has decided it, an entry is for the first year in which the employee has been paid since.
// It holds for that whole year: an earlier list of it that is computed again must not keep a typing error.
bool counts(const Column &column, const DatedAmount &entry, int employee, TDateTime paid) {
    const int year = yearOf(paid);
    const bool isDated = entry.from == 0 || entry.to == 0 || isOfOneYear(entry);
    if (!CommonPeriods(isDated ? entry.from : newYear(yearOf(entry.from)), entry.to, paid, paid))
        return false;
    if (entry.from == 0 || isOfOneYear(entry))
        return true;
    if (const int decided = decidedYear(column, entry, employee))
        return decided == year;
    if (entry.from < newYear(year) && isPaidBetween(employee, entry.from + 1, newYear(year) - 1))
        return false;
    noteUse(column, entry, paid);
    return true;
}

// --- Writing

// A later entry for the same time takes the place of an earlier one. One that is for an open year leaves the
// earlier its last day: that list stays the earlier one's until this one is decided.
void writeEntry(const Column &column, const DatedAmount &entry) {
    const TDateTime endOfEarlier = entry.from == 0 || isOfOneYear(entry) ? entry.from - 1 : entry.from;
    const std::pair from(u"From"_s, Variant::dateTime(entry.from));
    const auto run = [&](const QString &statement, const SqlParameters &further) {
        SqlParameters parameters = column.parameters();
        parameters.insert(parameters.end(), further.begin(), further.end());
        changeUncounted(companyDatabase, statement, parameters);
    };
    run(u"DELETE FROM FIELDHIST%1 AND [Od]>=:From"_s.arg(ofColumn), {from});
    run(u"UPDATE FIELDHIST SET [Do]=:Before%1 AND ([Do] IS NULL OR [Do]=:Open OR [Do]>=:From)"_s.arg(
            ofColumn),
        {from, {u"Before"_s, Variant::dateTime(endOfEarlier)}, {u"Open"_s, Variant::dateTime(0)}});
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

struct UndatedAmounts {
    TDateTime until = 0; // of the row as it was before the edit
};

void storeYear(const RADOTable &table, const TField &amount) {
    const Column column = columnIn(table, amount.FieldName);
    const Money present = amount.AsCurrency();
    if (wasSet(amount)) {
        const int employee = employeeOf(table);
        DatedAmount entry = enteredToday(employee, present);
        while (decidedYear(column, entry, employee) != 0) // this one may turn out to be for another
            entry.from += 1;
        writeEntry(column, entry);
    } else if (const TDateTime until = noteOfEdit<UndatedAmounts>(table).until;
               until != 0 && present != Money() && isUndated(column)) {
        writeEntry(column, {0, until, present}); // this post would make it look new
    }
}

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
    const Column column = columnIn(table, field.FieldName);
    const auto entry = std::ranges::find_if(history.rbegin(), history.rend(), [&](const DatedAmount &each) {
        return counts(column, each, employee, paid);
    });
    return entry == history.rend() ? Money() : entry->amount;
}

} // namespace

void noteYearsOf(RADOTable &table, std::initializer_list<QStringView> columns) {
    runFirst(table.BeforeEdit,
             [&table](TDataSet &) { noteOfEdit<UndatedAmounts>(table).until = endOfUndated(table); });
    std::vector<TField *> amounts;
    for (const QStringView column : columns)
        amounts.emplace_back(&table.FieldByName(column))->OnChange = noteChange;
    runFirst(table.AfterPost, [&table, amounts](TDataSet &) {
        for (const TField *amount : amounts)
            storeYear(table, *amount);
    });
}

Money amountFromElsewhere(const TField &column, int employee, TDateTime paid) {
    static KeptForEach<std::pair<const TField *, TDateTime>, Money> kept;
    return kept.get({&column, paid}, [&] { return readAmount(column, employee, paid); });
}

void keepYearsOfAmounts(TDateTime paid) {
    for (const auto &[column, from, used] : std::exchange(usedByPosition, {})) {
        if (yearOf(used) != yearOf(paid)) // asked about another position
            continue;
        SqlParameters parameters = column.parameters();
        parameters.insert(parameters.end(),
                          {{u"From"_s, Variant::dateTime(from)}, {u"Year"_s, yearOf(paid)}});
        changeUncounted(companyDatabase,
                        u"UPDATE FIELDHIST SET [X_Master]=:Year%1 AND [Od]=:From"_s.arg(ofColumn),
                        parameters);
    }
}
