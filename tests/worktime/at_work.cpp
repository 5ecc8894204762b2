/*
 * Prepares employees, contracts, absences, calendars and cards for the worktime tests. The put
 * methods gather named values and pass them to putRow, which writes by SQL past the rules of the
 * registers. Most rows hang on the current employment, so takeOn has to come first, as it does in
 * SetUp. Where a row of an open table is changed by SQL, that table is queried again, or it would
 * go on showing the old values.
 */
#include "worktime/at_work.h"

#include "tables/description/table_data.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

using NamedValues = std::vector<std::pair<QStringView, Variant>>;

// The table has to be known to the table descriptions, as the result of findTable is used
// unchecked.
bool holdsMoments(QStringView table, QStringView column) {
    return std::ranges::any_of(tables::columnsOf(*tables::findTable(table)), [&](const tables::Field &field) {
        return tables::sameName(field.name, column) &&
               (field.type == tables::Type::date || field.type == tables::Type::time ||
                field.type == tables::Type::dateTime);
    });
}

// A later value takes the place of an earlier one; a date of 0 is none.
SqlParameters asColumns(QStringView table, const NamedValues &values) {
    SqlParameters columns;
    for (const auto &[name, value] : values) {
        // This lets a test override a default: {u"Etat_licznik", 2} among the further columns
        // replaces the value that putContract worked out.
        std::erase_if(columns, [&](const auto &column) { return tables::sameName(column.first, name); });
        // Only a double in a date or time column is turned into a moment. An end date of 0 thus
        // becomes NULL, an open end, while a number of 0 in another column stays 0.
        const bool isMoment = value.holds<double>() && holdsMoments(table, name);
        columns.emplace_back(name.toString(), !isMoment               ? value
                                              : value.toDouble() == 0 ? Variant()
                                                                      : Variant::dateTime(value.toDouble()));
    }
    return columns;
}

// The further values go behind the defaults and so win over them. The result is the highest key
// after the insert, so a caller who passes an X_I of its own must choose one above all others.
int putRow(QStringView table, NamedValues values, Values more) {
    values.insert(values.end(), more);
    const QString highest = u"SELECT MAX([X_I]) FROM "_s + table.toString();
    // Far from the keys that the components count out.
    if (tables::columnsOf(*tables::findTable(table)).front().type != tables::Type::identity)
        values.insert(values.begin(), {u"X_I", std::max(selectValue(highest).toInt(), 5000) + 1});
    RADOTable anonymous;
    anonymous.TableName = table.toString();
    insertRow(anonymous, asColumns(table, values));
    anonymous.SetRef(false);
    return selectValue(highest).toInt();
}

} // namespace

// Each test switches on what it is about, as in the firms of older installations.
void AtWork::SetUp() {
    Staff::SetUp();
    setOptions({u"NadgOdprac"}, false);
    ExecQuery(u"UPDATE KALENDAR SET [ETAT]=0"_s, false, 60);
    DM->WriteProgramIniBool(u"Zaawansowane"_s, u"FirstUrlGodz"_s, false);
    takeOn(u"Nowak", day(2020, 1, 1));
    // Reading the last error also clears it, so a test doesn't find one left over from this
    // preparation.
    reported();
}

// The order matters: hire makes the employee the current one, the employment gets its dates next,
// and the contract takes its keys from both.
int AtWork::takeOn(QStringView surname, TDateTime from, TDateTime to, double fraction) {
    const int employee = hire(surname);
    updateRow(*PDM->PracownikT, employee, {{u"Umowa_o_prace"_s, true}});
    PDM->PracownikT->Requery();
    setEmployment({{u"Od", from}, {u"Do", to}, {u"X_IKalendarz", 1}});
    putContract(from, to, fraction);
    return employment();
}

int AtWork::put(QStringView table, Values values) { return putRow(table, {}, values); }

void AtWork::sql(const QString &statement) { changeRows(statement); }

void AtWork::setEmployment(Values values) {
    // The values are given the column types of HISTORIA, so plain numbers become dates here too.
    updateRow(*PDM->ZatrT, employment(), asColumns(u"HISTORIA", values));
    PDM->ZatrT->Requery();
}

void AtWork::setOptions(std::initializer_list<QStringView> names, bool on) {
    // The name becomes a column of FIRM, and the bool is written as 1 or 0.
    for (const QStringView name : names)
        ExecQuery(u"UPDATE FIRM SET [%1]=%2"_s.arg(name).arg(on), true, 60);
    DM->FirmT->Requery();
}

// The fraction is stored in quarters: 0.5 becomes 2/4 and 0.75 becomes 3/4. Others, such as a
// third, don't come out whole and need their own numerator and denominator among the further
// columns.
int AtWork::putContract(TDateTime from, TDateTime to, double fraction, Values more) {
    return putRow(u"UMPRACA",
                  {{u"X_IAktZatrudnienie", employment()},
                   {u"X_IPracownik", PDM->PracownikT[u"X_I"].Value()},
                   {u"X_Sym", false},
                   {u"Status", 0},
                   {u"Data_zawarcia_umowy", from},
                   {u"Data_rozpoczecia_pracy", from},
                   {u"Data_zakonczenia_pracy", to},
                   {u"OkresOd", from},
                   {u"OkresDo", to},
                   {u"Etat_licznik", fraction * 4},
                   {u"Etat_mianownik", 4}},
                  more);
}

int AtWork::putLeave(LeaveKind kind, TDateTime from, TDateTime to, Values more) {
    return putRow(
        u"KART_URL",
        {{u"X_I_HISTORII", employment()}, {u"R_DNIA", int(kind)}, {u"OD", from}, {u"DO", to}, {u"X_L", true}},
        more);
}

// Begins and ends on the same day, with its length in minutes.
int AtWork::putHourlyLeave(LeaveKind kind, TDateTime date, int minutes) {
    return putLeave(kind, date, date, {{u"EKWIWALENT", true}, {u"IL_GODZ", minutes}});
}

int AtWork::putAbsence(int kind, TDateTime from, TDateTime to, Values more) {
    return putRow(
        u"OkresHis",
        {{u"X_IHistoria", employment()}, {u"Rodzaj_nieobecnosci", kind}, {u"Od", from}, {u"Do", to}}, more);
}

int AtWork::putSickness(int kind, TDateTime from, TDateTime to, Values more) {
    return putRow(
        u"KART_ZAS",
        {{u"X_I_HISTORII", employment()}, {u"R_NIEOB", kind}, {u"OKRES_OD", from}, {u"OKRES_DO", to}}, more);
}

int AtWork::putCalendar(QStringView name, double hours, Values more) {
    return putRow(u"KALENDAR", {{u"NAZWA", name.toString()}, {u"DZIEN", hours}, {u"LDZIEN", hours}}, more);
}

void AtWork::addCardRow(Values values) {
    add(*dtmTabele->tblParKartyPracy, values);
    // The parameters are read again so that the card knows the new row.
    dtmTabele->WczytajParametry();
}

int AtWork::workMonth(int year, int month) {
    dtmTabele->fillCard({year, month}, {});
    return dtmTabele->cardOfMonth({year, month});
}

// The month is set before it is read. The result tells whether there is a card, and editCard
// relies on that to choose between changing and inserting.
bool AtWork::read(int year, int month) {
    setCardMonth({year, month});
    return dtmTabele->CzytajMiesiac(year, month);
}

void AtWork::editCard(int year, int month) {
    if (read(year, month))
        return dtmTabele->tblKartaPracy->Edit();
    dtmTabele->tblKartaPracy->Insert();
    // A new card has no days of its own yet, so they come from the calendar of the employment.
    dtmTabele->loadCalendar(worktime::employmentCalendar(), {year, month}, true);
}

std::vector<int> AtWork::codes(int firstDay, int lastDay) { return minutes(dayCodeRow, firstDay, lastDay); }

// Both days are included, and a last day before the first gives an empty list. The buffer must
// have been filled before, by read or editCard.
std::vector<int> AtWork::minutes(int row, int firstDay, int lastDay) {
    std::vector<int> values;
    for (int number = firstDay; number <= lastDay; ++number)
        values.push_back(arrKartaPracy[number][row]);
    return values;
}
