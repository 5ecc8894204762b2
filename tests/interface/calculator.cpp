#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

enum CalculatorSlot { contributions = 3, net = 8, taxRate = 9, tax = 12, health = 13, gross = 17, cost = 29 };

dadeve_money inZloty(double amount) { return qRound64(amount * 10'000); }

QString textAt(const dadeve_char *text) { return text ? QStringView(text).toString() : u"null"_s; }

} // namespace

TEST_F(HostAtWork, TheCalculatorTurnsGrossIntoNetAndBack) {
    // The last set that the set-up stored holds on whatever day this runs.
    onCommon(u"DELETE FROM PARAM_PS WHERE Od<(SELECT MAX(Od) FROM PARAM_PS); "
             "UPDATE PARAM_PS SET Od='20220701', Do='29991231'"_s);
    KalkulatorPlacowySetDane(gross, 1);
    KalkulatorPlacowy_ObliczUPBrutto(1);
    EXPECT_EQ(KalkulatorPlacowyGetDane(gross), 0);
    EXPECT_EQ(textAt(KalkulatorPlacowy_Labels(0)), u"null"_s);

    KalkulatorPlacowyCreate();
    const auto closeAtEnd = qScopeGuard(KalkulatorPlacowyClose);
    KalkulatorPlacowy_Ulga_Koszty_PPKPrac_PPKZakl(257, 1, 0, 0);
    KalkulatorPlacowySetDane(256 + gross, inZloty(5000));
    KalkulatorPlacowySetDane(49, 1);
    KalkulatorPlacowyCreate();
    KalkulatorPlacowy_ObliczUPNetto();
    for (const auto &[slot, amount] : std::initializer_list<std::pair<int, double>>{
             {contributions, 685.50}, {health, 388.31}, {tax, 188}, {net, 3738.19}, {cost, 6024}, {49, 0}})
        EXPECT_EQ(KalkulatorPlacowyGetDane(slot), inZloty(amount)) << slot;
    KalkulatorPlacowy_ObliczUPBrutto(inZloty(3738.19));
    EXPECT_EQ(KalkulatorPlacowyGetDane(gross), inZloty(5000));

    KalkulatorPlacowySetDane(taxRate, inZloty(32));
    KalkulatorPlacowy_ObliczUPBrutto(inZloty(10'000));
    KalkulatorPlacowy_ObliczUPNetto();
    EXPECT_EQ(KalkulatorPlacowyGetDane(net), inZloty(10'000));

    EXPECT_EQ(KalkulatorPlacowy_SkladkaWypadkowa(), inZloty(1.67));
    EXPECT_EQ((QStringList{textAt(KalkulatorPlacowy_Labels(256)), textAt(KalkulatorPlacowy_Labels(22)),
                           textAt(KalkulatorPlacowy_Labels(23)), textAt(GetKosztyUzyskaniaVal(3)),
                           textAt(GetKosztyUzyskaniaVal(257)), textAt(GetUlgaPodatkowaVal(2)),
                           textAt(GetUlgaPodatkowaVal(0))})
                  .join(u','),
              u"Wynagrodzenie brutto,Koszty zakładu,null,podwyższone,null,x1,null"_s);
    EXPECT_EQ(lastError(), QString());
    ApiFinalize();
    EXPECT_EQ(KalkulatorPlacowyGetDane(gross), 0) << "its rates were those of this installation";
}

TEST_F(HostAtWork, TheCalculatorTakesTheRatesOfTheFirmThatIsConnected) {
    constexpr int accidentRate = 24, guaranteeFundRate = 31;
    letLatestRatesGoOn();
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                          SetTableFieldAsFloat(firms, u"Skladka_wypadkowa", 3.33) &&
                          SetTableFieldAsBoolean(firms, u"NieNalFGSP", true) && TablePost(firms)));
    KalkulatorPlacowyCreate();
    const auto closeAtEnd = qScopeGuard(KalkulatorPlacowyClose);
    KalkulatorPlacowySetDane(gross, inZloty(5000));
    for (const auto &[firm, accidents, fund] : {std::tuple(2, 3.33, 0.0), {1, 1.67, 0.1}}) {
        ASSERT_TRUE(succeeded(ConnectDaneX(firm)));
        EXPECT_EQ(KalkulatorPlacowyGetDane(accidentRate), inZloty(accidents));
        EXPECT_EQ(KalkulatorPlacowyGetDane(guaranteeFundRate), inZloty(fund));
        EXPECT_EQ(KalkulatorPlacowyGetDane(gross), inZloty(5000));
    }
}

TEST_F(HostAtWork, ANewSetOfRatesBeginsWithThoseInForce) {
    const int rates = OpenTable(u"PARAMETRY PÓL SYSTEMOWYCH", false);
    TableLast(rates);
    const dadeve_date end = GetTableFieldAsDate(rates, u"Do");
    ASSERT_TRUE(succeeded(TableInsert(rates) && SetTableFieldAsFloat(rates, u"Min_kraj", 5000) &&
                          SetTableFieldAsDate(rates, u"Do", end + 365) && TablePost(rates)));
    EXPECT_EQ(GetTableFieldAsDate(rates, u"Od"), end + 1);
    EXPECT_EQ(GetTableFieldAsFloat(rates, u"Min_kraj"), 5000);
    EXPECT_EQ(GetTableFieldAsFloat(rates, u"Proc_skladki_E_prac"), 9.76);
}

TEST_F(HostAtWork, SystemFieldsHaveTheirTableAndTakeAHostsOptions) {
    const int fields = OpenTable(u"POLA SYSTEMOWE", false);
    const QStringList ids = walk(fields, u"X_I").split(u',');
    EXPECT_EQ(ids.size(), 253);
    TableFirst(fields);
    for (int row = 1; row < 4; ++row)
        TableNext(fields);
    EXPECT_EQ(textIn(fields, u"Nazwa"), u"Godzinowy"_s);

    const auto options = [](int id) {
        return std::tuple(GetObiekty_Tab(id, 1), GetObiekty_Tab(id, 2), GetObiekty_Tab(id, 3));
    };
    EXPECT_EQ(options(9), std::tuple(0, 0, 0));
    EXPECT_EQ(options(92), std::tuple(1, 0, 0));
    EXPECT_EQ(options(254), std::tuple(0, 0, 0));

    const int settings = OpenTable(u"USTAWIENIA PÓL SYSTEMOWYCH", false);
    ASSERT_TRUE(succeeded(TableInsert(settings)));
    SetTableFieldAsString(settings, u"TYPE", u"4");
    SetTableFieldAsString(settings, u"SECTION", u"PlacaNetto");
    SetTableFieldAsString(settings, u"KEY", u"pz");
    SetTableFieldAsString(settings, u"VALUE", u"true");
    ASSERT_TRUE(succeeded(TablePost(settings)));
    EXPECT_TRUE(succeeded(FreePolaSys() && CreatePolaSys()));
    EXPECT_EQ(options(92), std::tuple(1, 1, 0));
}
