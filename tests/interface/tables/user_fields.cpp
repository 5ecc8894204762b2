/*
 * Checks the fields that users define for the glasses, a table whose rows belong to the current
 * employee. Tests define or change a field, enter rows and read them back as text, mostly after
 * opening the table again, since a changed definition has to reach both the stored values and the
 * open register. They cover computed values, rules that refuse a post, changes of type across
 * firms and processes, required fields and lists of values.
 */
#include "interface/host_with_glasses.h"
#include "support/process.h"

using namespace Qt::StringLiterals;

TEST_F(HostWithPricedGlasses, FieldsAreFilledAndComputed) {
    ASSERT_TRUE(succeeded(TableInsert(glasses)));
    EXPECT_EQ(GetTableFieldAsInteger(glasses, u"Ilosc"), 1);
    SetTableFieldAsFloat(glasses, u"Cena", 249.5);
    SetTableFieldAsInteger(glasses, u"Ilosc", 2);
    ASSERT_TRUE(succeeded(TablePost(glasses)));
    // Razem is computed from the other two: 249.5 * 2 = 499.
    EXPECT_EQ(GetTableFieldAsFloat(glasses, u"Razem"), 499);
    // The new employee becomes the current one and has no glasses; TablePrior goes back to the one
    // whose row was posted.
    hire(u"Lis");
    EXPECT_EQ(TableRecordCount(glasses), 0);
    TablePrior(employees);
    EXPECT_EQ(walk(glasses, u"Razem"), u"499"_s);
}

TEST_F(HostWithPricedGlasses, ATriggerRefusesARow) {
    const auto *beforePost = u"4", *error = u"4", *yes = u"1";
    // The row is refused when DEF holds. {Razem} stands for the row's computed value, and {#Razem}
    // puts it into the message with a comma and two decimals.
    add(OpenTable(u"WYZWALACZE UŻYTKOWNIKA", false), {{u"TABLENAME", u"OKULARY"},
                                                      {u"TRIGGER", beforePost},
                                                      {u"TYPE", error},
                                                      {u"ACTIVE", yes},
                                                      {u"DEF", u"{Razem}>600"},
                                                      {u"KOMUNIKAT", u"Za drogo: {#Razem}"}});
    openGlasses();
    ASSERT_TRUE(succeeded(TableInsert(glasses)));
    SetTableFieldAsFloat(glasses, u"Cena", 249.5);
    SetTableFieldAsInteger(glasses, u"Ilosc", 3);
    // 249.5 * 3 = 748.5 is above 600. The refused row stays in entry, so lowering Ilosc to 2 (499)
    // is enough to post it without another insert.
    EXPECT_FALSE(TablePost(glasses));
    EXPECT_EQ(lastError(), u"Za drogo: 748,50"_s);
    EXPECT_EQ(TableState(glasses), 3);
    SetTableFieldAsInteger(glasses, u"Ilosc", 2);
    EXPECT_TRUE(succeeded(TablePost(glasses)));
}

// An employee's post enters his employment. Who could fill its field then?
TEST_F(HostWithGlasses, WhatPeopleMustFillInIsNotAskedOfRules) {
    const auto *beforePost = u"4", *error = u"4", *yes = u"1";
    add(OpenTable(u"WYZWALACZE UŻYTKOWNIKA", false), {{u"TABLENAME", u"AKTUALNE ZATRUDNIENIE"},
                                                      {u"TRIGGER", beforePost},
                                                      {u"TYPE", error},
                                                      {u"ACTIVE", yes},
                                                      {u"DEF", u"1=1"},
                                                      {u"KOMUNIKAT", u"Pole jest wymagane."}});
    ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    employees = OpenTable(u"PRACOWNICY", false);
    const int employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
    hire(u"Lis");
    // The condition 1=1 holds for any row, yet this one was entered along with the employee. The
    // same rule stops the post below, which somebody makes by hand.
    EXPECT_EQ(TableRecordCount(employments), 1);
    ASSERT_TRUE(
        succeeded(TableEdit(employments) && SetTableFieldAsDate(employments, u"Od", dateOf(2024, 5, 1))));
    EXPECT_FALSE(TablePost(employments));
    EXPECT_EQ(lastError(), u"Pole jest wymagane."_s);
}

// A definition is shared by the firms, so a new type must suit the values of each. Firm 1 holds 3
// and 31-12-2024, firm 2 holds 4 and jutro, and that last word alone blocks the change to a date.
TEST_F(HostWithPricedGlasses, AFieldOfAnotherTypeKeepsWhatWasEnteredInAllFirms) {
    defineField({{u"FIELDNAME", u"Uwaga"}, {u"SIZE", u"20"}});
    openGlasses();
    add(glasses, {{u"Ilosc", u"3"}, {u"Uwaga", u"31-12-2024"}});
    add(OpenTable(u"FIRMY", false), {{u"Nazwa", u"Druga"}});
    goToFirm(2);
    hire(u"Kot");
    add(glasses, {{u"Ilosc", u"4"}, {u"Uwaga", u"jutro"}});
    goToFirm(1);

    const auto *currency = u"3", *date = u"5";
    // Type and name change in one post, and the values must survive both.
    ASSERT_TRUE(succeeded(changeField(u"Ilosc", {{u"FIELDTYPE", currency}, {u"FIELDNAME", u"Sztuk"}})));
    EXPECT_TRUE(
        refusedWith(changeField(u"Uwaga", {{u"FIELDTYPE", date}}),
                    u"Pole \"Uwaga\" zawiera wartość, która nie pasuje do nowego typu: jutro (Druga)"_s));
    // The refused definition is still being edited and has to be given up before the next change.
    TableCancel(OpenTable(u"POLA UŻYTKOWNIKA", false));
    openGlasses();
    EXPECT_EQ(textIn(glasses, u"Sztuk") + u' ' + textIn(glasses, u"Uwaga"), u"3 31-12-2024"_s);
    // A fraction shows that the column really has the new type; Ilosc held whole numbers.
    add(glasses, {{u"Sztuk", u"12,75"}});
    EXPECT_EQ(textIn(glasses, u"Sztuk"), u"12,75"_s);

    goToFirm(2);
    EXPECT_EQ(textIn(glasses, u"Sztuk") + u' ' + textIn(glasses, u"Uwaga"), u"4 jutro"_s);
    // An empty text fits a date, so clearing jutro removes the obstacle.
    ASSERT_TRUE(succeeded(TableEdit(glasses) && SetTableFieldAsString(glasses, u"Uwaga", u"") &&
                          SetTableFieldAsString(glasses, u"Sztuk", u"0,5") && TablePost(glasses)));
    ASSERT_TRUE(succeeded(changeField(u"Uwaga", {{u"FIELDTYPE", date}})));
    openGlasses();
    // Uwaga is empty here and adds nothing to the joined text.
    EXPECT_EQ(textIn(glasses, u"Sztuk") + textIn(glasses, u"Uwaga"), u"0,5"_s);
    goToFirm(1);
    // The first row is the one with the date; the row of 12,75 was added later without any.
    TableFirst(glasses);
    EXPECT_EQ(GetTableFieldAsDate(glasses, u"Uwaga"), dateOf(2024, 12, 31));
}

// The server would take the former text for 11 May.
TEST_F(HostWithPricedGlasses, WhoHasTheRegisterOpenMeanwhileWritesTheNewType) {
    defineField({{u"FIELDNAME", u"Odbior"}, {u"SIZE", u"20"}});
    openGlasses();
    add(glasses, {{u"Odbior", u"31-12-2024"}});
    // This second row makes the filter Ilosc=1 below tell something: if it were lost, two rows
    // would be counted. The first row has Ilosc 1 by default.
    add(glasses, {{u"Ilosc", u"2"}});
    ApiFinalize();
    // The other process stops before each change of type, to a date and then back to text.
    // awaitPause waits for that stop, goOn releases it and awaitStep waits until the change is
    // stored, so this process decides what it has open at that moment.
    Process administrator([this](const auto &finishedStep) {
        if (!connect() || logInAsAdministrator() != 1 || !ConnectDaneX(1))
            throw std::runtime_error(lastError().toStdString());
        const auto *text = u"0", *date = u"5";
        for (const auto *type : {date, text}) {
            Process::pause();
            if (!changeField(u"Odbior", {{u"FIELDTYPE", type}}))
                throw std::runtime_error(lastError().toStdString());
            finishedStep();
        }
    });
    administrator.awaitPause();
    // ApiFinalize has ended this process's session, so it is set up anew and the tables are opened
    // while Odbior is still text.
    HostAtWork::SetUp();
    employees = OpenTable(u"PRACOWNICY", false);
    glasses = OpenTable(u"OKULARY", false);
    TableFilter(glasses, u"Ilosc=1", u"");
    ASSERT_EQ(walk(glasses, u"Odbior"), u"31-12-2024"_s);

    administrator.goOn();
    ASSERT_TRUE(administrator.awaitStep());
    const auto enter = [this](const char16_t *value) {
        return TableEdit(glasses) && SetTableFieldAsString(glasses, u"Odbior", value);
    };
    // Editing starts after the change, so the entry is read as day, month, year although the
    // register was opened with a text field. Style 112 gives yyyymmdd, which leaves no doubt about
    // the order.
    ASSERT_TRUE(succeeded(enter(u"05-11-2024") && TablePost(glasses)));
    EXPECT_EQ(onCompany(u"SELECT CONVERT(varchar, Odbior, 112) FROM OKULARY WHERE Ilosc=1"_s),
              QStringList{u"20241105"_s});
    EXPECT_EQ(TableRecordCount(glasses), 1) << "the filter";

    // Here editing starts before the change, so the post has to be refused. Only cancelling and
    // reading the table again brings in the new type, after which a word like jutro is accepted.
    ASSERT_TRUE(succeeded(enter(u"06-11-2024")));
    administrator.awaitPause();
    administrator.goOn();
    ASSERT_TRUE(administrator.awaitStep());
    EXPECT_TRUE(refusedWith(TablePost(glasses),
                            u"Pole \"Odbior\" ma już inny typ. Anuluj zmiany i otwórz rejestr ponownie"_s));
    TableCancel(glasses);
    TableRequery(glasses);
    EXPECT_EQ(textIn(glasses, u"Odbior"), u"05-11-2024"_s);
    EXPECT_TRUE(succeeded(enter(u"jutro") && TablePost(glasses)));
}

// The condition is the one by which people make a field required.
TEST_F(HostWithPricedGlasses, ZeroIsAnEntryInARequiredField) {
    const auto *time = u"6", *date = u"5";
    defineField({{u"FIELDNAME", u"Odbior"}, {u"FIELDTYPE", time}});
    defineField({{u"FIELDNAME", u"Od"}, {u"FIELDTYPE", date}});
    const std::pair<const char16_t *, const char16_t *> fields[] = {
        {u"Cena", u"0"}, {u"Ilosc", u"0"}, {u"Odbior", u"0:00"}, {u"Od", u"31-12-2024"}};
    // The doubled quotes become single ones in DEF, giving {Cena} = '' for instance. The date is
    // told by the 3 its value begins with and is compared with 30.12.1899, day zero of OLE dates.
    // SQL Server takes '' for 0 beside an integer, so an entered zero could pass for a missing
    // one.
    for (const auto &[field, value] : fields)
        onCommon(
            QStringLiteral("INSERT INTO USERTRIGGERS (TABLENAME, [TRIGGER], DEF, ACTIVE, KOMUNIKAT, [TYPE]) "
                           "VALUES ('OKULARY', 4, 'SELECT 1 WHERE {%1} = ''%2'' ', 1, "
                           "'Pole \"%1\" jest wymagane.', 4)")
                .arg(QString::fromUtf16(field), value[0] == u'3' ? u"30.12.1899" : u""));
    openGlasses();
    // Ilosc would otherwise start with its default of 1 and never be missed.
    ASSERT_TRUE(succeeded(TableInsert(glasses) && SetTableFieldClear(glasses, u"Ilosc")));
    // Each post names the first field still missing, in the order the rules were inserted; filling
    // it leads to the next. After four refusals the row is complete.
    for (const auto &[field, value] : fields) {
        EXPECT_TRUE(
            refusedWith(TablePost(glasses), u"Pole \"%1\" jest wymagane."_s.arg(QString::fromUtf16(field))));
        ASSERT_TRUE(succeeded(SetTableFieldAsString(glasses, field, value)));
    }
    EXPECT_TRUE(succeeded(TablePost(glasses)));
}

TEST_F(HostWithPricedGlasses, RowsKeepTheirTextsWhenOneLeavesTheListOfValues) {
    const auto *smallInteger = u"2";
    defineField({{u"FIELDNAME", u"Stan"}, {u"FIELDTYPE", smallInteger}});
    const int lists = OpenIntTable(u"ComboInitT", false);
    // A row holds the position of its text, counted from 0: 2 is używane and 0 is nowe.
    add(lists,
        {{u"TABLENAME", u"OKULARY"}, {u"FIELDNAME", u"Stan"}, {u"STRINGS", u"nowe|pęknięte|używane|"}});
    openGlasses();
    add(glasses, {{u"Stan", u"2"}});
    add(glasses, {{u"Stan", u"0"}});
    const auto change = [&](const char16_t *texts) {
        return TableEdit(lists) && SetTableFieldAsString(lists, u"STRINGS", texts) && TablePost(lists);
    };
    const auto shown = [&] {
        openGlasses();
        return walk(glasses, u"Stan");
    };
    // Without pęknięte, używane moves from position 2 to 1. A row left at 2 would point past the
    // end of the list.
    ASSERT_TRUE(succeeded(change(u"nowe|używane|")));
    EXPECT_EQ(shown(), u"używane,nowe"_s);
    // A new text in the place of a vanished one counts as its new name, so nowe turns into świeże.
    ASSERT_TRUE(succeeded(change(u"świeże|używane|inne|")));
    EXPECT_EQ(shown(), u"używane,świeże"_s);
    // Both remaining texts were in the list before, so używane has no successor. The message names
    // the employee whose row uses it.
    EXPECT_TRUE(refusedWith(change(u"świeże|inne|"), u"Wartość \"używane\" jest używana (Żuraw)"_s));
    TableCancel(lists);

    const auto *text = u"0";
    // The rows must take over the text they show, not the number behind it.
    ASSERT_TRUE(succeeded(changeField(u"Stan", {{u"FIELDTYPE", text}, {u"SIZE", u"20"}})));
    EXPECT_EQ(shown(), u"używane,świeże"_s);
}
