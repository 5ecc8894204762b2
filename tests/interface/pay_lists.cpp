#include "interface/table_host.h"

#include <QDate>

using namespace Qt::StringLiterals;

namespace {

dadeve_date dateOf(int year, int month, int day) {
    return dadeve_date(QDate(1899, 12, 30).daysTo(QDate(year, month, day)));
}

// Nowak earns 5,000.00 from the start of 2024. A definition has his pay and a bonus of a tenth of it.
class HostWithPayLists : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        bonus = addComponent(u"Premia", 41, 0, u"[%1]*0.1"_s.arg(basicPay));
        const int employees = OpenTable(u"PRACOWNICY", false);
        const int contracts = OpenTable(u"UMOWY O PRACĘ", false);
        ASSERT_TRUE(succeeded(TableInsert(employees) &&
                              SetTableFieldAsString(employees, u"Nazwisko", u"Nowak") &&
                              SetTableFieldAsString(employees, u"Imie", u"Anna") && TablePost(employees) &&
                              UmPracaBeforeInsert(0) && TableInsert(contracts) &&
                              SetTableFieldAsDate(contracts, u"Data_zawarcia_umowy", dateOf(2024, 1, 1)) &&
                              SetTableFieldAsFloat(contracts, u"X_01Zadany", 5000) && TablePost(contracts)));
        define(u"Główna", basicPay, bonus);
        const int registers = OpenTable(u"REJESTRY LIST PŁAC", false);
        ASSERT_TRUE(succeeded(TableInsert(registers) &&
                              SetTableFieldAsString(registers, u"Nazwa", u"Płace") && TablePost(registers)));
        openLists();
    }

    static int addComponent(const dadeve_char *name, int kind, int sources, const QString &formula = {}) {
        const int components = OpenTable(u"SKŁADNIKI", false);
        EXPECT_TRUE(succeeded(TableInsert(components) && SetTableFieldAsString(components, u"Nazwa", name) &&
                              SetTableFieldAsInteger(components, u"Kod_RSK", kind) &&
                              SetTableFieldAsInteger(components, u"Kod_POB", sources) &&
                              SetTableFieldAsString(components, u"Definicja", wide(formula)) &&
                              TablePost(components)));
        return GetTableFieldAsInteger(components, u"X_I");
    }

    // Of two components, in the first two slots.
    static int define(const dadeve_char *name, int first, int second) {
        const int definitions = OpenTable(u"DEFINICJE LIST PŁAC", false);
        const char columns[200] = {1, 2};
        EXPECT_TRUE(
            succeeded(TableInsert(definitions) && SetTableFieldAsString(definitions, u"Nazwa", name) &&
                      SetTableFieldAsBoolean(definitions, u"X_MAIN", true) &&
                      SetTableFieldAsInteger(definitions, u"X_ISkl01", first) &&
                      SetTableFieldAsInteger(definitions, u"X_ISkl02", second) &&
                      SetTableFieldAsBytes(definitions, u"X_Indeks", columns) && TablePost(definitions)));
        return GetTableFieldAsInteger(definitions, u"X_I");
    }

    void openLists() {
        lists = OpenTable(u"LISTY PŁAC", false);
        positions = OpenTable(u"POZYCJE LISTY", false);
        ASSERT_TRUE(lists != 0 && positions != 0 &&
                    OpenTable(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)", false) != 0);
    }

    // With Nowak on it, and computed. Gives its X_I.
    int payList(int year, int month, int day, int definition = 0, int corrected = 0) const {
        EXPECT_TRUE(succeeded(
            TableInsert(lists) && SetTableFieldAsDate(lists, u"Data_wyplaty", dateOf(year, month, day)) &&
            (definition == 0 || SetTableFieldAsInteger(lists, u"X_IDefList", definition)) &&
            (corrected == 0 || (SetTableFieldAsBoolean(lists, u"Korekta2", true) &&
                                SetTableFieldAsInteger(lists, u"X_IKorLista2", corrected))) &&
            TablePost(lists)));
        EXPECT_EQ(WstawPracownikaNaListe(false), 1) << lastError().toStdString();
        compute();
        return GetTableFieldAsInteger(lists, u"X_I");
    }
    void compute() const {
        PrzeliczPozListy(GetTableFieldAsInteger(positions, u"X_I"));
        EXPECT_EQ(lastError(), QString());
    }
    bool goTo(int list) const { return TableLocate(lists, u"X_I", variant(list), false); }

    // The computed values of the current position: "5000 500".
    static QString amounts() {
        PreparePozList(0);
        QStringList texts;
        for (int number = 1; number <= GetPozList(0, 0, nullptr); ++number)
            texts += QString::number(GetPozList(computedValue, number, nullptr), 'g', 12);
        return texts.join(u' ');
    }
    static constexpr int computedValue = 107;

    int basicPay = 0, bonus = 0, lists = 0, positions = 0;
};

} // namespace

TEST_F(HostWithPayLists, HePaysFixesAnAmountAndCorrectsIt) {
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(
        succeeded(TableEdit(firms) && SetTableFieldAsBoolean(firms, u"RemExpl", true) && TablePost(firms)));

    const int march = payList(2024, 4, 10);
    const std::pair<const dadeve_char *, QStringView> fields[] = {
        {u"Numer", u"1/24"},    {u"Od", u"01-03-2024"},   {u"Do", u"31-03-2024"},
        {u"Okres", u"03-2024"}, {u"IdeZUS", u"01042024"},
    };
    for (const auto &[name, text] : fields)
        EXPECT_EQ(textIn(lists, name), text.toString());
    EXPECT_EQ(WstawPracownikaNaListe(false), 0);
    EXPECT_EQ(amounts(), u"5000 500"_s);
    PreparePozList(2);
    EXPECT_TRUE(
        textIn(OpenTable(u"WYJAŚNIENIA POZYCJI LISTY", false), u"Wyjasnienia").contains(u"days00=21|"));

    PrzeliczPozListy(99);
    EXPECT_EQ(lastError(), u"Nie znaleziono pozycji listy (PrzeliczPozListy(99))"_s);
    EXPECT_EQ(GetPozList(computedValue, 3, nullptr), -1);
    EXPECT_EQ(amounts(), u"5000 500"_s);

    ApiFinalize();
    HostAtWork::SetUp();
    openLists();
    ASSERT_TRUE(goTo(march));
    EXPECT_EQ(amounts(), u"5000 500"_s);

    // The bonus is typed in, and stays.
    PreparePozList(1);
    ASSERT_TRUE(succeeded(TableEdit(positions)));
    SetPozList(2, 0, 800, 1);
    PreparePozList(3);
    ASSERT_TRUE(succeeded(TablePost(positions)));
    compute();
    EXPECT_EQ(amounts(), u"5000 800"_s);

    const int lastBonus = addComponent(u"Poprzednia premia", 41, 0, u"dskl(%1,1,1)"_s.arg(bonus));
    payList(2024, 5, 10, define(u"Po miesiącu", basicPay, lastBonus));
    EXPECT_EQ(amounts(), u"5000 800"_s);

    payList(2024, 5, 20, 0, march);
    EXPECT_EQ(amounts(), u"0 -300"_s);
    ASSERT_TRUE(goTo(march));
    EXPECT_TRUE(refusedWith(TableEdit(positions), u"Pozycja jest skorygowana"_s));
    EXPECT_EQ(amounts(), u"5000 800"_s);
}

TEST_F(HostWithPayLists, HisListsFollowWhatOtherUsersDefine) {
    const auto elsewhere = [this](const QString &statement) {
        onCommon(statement + u"; UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    };
    payList(2024, 4, 10);
    EXPECT_EQ(amounts(), u"5000 500"_s);
    elsewhere(u"UPDATE DEFLIST SET X_Indeks=CAST(0x0201 AS BINARY(200))"_s);
    EXPECT_EQ(amounts(), u"500 5000"_s);

    // While he edits a position, which is stored first.
    ASSERT_TRUE(succeeded(TableEdit(positions) && SetTableFieldAsInteger(positions, u"X_Lp", 7)));
    elsewhere(u"UPDATE DEFLIST SET X_Indeks=CAST(0x01 AS BINARY(200))"_s);
    EXPECT_EQ(amounts(), u"5000"_s);
    EXPECT_TRUE(succeeded(TablePost(positions)));
    EXPECT_EQ(GetTableFieldAsInteger(positions, u"X_Lp"), 7);

    onCompany(
        u"INSERT INTO Rejestr (Nazwa, Uklad_numeru, Pierwszy, W_roku) VALUES ('Inny', '00/RRRR', 5, 2024)"_s);
    elsewhere(u"INSERT INTO DEFLIST (Nazwa, X_ISkl01, X_Indeks) "
              u"VALUES ('Inna', %1, CAST(0x01 AS BINARY(200)))"_s.arg(bonus));
    ASSERT_TRUE(succeeded(TableInsert(lists) &&
                          SetTableFieldAsDate(lists, u"Data_wyplaty", dateOf(2024, 5, 10)) &&
                          SetTableFieldAsInteger(lists, u"X_IDefList", 2) &&
                          SetTableFieldAsInteger(lists, u"X_IRejestr", 2) && TablePost(lists)));
    EXPECT_EQ(textIn(lists, u"Numer"), u"05/2024"_s);
}

TEST_F(HostWithPayLists, HeDeletesAListWithThePositionsThatHisFilterHides) {
    payList(2024, 4, 10);
    TableFilter(positions, u"[Nazwisko]='Lis'", u"");
    EXPECT_TRUE(succeeded(TableDelete(lists)));
    EXPECT_EQ(onCompany(u"SELECT COUNT(*) FROM NPOZLIST"_s), QStringList{u"0"_s});
}
