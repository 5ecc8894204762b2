#include "personnel/personal_data/address_upkeep.h"

#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// "%1" is the letter of the address.
constexpr QStringView columnsOfAddress[] = {
    u"X_I_%1_Kraj",      u"%1_Kod_zagr",    u"%1_Wojewodztwo", u"%1_Powiat",  u"%1_Gmina",
    u"%1_Kod_GUS_gminy", u"%1_Miejscowosc", u"%1_Ulica",       u"%1_Nr_domu", u"%1_Nr_lokalu",
    u"%1_Kod_pocztowy",  u"%1_Poczta",      u"%1_Telefon",     u"%1_Telkom",  u"%1_Fax",
    u"%1_E_mail",        u"%1_RM"};

void fillTaxAddressFrom(QChar letter, int X_ZOps) {
    QStringList assignments;
    for (const QStringView column : columnsOfAddress)
        assignments += u"[%1]=[%2]"_s.arg(column.arg(u'P'), column.arg(letter));
    changeRows(u"UPDATE ADRES SET %1 WHERE [X_ZOps]=:Code"_s.arg(assignments.join(u',')),
               {{u"Code"_s, X_ZOps}});
}

void renumberCopyCodes(QStringView table, QStringView column, bool Bin,
                       std::initializer_list<std::pair<int, int>> oldAndNew) {
    for (const auto &[oldCode, newCode] : oldAndNew)
        changeRows(WhichDatabase(Bin), u"UPDATE %1 SET [%2]=:New WHERE [%2]=:Old"_s.arg(table, column),
                   {{u"New"_s, newCode}, {u"Old"_s, oldCode}});
}

} // namespace

void upgradeAddresses(RADOTable &AdresT) {
    for (const QStringView column : columnsOfAddress)
        upkeep::addColumn(AdresT, column.arg(u'P'));
    for (const QChar letter : QStringView(u"ZMKWP"))
        upkeep::widen(AdresT, u"%1_Kod_pocztowy"_s.arg(letter));
    if (!upkeep::addColumn(AdresT, u"X_POps"))
        return;

    // It begins as the residence, and its three codes push those of the later addresses up.
    fillTaxAddressFrom(u'M', 0);
    fillTaxAddressFrom(u'Z', 1);
    renumberCopyCodes(u"ADRES", u"X_KOps", false, {{2, 5}, {3, 6}, {4, 8}});
    renumberCopyCodes(u"ADRES", u"X_WOps", false, {{5, 9}, {6, 10}, {7, 12}, {8, 13}});
    renumberCopyCodes(u"OWNERS", u"X_KOps", true, {{2, 5}, {3, 6}, {4, 8}});
}
