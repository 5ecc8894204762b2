#include "personnel/employees/tax_columns.h"

#include "tables/description/upkeep.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Each with the value that its history begins with.
constexpr std::pair<QStringView, QStringView> taxColumnsWithHistory[] = {
    {u"Obnizenie_progu", u"Nie"}, {u"Kwota_progu", u"null"}, {u"Koszty_uzyskania", u"1"},
    {u"Ulga_podatkowa", u"1"},    {u"PITZero26", u"Tak"},    {u"PITZeroInne", u"Nie"},
    {u"UlgaKlSr", u"Tak"},        {u"NoPodUmZl", u"Nie"},    {u"PITZero_152", u"Nie"},
    {u"PITZero_153", u"Nie"},     {u"PodPor", u"Nie"},       {u"PodPorZ", u"Nie"},
};

} // namespace

void setUsualReliefs(TDataSet &row) {
    for (TField *granted : {&row[u"PITZero26"], &row[u"UlgaKlSr"]})
        granted->SetAsBoolean(true);
    for (TField *onRequest :
         {&row[u"Obnizenie_progu"], &row[u"RyczaltWgProgu"], &row[u"PITZeroInne"], &row[u"PITZero_152"],
          &row[u"PITZero_153"], &row[u"PITZero_154"], &row[u"NoPodUmZl"]})
        onRequest->SetAsBoolean(false);
}

void addMissingColumns(RADOTable &table) {
    // One flag used to stand for both kinds of contract.
    upkeep::addColumn(table, u"PodPor");
    if (upkeep::addColumn(table, u"PodPorZ"))
        changeRows(u"update %1 set [PodPorZ]=[PodPor]"_s.arg(table.TableName));
    upkeep::addColumns(table);
}

void keepHistoryOfTaxColumns(RADOTable &table) {
    for (const auto &[column, firstValue] : taxColumnsWithHistory)
        table.AddHistoryField(column.toString(), 0, 0, firstValue.toString());
}
