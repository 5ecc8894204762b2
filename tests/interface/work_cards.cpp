#include "interface/table_host.h"
#include "support/page_text.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

class HostWithCards : public HostAtWork {
protected:
    static constexpr dadeve_date newYear = 45292; // 2024

    void storeEmployee() const {
        onCommon(u"UPDATE FIRM SET NadgOdprac=0"_s); // overtime stays in the hours worked
        onCompany(u"INSERT INTO PRACOWNK (Nazwisko, Imie, Umowa_o_prace, X_IKalendarz) VALUES ('Nowak', "
                  u"'Anna', 1, 1) "
                  u"INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz) "
                  u"SELECT X_I, 1, 1, '20200101', 1 FROM PRACOWNK "
                  u"INSERT INTO UMPRACA (X_IAktZatrudnienie, X_Sym, Status, Data_rozpoczecia_pracy, OkresOd, "
                  u"Etat_licznik, Etat_mianownik) SELECT X_I, 0, 0, Od, Od, 1, 1 FROM HISTORIA"_s);
    }
    void newSession() {
        ApiFinalize();
        SetUp();
    }
    static void enter(const dadeve_char *table,
                      std::initializer_list<std::pair<const dadeve_char *, const dadeve_char *>> values) {
        const int handle = OpenTable(table, false);
        EXPECT_TRUE(succeeded(handle && TableInsert(handle)));
        for (const auto &[field, value] : values)
            EXPECT_TRUE(succeeded(SetTableFieldAsString(handle, field, value)));
        EXPECT_TRUE(succeeded(TablePost(handle)));
    }
};

TEST_F(HostWithCards, ReadsChangesAndStoresAMonth) {
    storeEmployee();
    int32_t *days[32] = {};
    GetKartaPracy(2024, 1, days); // it opens what it needs
    ASSERT_EQ(lastError(), QString());
    int nominal = 0;
    for (int day = 1; day <= 31; ++day)
        nominal += GetKPDay(0, day, 3);
    EXPECT_EQ(nominal, 176 * 60);
    EXPECT_EQ(GetHoursOdDo(newYear, newYear + 30, 0, 7, false), 168) << "6 January is a Saturday";
    EXPECT_EQ(days[0][-1], GetKartaPracyParams(1) + 1);

    const int cards = OpenTable(u"KARTA PRACY", false);
    ASSERT_TRUE(succeeded(TableInsert(cards)));
    EXPECT_EQ(GetKPDay(0, 2, 3), 0);
    GetCalendarForKartaPracy(u"Główny", 2024, 1);
    SetKPDay(1, 2, 1, 2);
    days[1][2] = 500;
    int32_t foreign[8] = {0, 2, 111}, *changed[32];
    std::copy_n(days, 32, changed);
    changed[2] = days[1];
    changed[3] = foreign;
    SetKartaPracy(changed);
    days[1][2] = 480;
    ASSERT_TRUE(succeeded(TablePost(cards)));

    GetKartaPracyOnlyMies(2024, 2, nullptr);
    EXPECT_EQ(days[1][2], 0);
    GetKartaPracy(2024, 1, nullptr);
    EXPECT_THAT((std::vector{GetKPDay(1, 2, 2), GetKPDay(1, 3, 2), GetKPDay(1, 4, 2)}),
                ElementsAre(480, 500, 0));

    EXPECT_EQ(GetDaysOdDo(newYear, newYear + 40, 2, -1, false, false), 0);
    EXPECT_EQ(GetDaysOdDo(newYear, newYear + 40, 2, 0, false, false), 2);
    EXPECT_EQ(GetHoursOdDo(newYear, newYear + 40, 1, 0, false), float(980 / 60.0));
    EXPECT_EQ(GetHoursOdDo(newYear, newYear + 40, 2, -99, false), 16);
    EXPECT_EQ(textOf(GetMinTo8DaysEx, 980, newYear, true, false), u"2 dni 20 min."_s);

    // The prepared questions about overtime outlive a new connection.
    onCompany(u"UPDATE NKART_PR SET ZAPL_50=30"_s);
    EXPECT_EQ(GetOdprac50(1, 2024, 2), -30);
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    EXPECT_EQ(GetOdprac50(1, 2024, 2), -30);
    EXPECT_EQ(GetOdprac100(1, 2024, 2), 0);
}

TEST_F(HostWithCards, StoresACardBeforeAnyMonthWasRead) {
    storeEmployee();
    newSession();
    OpenTable(u"PRACOWNICY", false);
    enter(u"KARTA URLOPOWA", {{u"OD", u"01-07-2024"}});
    enter(u"KARTA PRACY", {{u"ROK", u"2024"}, {u"MIESIAC", u"3"}, {u"ZAPL_50", u"60"}});
}

TEST_F(HostWithCards, GetsNothingFromOutsideTheBuffers) {
    int32_t *days[32] = {};
    GetKartaPracy(2024, 1, days);
    EXPECT_EQ(lastError(), u"Brak aktualnego zatrudnienia (GetKartaPracy)"_s);
    EXPECT_EQ(days[0], nullptr);
    storeEmployee();
    TableRequery(OpenTable(u"PRACOWNICY", false));
    GetKartaPracy(2024, 1, days);
    GetKartaPracy(2024, 13, days);
    EXPECT_THAT(lastError().toStdString(), HasSubstr("2024-13"));
    EXPECT_EQ(GetKPDay(0, 2, 3), 480);

    const int outside[][3] = {{0, 0, 1},  {0, 33, 1}, {0, 1, 4},  {1, 1, 5},
                              {1, 1, -1}, {2, 1, 10}, {3, 40, 0}, {5, 1, 1}};
    for (const auto &[mode, day, what] : outside) {
        SetKPDay(mode, day, what, 7);
        EXPECT_EQ(GetKPDay(mode, day, what), -1) << mode << ' ' << day << ' ' << what;
    }
    SetKPDay(3, 1, 0, 1);
    EXPECT_EQ(GetKPDay(3, 1, 0), 0);
    EXPECT_EQ(GetKartaPracyParams(8), -1);
    EXPECT_EQ(GetWolne(2024, 2, 30, false), -1);
    EXPECT_EQ(GetDaysOdDo(0, 1e300, 0, 6, false, true), 0);
    EXPECT_NE(lastError(), QString());
}

TEST_F(HostWithCards, AsksForTheNormOfAMonth) {
    storeEmployee();
    TWynikOLGapi norm;
    std::memset(&norm, 7, sizeof norm);
    GetKartaPracy(2024, 1, nullptr);
    OblLimituGodz(false, 0, false, true, &norm); // no plan is being edited
    EXPECT_NE(lastError(), QString());
    EXPECT_EQ(int(norm.KoniecOkresu), 7);

    OblLimituGodz(false, -1, false, false, &norm);
    ASSERT_EQ(lastError(), QString());
    EXPECT_THAT((std::vector<double>{norm.NormaCzPracy, norm.DataOd, norm.DataDo}),
                ElementsAre(168, newYear, newYear + 30));
    EXPECT_THAT((std::vector<int>{norm.NCzPDni, norm.LGodz, norm.KoniecOkresu, norm.KodBledu, norm.lenPrzDob,
                                  norm.PrzDobg[0]}),
                ElementsAre(21, 176 * 60, 1, 0, -1, 0x07070707));

    FillKartaPracy(2024, 1, 0, 0, 0, 0, 0, 0, 0);
    FillGlobalECP(0, 2024, 2, 1, 5, 0, 0, 0, 0, 0, 0, 0);
    EXPECT_THAT(onCompany(u"SELECT X_S FROM POZKART WHERE X_N=2 ORDER BY X_I"_s),
                ElementsAre(u"10560"_s, u"1440"_s));
    onCompany(u"UPDATE NKART_PR SET ZAPL_50=90"_s);
    double at50 = -1, at100 = -1;
    GetGodzKP(2024, 1, -1, false, &at50, &at100);
    EXPECT_EQ(at50, -1);
    GetGodzKP(2024, 1, 5, true, &at50, &at100);
    EXPECT_EQ(std::pair(at50, at100), std::pair(1.5, 0.0));
}

TEST_F(HostWithCards, RegistersOvertime) {
    storeEmployee();
    onCommon(u"UPDATE FIRM SET ECP=1, ECPN=1"_s);
    newSession();
    GetKartaPracy(2024, 3, nullptr);
    EXPECT_TRUE(refusedWith(AnalyzeECPLN(4), u"Brak karty pracy 2024-3 (AnalyzeECPLN(4))"_s));
    const int cards = OpenTable(u"KARTA PRACY", false);
    ASSERT_TRUE(succeeded(TableInsert(cards)));
    GetCalendarForKartaPracy(u"Główny", 2024, 3);
    for (const auto &[day, exit] : {std::pair(4, u"18:30"), std::pair(10, u"12:00")}) {
        GetECP(day);
        const int registrations = OpenTable(u"EWIDENCJA CZASU PRACY", false);
        ASSERT_TRUE(succeeded(TableInsert(registrations)));
        ASSERT_TRUE(succeeded(SetTableFieldAsString(registrations, u"GFWE", u"08:00")));
        ASSERT_TRUE(succeeded(SetTableFieldAsString(registrations, u"GFWY", exit)));
        ASSERT_TRUE(succeeded(TablePost(registrations)));
        ASSERT_TRUE(succeeded(AnalyzeECPLN(day)));
    }
    EXPECT_TRUE(refusedWith(AnalyzeECPLN(32), u"Nieprawidłowy dzień: 32 (AnalyzeECPLN(32))"_s));
    ASSERT_TRUE(succeeded(TablePost(cards)));

    newSession();
    GetKartaPracy(2024, 3, nullptr);
    const auto rowsOf = [](int day) {
        return std::vector{GetKPDay(1, day, 2), GetKPDay(1, day, 3), GetKPDay(1, day, 4)};
    };
    EXPECT_THAT(rowsOf(4), ElementsAre(630, 150, 0));
    EXPECT_THAT(rowsOf(10), ElementsAre(240, 0, 240));
    EXPECT_THAT(rowsOf(32), ElementsAre(870, 150, 240));
}

TEST_F(HostWithCards, PrintsWhatWasRegisteredAndWhatItCounts) {
    storeEmployee();
    onCommon(u"UPDATE FIRM SET ECP=1, ECPN=1"_s);
    newSession();
    ASSERT_TRUE(succeeded(OpenTable(u"PRACOWNICY", false)));
    enter(u"KARTA URLOPOWA", {{u"L", u"1"}, {u"OD", u"01-01-2024"}, {u"LIMIT", u"26"}});
    enter(u"KARTA URLOPOWA", {{u"R_DNIA", u"0"}, {u"OD", u"11-03-2024"}, {u"DO", u"12-03-2024"}});
    GetKartaPracy(2024, 3, nullptr);
    const int cards = OpenTable(u"KARTA PRACY", false);
    ASSERT_TRUE(succeeded(TableEdit(cards)));
    for (const int day : {4, 5}) {
        GetECP(day);
        enter(u"HARMONOGRAM CZASU PRACY", {{u"GWE", u"08:00"}, {u"GWY", u"16:00"}});
        if (day == 4) {
            enter(u"EWIDENCJA CZASU PRACY", {{u"GFWE", u"08:00"}, {u"GFWY", u"18:30"}});
        } else {
            enter(u"EWIDENCJA CZASU PRACY", {{u"GFWE", u"12:30"}, {u"GFWY", u"15:30"}});
            enter(u"EWIDENCJA CZASU PRACY", {{u"GFWE", u"08:15"}, {u"GFWY", u"12:00"}});
        }
        ASSERT_TRUE(succeeded(AnalyzeECPLN(day)));
    }
    ASSERT_TRUE(succeeded(TablePost(cards)));

    const QString path = installation.folder() + u"/card.htm"_s;
    GetKartaECP(wide(path));
    ASSERT_EQ(lastError(), QString());
    const QStringList rows = tableRows(pageIn(path));
    const QString none = u"|--:--|--:--|--:--|--:--|--:--|--:--"_s; // of the kinds from "Gn." on
    EXPECT_THAT(
        rows,
        IsSupersetOf(
            {u"Nazwisko Nowak Anna|Dział|Nr. karty RCP|Nazwa kalendarza Główny"_s,
             u"04-03-2024|P||08:00|16:00|08:00|--:--|PR|R|08:00|18:30|10:30|08:00|--:--|18:30|--:--|08:00|02:30|--:--"_s +
                 none,
             u"05-03-2024|P||08:00|16:00|08:00|--:--|PR|R|08:15|12:00|03:45|08:15|00:15|12:00|--:--|03:45|--:--|--:--"_s +
                 none,
             u"PR|R|12:30|15:30|03:00|12:30|--:--|15:30|00:30|03:00|--:--|--:--"_s + none,
             u"Razem|06:45|08:15|00:15|15:30|00:30|06:45|--:--|--:--"_s + none,
             u"11-03-2024|P|Uw|08:00|16:00|08:00|--:--|||--:--|--:--|--:--|--:--|--:--|--:--|--:--|--:--|--:--|--:--"_s +
                 none,
             u"Razem|168:00|--:--||17:15||00:15||00:30|14:45|02:30|--:--"_s + none,
             u"Suma dni|Ndp|Dp|De|Cn|Ch|Cp|Cs|Cw|Rh|Rw|Op|On|Ma|Uw|Uc|Uo|Un|Us|Ud|Ur|Np|Wu|Bu|Nu"_s,
             u"Razem|168:00|17:15||||||||||||16:00||||||||||"_s}));
    EXPECT_EQ(rows.filter(QRegularExpression(u"^\\d\\d-03-2024"_s)).size(), 31);
}

TEST_F(HostWithCards, PrintsNoMonthThatItHasNotRead) {
    const QString path = installation.folder() + u"/card.htm"_s;
    GetKartaECP(wide(path));
    EXPECT_EQ(lastError(), u"Brak aktualnego zatrudnienia"_s);
    GetEwPrzebiegu(wide(path), 3, 2024, 0, true, true, true);
    EXPECT_EQ(lastError(), u"Brak aktualnego pracownika"_s);
    storeEmployee();
    TableRequery(OpenTable(u"PRACOWNICY", false));
    GetKartaECP(wide(path));
    EXPECT_EQ(lastError(), u"Nie wczytano karty pracy aktualnego zatrudnienia"_s);
    EXPECT_FALSE(QFile::exists(path));
}
