/*
 * Tests the equipment register against a database: the library of items, issues to employees, the
 * warehouse and the check against a position. The fixture hires and employs one person and adds a
 * jacket; issue and deliver then write rows for that jacket. Deliveries and issues share one
 * stock, so a test's order of calls decides which balance the next step meets. Refusals are
 * compared as the text that refusalOf returns, which is empty when the step went through.
 */
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class Equipment : public Staff {
protected:
    // Periods are written to the database packed into one number; two years read back as 2 in the
    // library test below.
    static constexpr int twoYears = TOkres{.Year = 2}.toColumn(), oneMonth = TOkres{.Month = 1}.toColumn();

    void SetUp() override {
        Staff::SetUp();
        hire();
        employment = employ(day(2020, 1, 1));
        jacket = add(*BDM->WyposazT, {{u"Nazwa", u"Kurtka"}});
    }

    // Issues one jacket worth 480 on 1 March 2024 for two years, returnable within a month. The
    // row is posted first and more is applied as a second edit, so rules that act on a change see
    // a stored issue. Returns the key of the row.
    int issue(Values more = {}) {
        const int row = add(*BDM->KartotekaT, {{u"X_IWyposazenia", jacket},
                                               {u"Data_wydania", day(2024, 3, 1)},
                                               {u"Okres_uzytkowania", twoYears},
                                               {u"Okres_zwrotu", oneMonth},
                                               {u"Rodz_okr_uzytkow", 1},
                                               {u"Ilosc", 1},
                                               {u"Cena", Money::fromInteger(480)}});
        if (more.size() > 0)
            change(*BDM->KartotekaT, more);
        return row;
    }

    // A size of 0 means that the delivery names no value for the first feature.
    int deliver(int quantity, int size = 0) {
        return add(*BDM->MagazynT,
                   {{u"X_IWyposazenia", jacket}, {u"Ilosc_dost", quantity}, {u"X_IWarCechy1", size}});
    }

    int employment = 0, jacket = 0;
};

} // namespace

TEST_F(Equipment, LibraryRefusesItemsWithoutNameAndRepeatedFeatures) {
    EXPECT_EQ(refusalOf([] { add(*BDM->WyposazT, {}); }), u"Nie podano nazwy dla wyposażenia!");
    EXPECT_EQ(refusalOf([] {
                  add(*BDM->WyposazT, {{u"X_ICechy1", 5}, {u"X_ICechy3", 5}});
              }),
              u"Cechy muszą się różnić");
    // This change raises no refusal, so the text is empty, and the remark about the half-value
    // period is found in mainLastError instead.
    EXPECT_EQ(
        refusalOf([this] {
            change(*BDM->WyposazT, {{u"Okres_pol_war", twoYears}, {u"X_ICechy1", 0}, {u"X_ICechy2", 0}});
        }),
        u"");
    EXPECT_TRUE(MainVar::mainLastError.contains(u"od okresu połowy wartości")); // it is stored all the same
    EXPECT_THAT(stored(u"SELECT Nazwa, Okres_pol_war FROM WYPOSAZ"_s), ElementsAre(u"Kurtka|2"_s));
}

// The jacket loses 480 / 24 = 20 a month. After the six months from 1 March to 1 September 120 is
// used up, and 360 is left to be charged.
TEST_F(Equipment, AnIssueServesUntilItsTermAndCostsWhatItDidNotServe) {
    issue();
    const ModuleTable card = BDM->KartotekaT;
    EXPECT_EQ(card[u"Termin"].AsDateTime(), day(2026, 3, 1));
    const auto result = [&] {
        return QStringList{card[u"Wartosc_likw"].AsString(), card[u"Koszt_pracownika"].AsString(),
                           card[u"Ilosc_dost"].AsString()}
            .join(u'|');
    };
    change(*card, {{u"Data_likwidacji", day(2024, 9, 1)}});
    EXPECT_EQ(result(), u"360|360|0");
    // The amount belongs to the month of the liquidation date: September has the 360, October
    // nothing.
    EXPECT_EQ(BDM->GetEkwiwalent(3, day(2024, 9, 1), day(2024, 9, 30)), Money::fromInteger(360));
    EXPECT_EQ(BDM->GetEkwiwalent(3, day(2024, 10, 1), day(2024, 10, 31)), Money());
    // Without the employee's fault the loss stays 360 but his cost falls to 0; taking the mark
    // back restores the cost.
    change(*card, {{u"Nie_wina_pracownika", true}});
    EXPECT_EQ(result(), u"360|0|0");
    change(*card, {{u"Nie_wina_pracownika", false}});
    EXPECT_EQ(result(), u"360|360|0");
    // Clearing the date empties all three results, not just the cost. The mark set in the same
    // edit is honoured when the date returns.
    change(*card, {{u"Data_likwidacji", {}}, {u"Nie_wina_pracownika", true}});
    EXPECT_EQ(result(), u"||");
    change(*card, {{u"Data_likwidacji", day(2024, 9, 1)}});
    EXPECT_EQ(result(), u"360|0|0");
    EXPECT_EQ(refusalOf([&] {
                  change(*card, {{u"Data_likwidacji", day(2024, 2, 29)}});
              }),
              u"Data likwidacji jest wcześniejsza od daty wydania.");
}

// Two years from 1 March 2024 end in the winter season of 11 to 3, so the jacket is due when that
// season begins, on 1 November 2025.
TEST_F(Equipment, TheSeasonIsThatOfTheIssuedItem) {
    change(*BDM->WyposazT, {{u"S_Mc_od", 11}, {u"S_Mc_do", 3}});
    // The library now stands on the helmet, which has no season. A term worked out from the
    // library's current row would come to 1 March 2026 instead.
    const int helmet = add(*BDM->WyposazT, {{u"Nazwa", u"Kask"}}); // where the library stands now
    issue();
    EXPECT_EQ(BDM->KartotekaT[u"Termin"].AsDateTime(), day(2025, 11, 1));
    change(*BDM->KartotekaT, {{u"X_IWyposazenia", helmet}});
    EXPECT_EQ(BDM->KartotekaT[u"Termin"].AsDateTime(), day(2026, 3, 1));
    // The jacket's own term would be 1 November 2025; a term entered by hand outlasts the change
    // of item made in the same edit.
    change(*BDM->KartotekaT, {{u"Termin", day(2025, 5, 5)}, {u"X_IWyposazenia", jacket}});
    EXPECT_EQ(BDM->KartotekaT[u"Termin"].AsDateTime(), day(2025, 5, 5)) << "somebody has entered it";
}

TEST_F(Equipment, TheWarehouseLosesOnlyRowsThatAreNotNeeded) {
    BDM->MagazynT->Reopen();
    // The warehouse table was opened before this employee existed, so the Requery must also find
    // the name of somebody hired since.
    hire(u"Wilk", u"Ewa"); // after it was opened
    employ(day(2020, 1, 1));
    issue();
    BDM->MagazynT->Requery();
    EXPECT_EQ(BDM->MagazynT[u"NazwiskoImie"].AsString(), u"Wilk Ewa");
    const auto deletion = [](int row) {
        return refusalOf([row] {
            ASSERT_TRUE(BDM->MagazynT->Locate(u"X_I"_s, row));
            BDM->MagazynT->Delete();
        });
    };
    // The first issue took 1 and the delivery brought 1. The second issue is liquidated a day
    // after it was made, within the month for returns, so it takes nothing and the balance is 0.
    const int delivery = deliver(1), returned = issue({{u"Data_likwidacji", day(2024, 3, 2)}});
    BDM->MagazynT->Requery();
    // Without the delivery the balance would be -1, whereas deleting the returned issue changes
    // nothing.
    EXPECT_TRUE(deletion(delivery).contains(u"ujemnego salda"));
    EXPECT_EQ(deletion(returned), u"");
    // The delivery is removed by SQL, past the rule just tested, which leaves the first issue
    // alone at -1. Deleting that one lifts the balance to 0 and is allowed.
    ExecQuery(u"DELETE FROM KART_WYP WHERE X_I=%1"_s.arg(delivery), false, 60);
    BDM->MagazynT->ForceReopen();
    EXPECT_EQ(deletion(BDM->MagazynT[u"X_I"].AsInteger()), u"") << "an issue lowers the stock";
}

TEST_F(Equipment, IssuesAreTakenFromTheStock) {
    const int size = add(*BDM->CechyT, {{u"Nazwa", u"Rozmiar"}});
    const int large = add(*BDM->CechyWarT, {{u"WARTOSC", u"L"}}),
              small = add(*BDM->CechyWarT, {{u"WARTOSC", u"S"}});
    change(*BDM->WyposazT, {{u"X_ICechy1", size}});
    const int delivery = deliver(2, large);
    deliver(1, small);
    // The stock is enforced on issues while this is set; the guard puts the former value back for
    // other tests.
    const QScopedValueRollback controlled(MainVar::mainKontrWyposaz, true);

    const auto issueOf = [&](int value, int quantity) {
        return refusalOf([&] {
            add(*BDM->KartotekaT,
                {{u"X_IWyposazenia", jacket}, {u"X_IWarCechy1", value}, {u"Ilosc", quantity}});
        });
    };
    EXPECT_EQ(issueOf(large, 2), u"");
    // No large jacket is left at this point, yet an edit that leaves the quantity alone must not
    // be refused for want of stock.
    EXPECT_EQ(refusalOf([] { change(*BDM->KartotekaT, {{u"Uwagi", u"nowa"}}); }), u"");
    EXPECT_EQ(BDM->Magazyn_DostepnaIlosc(jacket, large, 0, 0), 0);
    // The stock is kept by feature value: the small jacket cannot serve a request for a large one,
    // but the message offers it.
    EXPECT_EQ(issueOf(large, 1), u"W magazynie brak określonego składnika wyposażenia! \r\n"
                                 u"Dostępne wyposazenie (Kurtka):\r\nRozmiar S (1) \r\n");
    EXPECT_EQ(refusalOf([&] {
                  BDM->MagazynT->Locate(u"X_I"_s, delivery);
                  BDM->MagazynT->Delete();
              }),
              u"Nie można skasować pozycji, spowoduje to powstanie ujemnego salda.");

    // Liquidation on the day of issue counts as a return, so the 2 large jackets are in stock
    // again and can be issued once more.
    change(*BDM->KartotekaT, {{u"Data_likwidacji", BDM->KartotekaT[u"Data_wydania"].Value()}}); // returned
    EXPECT_EQ(issueOf(large, 2), u"");
    BDM->MagazynT->ForceReopen();
    BDM->MagazynT->Last();
    EXPECT_EQ(BDM->MagazynT[u"NazwiskoImie"].AsString(), u"Nowak Anna");
    // The warehouse shows an issue as a negative quantity, here -2 for the 2 jackets just issued.
    EXPECT_EQ(BDM->MagazynT[u"_Ilosc"].AsInteger(), -2);
}

TEST_F(Equipment, AClosedRegisterRefusesIssuesAndDeletes) {
    const int row = issue();
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkWyposazenie"_s, true);
    // The register is closed up to the day of the issue itself, 1 March, so that day must count as
    // closed.
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataWyposazenie"_s, day(2024, 3, 1));
    EXPECT_TRUE(refusalOf([this] { issue(); }).contains(u"została zamknięta"));
    EXPECT_TRUE(refusalOf([] { BDM->KartotekaT->Delete(); }).contains(u"została zamknięta"));
    EXPECT_THAT(stored(u"SELECT X_I FROM KART_WYP"_s), ElementsAre(QString::number(row)));
}

// The position entitles its holder to 3 jackets and 1 locker, and the check sets what was issued
// against that.
TEST_F(Equipment, TheCheckHoldsIssuesAgainstThePosition) {
    const int house = add(*BDM->WyposazT, {{u"Nazwa", u"Szafka"}, {u"Nieruchomosc", true}});
    const int fitter = add(*BDM->StanowiskaT, {{u"Nazwa", u"Monter"}});
    add(*BDM->WyposPrzyslT, {{u"X_IWyposazenia", jacket}, {u"Ilosc", 3}});
    add(*BDM->WyposPrzyslT, {{u"X_IWyposazenia", house}, {u"Ilosc", 1}});
    issue();
    EXPECT_TRUE(BDM->SprawdzWyposazenie(false));
    // Until the employee has a position there is no entitlement to compare with; the check still
    // returns true and leaves a remark.
    EXPECT_TRUE(MainVar::mainLastError.contains(u"Nie zdefiniowano wyposażenia"));
    ExecQuery(
        u"INSERT INTO UMPRACA (X_IAktZatrudnienie, X_IStanowiska, OkresOd) VALUES (%1, %2, '2020-01-01')"_s
            .arg(employment)
            .arg(fitter),
        false, 60);
    // The position was inserted by SQL, so the open table has to be read again before the check
    // can find it.
    PDM->UmPracaT->ForceReopen();
    EXPECT_TRUE(BDM->SprawdzWyposazenie(false));
    EXPECT_EQ(BDM->IWyposTab.size(), 2u);
    // With true the locker, marked Nieruchomosc, is left out and the jacket alone remains.
    EXPECT_TRUE(BDM->SprawdzWyposazenie(true));
    ASSERT_EQ(BDM->IWyposTab.size(), 1u);
    const std::vector<TTab> &jackets = BDM->IWyposTab.begin()->second.Tab;
    ASSERT_EQ(jackets.size(), 2u);
    // One of the 3 jackets was issued: 2 are still due, and the third stands in an entry of its
    // own with its term.
    EXPECT_EQ(jackets[0].Ilosc, 2);
    EXPECT_EQ(jackets[1].Termin, day(2026, 3, 1));
}
