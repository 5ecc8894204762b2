/*
 * Maps the row of a pay list to the year and month under which its register numbers it, and puts
 * that month into the text of the number. The register's own row is first copied into a plain
 * value, so neither answer has to read the register's table again.
 */
#include "payroll/lists/list_register.h"

#include "personnel/civil_contracts/number_layout.h"
#include "platform/dataset/dataset.h"

namespace {

ListMonth monthOfDate(const TField &date) {
    if (date.IsNull())
        return {};
    const DateParts parts = decodeDate(date.AsDateTime());
    return {parts.year, parts.month};
}

} // namespace

ListRegister ListRegister::ofRow(const TDataSet &row) {
    return {.X_I = row[u"X_I"].AsInteger(),
            .X_J = row[u"X_J"].AsInteger(),
            .Uklad_numeru = row[u"Uklad_numeru"].AsString(),
            .Pierwszy = row[u"Pierwszy"].AsInteger(),
            .W_roku = row[u"W_roku"].AsInteger(),
            .Rodzaj = row[u"Rodzaj"].AsInteger(),
            .Mies = row[u"Mies"].AsBoolean()};
}

ListMonth ListRegister::monthOf(const TDataSet &list) const {
    switch (Rodzaj) {
    case card:
        return {list[u"Kartoteka_z_roku"].AsInteger(), list[u"Kartoteka_z_miesiaca"].AsInteger()};
    case wagePeriod:
        return monthOfDate(list[u"Do"]);
    case payment:
        return monthOfDate(list[u"Data_wyplaty"]);
    // Year 0 and month 0, for a Rodzaj with which numbersLists() is false.
    default:
        return {};
    }
}

// A correction is numbered by its own payment, but shows the month in which it is taxed.
QString ListRegister::layoutFor(const TDataSet &list) const {
    const auto [year, month] = monthOf(list);
    const bool showsTaxMonth = Rodzaj == payment && list[u"Korekta2"].AsBoolean();
    // A correction paid in January 2024 but taxed in December 2023 gets the layout with year 2024
    // and month 12: the year stays that of the payment.
    const int shown = showsTaxMonth ? monthOfDate(list[u"Data_wyplaty_PIT"]).month : month;
    return layoutOn(Uklad_numeru, year, shown);
}
