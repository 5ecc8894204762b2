/*
 * Finds the name of the unit that stands for the worker's firm, now and in earlier times. The
 * current name comes from lookup tables through the current employment, the earlier ones from the
 * recorded changes of the same column.
 */
#include "documents/earnings_certificate/user_employer.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

QString employerOf(RADOTable &units, QStringView unit) {
    return units.Lookup(u"X_I"_s, PDM->ZatrT->FieldByName(unit).Value(), u"P_Nazwa"_s).toString().trimmed();
}

} // namespace

UserEmployer currentUserEmployer() {
    QStringView unit = u"X_IOddzial";
    // The branch is tried if mainExDzial is set; with no name found, the department takes over.
    // "unit" changes along with it, so that the history below follows the column that gave the
    // name.
    QString name = MainVar::mainExDzial ? employerOf(*BDM->LkOddzialT, unit) : QString();
    if (name.isEmpty())
        name = employerOf(*PDM->LkDzialT, unit = u"X_IDzial");
    return {name, earlierUserEmployers(PDM->ZatrT[u"X_I"].AsInteger(), unit)};
}

std::vector<EarlierName> earlierUserEmployers(int employment, QStringView unit) {
    // The history keeps values as text, hence the conversion of the key. The inner join drops
    // changes whose value matches no unit.
    const auto units =
        selectRows(u"SELECT H.[Od], H.[Do], D.[P_Nazwa] FROM FIELDHIST H JOIN DZIAL D "
                   "ON H.[Value]=CONVERT(varchar(12),D.[X_I]) WHERE H.[X_TableName]='HISTORIA' "
                   "AND H.[X_FieldName]=:Unit AND H.[X_IRec]=:Employment ORDER BY H.[Do], H.[X_I]"_s,
                   {{u"Unit"_s, unit.toString()}, {u"Employment"_s, employment}});
    std::vector<EarlierName> names;
    for (const TDataSet &row : units) {
        names.push_back(
            {row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), row[u"P_Nazwa"].AsString().trimmed()});
    }
    return names;
}
