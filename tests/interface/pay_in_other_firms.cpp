// Whoever pays, and in whichever firms the session has been before, a list comes to the same.

#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

// Two clients of one accountant, the second with definitions of his own. Everything has the same numbers in
// both: the employee, the list, the components, the fields. Only what they say differs.
class HostBetweenFirms : public HostWhoPays {
protected:
    struct Client {
        int firm;
        const dadeve_char *bonus, *roundsTaxBase, *roundsTax, *formulaOfRelief;
        double pay, accidentRate;
        int sickPay;
    };

    void SetUp() override {
        HostWhoPays::SetUp();
        constexpr int daysOfSickness = 43, sickPay = 47, workingDaysOfSickness = 135;
        std::vector<int> fields = usualFields;
        fields.insert(fields.end(), {daysOfSickness, sickPay, workingDaysOfSickness});
        define(u"Płace", {addComponent(u"Zasadnicza", 1, 1), addComponent(u"Premia", 41, 0, u"100"_s)},
               inOrder(fields));
        const int firms = OpenTable(u"FIRMY", false);
        ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                              SetTableFieldAsBoolean(firms, u"LocalDef", true) && TablePost(firms)));
        employ({1, u"1000", u"true", u"2", u"", 6000, 1.67, 80});
        ASSERT_TRUE(succeeded(ConnectDaneX(2)));
        employ({2, u"555.55", u"false", u"0", u"250", 7300.15, 0.93, 100});
    }

    static void change(const dadeve_char *table, const dadeve_char *key, dadeve_variant value,
                       const dadeve_char *column, const dadeve_char *text) {
        const int handle = OpenTable(table, false);
        ASSERT_TRUE(succeeded(TableLocate(handle, key, value, false) && TableEdit(handle) &&
                              SetTableFieldAsString(handle, column, text) && TablePost(handle)));
    }

    static void setOption(const dadeve_char *section, const dadeve_char *key, const dadeve_char *value) {
        const int options = OpenTable(u"USTAWIENIA PÓL SYSTEMOWYCH", false);
        SetTableParam(options, u"Section", variant(section));
        TableRequery(options);
        change(u"USTAWIENIA PÓL SYSTEMOWYCH", u"KEY", variant(key), u"VALUE", value);
    }

    // Somebody in the connected firm, who was ill for a week in October 2025.
    void employ(const Client &client) {
        constexpr int taxRelief = 81;
        const int firms = OpenTable(u"FIRMY", false);
        ASSERT_TRUE(succeeded(TableLocate(firms, u"X_I", variant(client.firm), false) && TableEdit(firms) &&
                              SetTableFieldAsFloat(firms, u"Skladka_wypadkowa", client.accidentRate) &&
                              SetTableFieldAsInteger(firms, u"Proc_chor", client.sickPay) &&
                              TablePost(firms)));
        change(u"SKŁADNIKI", u"Nazwa", variant(u"Premia"), u"Definicja", client.bonus);
        change(u"POLA SYSTEMOWE", u"X_I", variant(taxRelief), u"Definicja", client.formulaOfRelief);
        setOption(u"PodstOpodat", u"zaokr_podst", client.roundsTaxBase);
        setOption(u"PodatDoch", u"jak_zaokr_pod", client.roundsTax);
        addRegister();
        hireBorn(1985, client.pay);
        const int notes = OpenTable(u"KARTA ZASIŁKOWA", false);
        ASSERT_TRUE(succeeded(TableInsert(notes) &&
                              SetTableFieldAsDate(notes, u"OKRES_OD", dateOf(2025, 10, 6)) &&
                              SetTableFieldAsDate(notes, u"OKRES_DO", dateOf(2025, 10, 10)) &&
                              SetTableFieldAsString(notes, u"SERIA", u"ZA") &&
                              SetTableFieldAsString(notes, u"NR", u"1") && TablePost(notes)));
        openLists();
        payList(dateOf(2025, 10, 31));
    }

    // What the firm's list comes to when it is computed now, while the host looks at the other one.
    QString computedIn(int firm) {
        EXPECT_TRUE(succeeded(ConnectDaneX(firm)));
        openLists();
        EXPECT_TRUE(TableLocate(OpenTable(u"FIRMY", false), u"X_I", variant(3 - firm), false));
        compute();
        return amounts();
    }

    void beginAgain() {
        ApiFinalize();
        ASSERT_TRUE(connect() && logInAsAdministrator());
    }
};

} // namespace

TEST_F(HostBetweenFirms, PaysAsInASessionThatKnowsOneFirmOnly) {
    QStringList alone;
    for (const int firm : {1, 2}) {
        beginAgain();
        alone += computedIn(firm);
    }
    for (const int first : {1, 2}) {
        beginAgain();
        for (const int firm : {first, 3 - first, first})
            EXPECT_EQ(computedIn(firm), alone[firm - 1]) << "firm " << firm << ", begun in " << first;
    }
}

TEST_F(HostBetweenFirms, PaysInTheCopyOfAFirmAsInTheFirm) {
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(TableLocate(firms, u"X_I", variant(2), false));
    TableSaveRecord(firms);
    TableSetFromBufInsert(firms);
    ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Trzecia") &&
                          TablePost(firms)));
    EXPECT_EQ(GetTableFieldAsInteger(firms, u"X_I"), 3);
    QStringList paid;
    for (const int firm : {2, 3}) {
        ASSERT_TRUE(succeeded(ConnectDaneX(firm)));
        if (firm == 3)
            addRegister();
        hireBorn(1985, 5000);
        openLists();
        payList(dateOf(2025, 11, 28));
        paid += amounts();
    }
    EXPECT_EQ(paid[1], paid[0]);
    EXPECT_TRUE(paid[0].startsWith(u"5000 555.55 "_s)) << paid[0].toStdString();
}

namespace {

// Two employers share the firm's database. Each pays by his own row of "FIRMY".
class HostOfEmployers : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        for (const dadeve_char *option : {u"Pracodawcy", u"PracAsFirm"})
            WriteProgramIniBool(u"Zaawansowane", option, 1);
        ASSERT_TRUE(succeeded(ConnectDaneX(1)));
        const int firms = OpenTable(u"FIRMY", false);
        ASSERT_TRUE(succeeded(TableEdit(firms) && SetTableFieldAsFloat(firms, u"Skladka_wypadkowa", 1.67) &&
                              TablePost(firms)));
        ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Córka") &&
                              SetTableFieldAsString(firms, u"Nazwa_1", u"Córka sp. z o.o.") &&
                              SetTableFieldAsFloat(firms, u"Skladka_wypadkowa", 3.33) &&
                              SetTableFieldAsBoolean(firms, u"NieNalFGSP", true) && TablePost(firms)));
        parent = addEmployer(u"Matka", 1);
        daughter = addEmployer(u"Córka", 2);
        define(u"Płace", {addComponent(u"Zasadnicza", 1, 1)}, inOrder(usualFields));
        addRegister();
    }

    static int addEmployer(const dadeve_char *name, int firm) {
        const int employers = OpenTable(u"PRACODAWCY", false);
        EXPECT_TRUE(succeeded(TableInsert(employers) &&
                              SetTableFieldAsString(employers, u"Pracodawca", name) &&
                              SetTableFieldAsInteger(employers, u"X_IFirma", firm) && TablePost(employers)));
        return GetTableFieldAsInteger(employers, u"X_I");
    }

    static void choose(int employer) {
        SetMainPcdIde(employer, false);
        EXPECT_EQ(lastError(), QString());
    }

    int parent = 0, daughter = 0;
};

} // namespace

TEST_F(HostOfEmployers, PaysByTheRatesOfWhoeverEmploys) {
    constexpr int accidentInsurance = 38, guaranteeFund = 115;
    const struct {
        const char *what;
        int employer;
        double accidents, guaranteed;
    } cases[] = {{"parent", parent, 83.50, 5}, {"daughter", daughter, 166.50, 0}};
    for (const auto &row : cases) {
        choose(row.employer);
        openLists();
        hireBorn(1985, 5000);
        const int list = payList(dateOf(2025, 10, 31));
        for (const int chosen : {row.employer, 0}) {
            choose(chosen);
            SCOPED_TRACE(testing::Message() << row.what << ", while " << chosen << " is chosen");
            ASSERT_TRUE(goTo(list));
            compute();
            PreparePozList(0);
            EXPECT_DOUBLE_EQ(valueOf(accidentInsurance), row.accidents);
            EXPECT_DOUBLE_EQ(valueOf(guaranteeFund), row.guaranteed);
        }
    }
}

TEST_F(HostOfEmployers, NamesTheChosenEmployerOnTransfers) {
    choose(daughter);
    const int transfers = OpenTable(u"PRZELEWY", false);
    ASSERT_TRUE(succeeded(TableInsert(transfers)));
    EXPECT_EQ(textIn(transfers, u"Nazwa_zleceniodawcy_1"), u"Córka sp. z o.o."_s);
}

TEST_F(HostOfEmployers, StaysWithTheOneWhoseRowsItSeesWhileAModuleIsFreed) {
    choose(parent);
    hire(u"Lis", u"Ewa");
    ASSERT_TRUE(FreeDataModule(u"JData"));
    SetMainPcdIde(daughter, false);
    EXPECT_EQ(lastError(), u"Brak modułu danych (SetMainPcdIde(2))"_s);
    ASSERT_TRUE(CreateDataModule(u"JData"));
    EXPECT_EQ(walk(OpenTable(u"PRACOWNICY", false), u"Nazwisko"), u"Lis"_s);
}

TEST_F(HostWhoPays, ADefinitionStaysWhileAnotherFirmPaysByIt) {
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(succeeded(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                          TablePost(firms) && ConnectDaneX(2)));
    define(u"Płace", {addComponent(u"Zasadnicza", 1, 1)});
    addRegister();
    openLists();
    ASSERT_TRUE(succeeded(TableInsert(lists) &&
                          SetTableFieldAsDate(lists, u"Data_wyplaty", dateOf(2025, 10, 31)) &&
                          TablePost(lists) && ConnectDaneX(1)));
    EXPECT_FALSE(TableDelete(OpenTable(u"DEFINICJE LIST PŁAC", false)));
    EXPECT_TRUE(lastError().contains(u"(Druga)")) << lastError().toStdString();
}

TEST_F(HostWhoPays, ABankStaysWhileSomebodyOfAnotherFirmHasHisAccountThere) {
    const int firms = OpenTable(u"FIRMY", false), banks = OpenTable(u"BANKI", false);
    ASSERT_TRUE(succeeded(TableInsert(banks) && SetTableFieldAsString(banks, u"Nazwa", u"Bank") &&
                          SetTableFieldAsString(banks, u"Nr_banku", u"10101010") && TablePost(banks) &&
                          TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Druga") &&
                          SetTableFieldAsBoolean(firms, u"LocalDef", true) && TablePost(firms) &&
                          ConnectDaneX(2)));
    hire(u"Lis", u"Ewa");
    const auto setBank = [](int bank) {
        OpenTable(u"PRACOWNICY", false);
        const int accounts = OpenTable(u"RACHUNKI BANKOWE PRACOWNIKÓW", false);
        return TableEdit(accounts) && SetTableFieldAsInteger(accounts, u"X_IBank1", bank) &&
               TablePost(accounts);
    };
    ASSERT_TRUE(succeeded(setBank(GetTableFieldAsInteger(banks, u"X_I")) && ConnectDaneX(1)));
    EXPECT_TRUE(refusedWith(TableDelete(banks),
                            u"Tej pozycji nie można usunąć, gdyż jest ona używana 1 raz w tabelach:\r\n"
                            "RACHUNKI BANKOWE PRACOWNIKÓW (Druga).[X_IBank1] (1)"_s));
    ASSERT_TRUE(succeeded(ConnectDaneX(2) && setBank(0) && ConnectDaneX(1)));
    EXPECT_TRUE(succeeded(TableDelete(banks)));
}
