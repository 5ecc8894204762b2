/*
 * Builds, item by item, a balance of what the employee's position entitles him to and what he
 * already has. SprawdzWyposazenie finds the position in the last contract in force, enters its
 * entitlements and then the rows of the records card, and both go through DodajDoTab. The
 * entitlements must come first, because issued quantities are subtracted from the open row that
 * they leave behind.
 */
#include "hr/equipment/equipment_check.h"

#include "foundation/messages.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int noEquipmentWarning = 7;

// Of the employment's last contract in force; 0 for none.
int lastPosition() {
    // The contracts are ordered by their start and then by key, so of two that begin on the same
    // day the one with the higher key wins.
    const DetailRows contracts(*PDM->UmPracaT, u"OkresOd, X_I"_s);
    const auto *last = contracts.last([](const auto &contract) { return contract[u"Status"].toInt() == 0; });
    return last ? (*last)[u"X_IStanowiska"].toInt() : 0;
}

void warnOfMissingPosition() {
    CondWarnMsg(noEquipmentWarning,
                u"Stanowisko , pracownik %1 : Nie zdefiniowano wyposażenia dla tego stanowiska"_s.arg(
                    PDM->PracownikT[u"Nazwisko_Imie"].AsString()));
}

// A liquidated item doesn't serve until its day, and one without a day serves for ever.
TDateTime servesUntil(const TDataSet &record) {
    // The earlier of the two days counts: due on 30 June but liquidated on 1 March gives 1 March.
    // The year 3000 stands for no end, since a Termin of 0 would turn the issued item into an open
    // entitlement.
    const TField &due = record[u"Termin"], &liquidated = record[u"Data_likwidacji"];
    if (!liquidated.IsNull() && (due.IsNull() || liquidated.AsDateTime() < due.AsDateTime()))
        return liquidated.AsDateTime();
    return due.IsNull() ? encodeDate(3000, 1, 1) : due.AsDateTime();
}

} // namespace

// With 3 entitled and 2 issued until some day, the open row drops to 1 and a new row of 2 is
// added. Another 2 until the same day bring the open row to 0 and the dated one to 4, and the open
// row is then removed.
void TIWypos::DodajDoTab(const TTab &entry) {
    // An open row with Termin 0 is put in first, so that an entitlement finds a row to be added
    // to.
    if (Tab.empty())
        Tab.push_back({.Nazwa = entry.Nazwa});
    bool taken = false;
    for (TTab &each : Tab) {
        if (entry.PrzyslugujePo > 0)
            each.PrzyslugujePo = entry.PrzyslugujePo;
        if (entry.Ilosc <= 0)
            continue;
        // More may be issued than he is entitled to; the open row stops at 0 and doesn't go
        // negative.
        if (each.Termin == 0)
            each.Ilosc = std::max(each.Ilosc - entry.Ilosc, 0);
        if (each.Termin == entry.Termin) {
            each.Ilosc += entry.Ilosc;
            taken = true;
            break;
        }
    }
    if (!taken)
        Tab.push_back(entry);
    // Used-up entitlements vanish here, so an item with nothing open has only dated rows.
    std::erase_if(Tab, [](const TTab &each) { return each.Ilosc == 0; });
}

bool EquipmentCheck::SprawdzWyposazenie(bool RazemZNieruchomosciami) {
    // The map is kept between calls, and the rows of an employee checked before would be added up
    // with these.
    IWyposTab.clear();
    const QString whichItems = RazemZNieruchomosciami ? u" AND ISNULL(W.[Nieruchomosc],0)=0"_s : QString();
    // Position 0, for no contract in force, finds no name and so ends in the warning. The issued
    // items are listed even then.
    const int position = lastPosition();
    const auto name =
        findValue(u"SELECT [Nazwa] FROM STANOW WHERE [X_I]=:Position"_s, {{u"Position"_s, position}});
    if (name)
        addEntitlements(position, whichItems);
    else
        warnOfMissingPosition();
    addRecords(PDM->ZatrT[u"X_I"].AsInteger(), whichItems);
    return true;
}

void EquipmentCheck::addEntitlements(int position, const QString &whichItems) {
    for (const TDataSet &row : selectRows(
             u"SELECT W.[X_I], W.[Nazwa], P.[Ilosc], P.[Przysluguje_po] FROM POZ_WYP P, WYPOSAZ W "
             u"WHERE W.[X_I]=P.[X_IWyposazenia] AND P.[X_IStanowiska]=:Position%1 ORDER BY P.[X_I]"_s.arg(
                 whichItems),
             {{u"Position"_s, position}}))
        IWyposTab[row[u"X_I"].AsInteger()].DodajDoTab({.Nazwa = row[u"Nazwa"].AsString(),
                                                       .Ilosc = row[u"Ilosc"].AsInteger(),
                                                       .PrzyslugujePo = row[u"Przysluguje_po"].AsInteger()});
}

void EquipmentCheck::addRecords(int employment, const QString &whichItems) {
    for (const TDataSet &row : selectRows(
             u"SELECT K.*, W.[Nazwa] FROM KART_WYP K, WYPOSAZ W "
             u"WHERE W.[X_I]=K.[X_IWyposazenia] AND K.[X_IZatrudnienia]=:Employment%1 ORDER BY K.[X_I]"_s.arg(
                 whichItems),
             {{u"Employment"_s, employment}}))
        IWyposTab[row[u"X_IWyposazenia"].AsInteger()].DodajDoTab(
            {.Nazwa = row[u"Nazwa"].AsString(),
             .Ilosc = row[u"Ilosc"].AsInteger(),
             .Termin = servesUntil(row),
             .DataWydania = row[u"Data_wydania"].AsDateTime(),
             .c1 = row[u"X_IWarCechy1"].AsInteger(),
             .c2 = row[u"X_IWarCechy2"].AsInteger(),
             .c3 = row[u"X_IWarCechy3"].AsInteger()});
}
