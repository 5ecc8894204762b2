#include "hr/equipment/warehouse.h"
#include "personnel/personnel_module.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// An issue leaves the delivered quantity empty, and a delivery may leave the issued one.
const QString balance = u"SUM(ISNULL([Ilosc_dost],0)-ISNULL([Ilosc],0))"_s;

QString valueColumn(size_t index) { return u"[X_IWarCechy%1]"_s.arg(index + 1); }

QString stockOf(int item, std::span<const int> values, SqlParameters &parameters) {
    QString rows = u" FROM KART_WYP WHERE ([X_IWyposazenia]=:Item)"_s;
    parameters.emplace_back(u"Item"_s, item);
    for (size_t i = 0; i < values.size(); ++i)
        if (values[i] > 0) {
            const QString name = u"Value%1"_s.arg(i + 1);
            rows += u" AND (%1=:%2)"_s.arg(valueColumn(i), name);
            parameters.emplace_back(name, values[i]);
        }
    return rows;
}

bool isPersonal(int feature) {
    return valueByKey(u"SELECT [Cecha_pracownicza] FROM Cechy"_s, feature).toBool();
}

} // namespace

int Warehouse::Magazyn_DostepnaIlosc(int IWyposaz, int WarCecha1, int WarCecha2, int WarCecha3,
                                     int withoutRow) {
    SqlParameters parameters;
    QString select =
        u"SELECT "_s + balance + stockOf(IWyposaz, std::array{WarCecha1, WarCecha2, WarCecha3}, parameters);
    if (withoutRow > 0) {
        select += u" AND [X_I]<>:Row"_s;
        parameters.emplace_back(u"Row"_s, withoutRow);
    }
    return selectValue(select, parameters).toInt();
}

std::unique_ptr<TADOQuery> Warehouse::Magazyn_ListaDostSkladnikow(int IWyposaz,
                                                                  std::span<const int> WarCecha) {
    QStringList groups, columns;
    for (size_t i = 0; i < WarCecha.size(); ++i)
        if (WarCecha[i] >= 0) { // a value that was never chosen is stored as 0 or not at all
            groups += u"ISNULL(%1,0)"_s.arg(valueColumn(i));
            columns += groups.back() + u" AS "_s + valueColumn(i);
        }
    columns += balance + u" AS [Razem]"_s;
    SqlParameters parameters;
    QString select = u"SELECT "_s + columns.join(u", "_s) + stockOf(IWyposaz, WarCecha, parameters);
    if (!groups.isEmpty())
        select += u" GROUP BY "_s + groups.join(u", "_s);
    select += u" HAVING "_s + balance + u">0"_s;
    return selectRows(select, parameters);
}

std::array<int, 3> Warehouse::ZnajdzCechyPrac(int IWyposaz) {
    constexpr int noFeature = -1, any = 0;
    std::array values{noFeature, noFeature, noFeature};
    const auto item = rowByKey(u"SELECT [X_ICechy1],[X_ICechy2],[X_ICechy3] FROM WYPOSAZ"_s, IWyposaz);
    for (size_t i = 0; i < values.size() && !item->IsEmpty(); ++i)
        if (const int feature = item->Fields()[i]->AsInteger(); feature >= 1)
            values[i] = isPersonal(feature) ? PDM->OdczytajWarCechy(feature) : any;
    return values;
}
