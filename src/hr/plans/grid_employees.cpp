#include "hr/plans/grid_employees.h"

#include "hr/plans/schedule_records.h"
#include "tables/rows_by_sql.h"

#include <map>
#include <set>

using namespace Qt::StringLiterals;

namespace {

// What a host sees of the plan's employees. Nothing moves there.
struct ShownEmployees {
    std::map<int, qsizetype> placeOfRow;
    std::set<int> employees;

    explicit ShownEmployees(RADOTable &planned) {
        planned.Reopen();
        const auto rows = planned.Recordset()->clone();
        if (const QString order = planned.Sort(); !order.isEmpty())
            rows->setSort(order);
        const auto columnOf = [&](QStringView name) { return planned.FieldByName(name).FieldNo() - 1; };
        const int key = columnOf(u"X_I"), employee = columnOf(u"X_I_Pracownik");
        for (qsizetype row = 0; row < rows->rowCount(); ++row) {
            rows->moveTo(row);
            if (!planned.Shows(rows->bookmark()))
                continue;
            placeOfRow[rows->value(key).toInt()] = row;
            employees.insert(rows->value(employee).toInt());
        }
    }
};

QString unitConditions(const GridUnits &units, SqlParameters &values) {
    const std::pair<QString, int> columns[] = {{u"X_IOddzial"_s, units.X_IOddzial},
                                               {u"X_IDzial"_s, units.X_IDzial},
                                               {u"X_IZespol"_s, units.X_IZespol},
                                               {u"X_IJednostka"_s, units.X_IJednostka}};
    QString conditions;
    for (const auto &[column, unit] : columns) {
        if (unit <= 0)
            continue;
        conditions += u" AND B.[%1]=:%1"_s.arg(column);
        values.emplace_back(column, unit);
    }
    return conditions;
}

std::unique_ptr<TADOQuery> selectEmployees(const RADOTable &planned, int plan, const GridUnits &units) {
    SqlParameters values = {{u"Plan"_s, plan}};
    return selectRows(
        u"SELECT B.[X_I], B.[X_I_Pracownik], B.[X_I_Zatr], A.[X_IKalendarz], A.[Identyfikator], "
        u"C.[Nazwa] AS Stanowisko, D.[Nazwa] AS Oddzial, E.[Nazwa] AS Dzial, F.[Nazwa] AS Zespol, "
        u"G.[Nazwa] AS Kalendarz, G.[OKRES_ROZL] "
        u"FROM %1 B WITH (NOLOCK) LEFT JOIN PRACOWNK A WITH (NOLOCK) ON B.[X_I_Pracownik]=A.[X_I] "
        u"LEFT JOIN HISTORIA H WITH (NOLOCK) ON B.[X_I_Zatr]=H.[X_I] "
        u"LEFT JOIN STANOW C ON H.[X_IStanowisko]=C.[X_I] "
        u"LEFT JOIN DZIAL D ON B.[X_IOddzial]=D.[X_I] AND D.[Strukt]=1 "
        u"LEFT JOIN DZIAL E ON B.[X_IDzial]=E.[X_I] AND (E.[Strukt]=0 OR E.[Strukt] IS NULL) "
        u"LEFT JOIN DZIAL F ON B.[X_IZespol]=F.[X_I] AND F.[Strukt]=-1 "
        u"LEFT JOIN KALENDAR G ON H.[X_IKalendarz]=G.[X_I] "
        u"WHERE B.[X_I_GrafikP]=:Plan%2 ORDER BY B.[X_J], B.[X_I]"_s.arg(planned.TableName,
                                                                         unitConditions(units, values)),
        values);
}

void showEmployee(TPracownik &employee, const TDataSet &row) {
    employee.ID = row[u"X_I_Pracownik"].AsInteger();
    employee.IZatr = row[u"X_I_Zatr"].AsInteger();
    employee.IKalendarz = row[u"X_IKalendarz"].AsInteger();
    employee.Identyfikator = row[u"Identyfikator"].AsString();
    employee.Stanowisko = row[u"Stanowisko"].AsString();
    employee.Oddzial = row[u"Oddzial"].AsString();
    employee.Dzial = row[u"Dzial"].AsString();
    employee.Zespol = row[u"Zespol"].AsString();
    employee.Kalendarz = row[u"Kalendarz"].AsString();
    employee.OkresRozl = row[u"OKRES_ROZL"].AsBoolean();
}

} // namespace

std::vector<TPracownik> readGridEmployees(RADOTable &planned, int plan, const GridUnits &units) {
    const ShownEmployees shown(planned);
    const bool inHostsOrder = !planned.Sort().isEmpty();
    const bool showsAll =
        shown.employees.empty() && planned.RFilter.isEmpty(); // else the user may see nobody
    const auto found = selectEmployees(planned, plan, units);
    std::vector<std::pair<qsizetype, int>> order; // the place in the grid, and in what was found
    for (const TDataSet &row : found) {
        if (!showsAll && !shown.employees.contains(row[u"X_I_Pracownik"].AsInteger()))
            continue;
        const auto place = shown.placeOfRow.find(row[u"X_I"].AsInteger());
        const bool isLast = inHostsOrder && place == shown.placeOfRow.end();
        order.emplace_back(isLast ? planned.RecordCount() : inHostsOrder ? place->second : 0, found->RecNo());
    }
    std::ranges::stable_sort(order, {}, &std::pair<qsizetype, int>::first);

    std::vector<TPracownik> employees(order.size());
    for (size_t i = 0; i < order.size(); ++i) {
        found->SetRecNo(order[i].second);
        showEmployee(employees[i], *found);
        const int key = (*found)[u"X_I"].AsInteger();
        employees[i].Nazwisko = shown.placeOfRow.contains(key)
                                    ? planned.Lookup(u"X_I"_s, key, u"Nazwisko"_s).toString()
                                    : u"***"_s;
    }
    return employees;
}
