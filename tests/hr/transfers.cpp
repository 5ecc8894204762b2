/*
 * Checks the transfers module on a database: the defaults of a new order, the packages in which
 * orders gather, the messages to a window, the list for the bank, and the orders made for ZUS, tax
 * and PPK. The fixture sets the date, the firm's data and its bank account before it opens the
 * transfers, since new orders take their defaults from them. Tests change rows through PrzDM's
 * shared tables, whose current row, filter and unfinished edit last from one step to the next.
 * Most results are read back with SQL, which such a filter can't narrow.
 */
#include "foundation/messages.h"
#include "hr/transfers_module.h"
#include "main/data.h"
#include "modules/session.h"
#include "payroll/definition_tables.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "support/zloty.h"
#include "tables/field_crypt.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>
#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

// The transfers are open as in a host, in March 2024. The firm pays from "Główny".
class Transfers : public Session {
protected:
    using Values = std::initializer_list<std::pair<QStringView, Variant>>;

    void SetUp() override {
        Session::SetUp();
        mainCurDate = encodeDate(2024, 3, 15);
        setFirm({{u"Nazwa_1", u"Żuraw"}, {u"NIP", u"525-22-48-481"}, {u"KontoZus", ownZusAccount}});
        DM->BankAccT->Reopen();
        // The firm's account row is already there and only gets its number here.
        DM->BankAccT->Edit();
        DM->BankAccT[u"Konto"].SetAsString(mainAccount);
        DM->BankAccT->Post();
        PrzDM->NPrzelewT->Reopen();
    }

    // Writes the values straight into FIRM, one UPDATE for each column and without a condition, so
    // each row of the table gets them. FirmT is reopened afterwards because it would go on showing
    // the old values.
    static void setFirm(Values values) {
        for (const auto &[column, value] : values)
            ExecQuery(u"UPDATE FIRM SET [%1]=:Value"_s.arg(column), {{u"Value"_s, value}}, true, 60);
        DM->FirmT->ForceReopen();
    }

    // A transfer that nothing is missing in. Gives its X_I.
    static int order(int kind, Values values = {}) {
        RADOTable &transfers = *PrzDM->NPrzelewT;
        transfers.Insert();
        // If Post throws, the row would stay in the middle of its insertion and disturb the next
        // step, so it is cancelled on every way out.
        const Finally leaveNothingHalfDone([&] { transfers.Cancel(); });
        transfers[u"X_IRodzPrzel"].SetAsInteger(kind);
        transfers[u"Kwota"].SetAsCurrency(zl(100));
        transfers[u"Tytulem_1"].SetAsString(u"Zaliczka"_s);
        // The given values come last and so replace the ones above, for example an amount of 0
        // instead of 100.
        for (const auto &[name, value] : values)
            transfers.FieldByName(name).SetValue(value);
        transfers.Post();
        return transfers[u"X_I"].AsInteger();
    }

    // Each row as its values joined by "|".
    static QStringList stored(const QString &select, bool common = false) {
        QStringList rows;
        // The query lives as long as the loop. The flag common chooses the database that the firms
        // share.
        for (const auto query = ParseSQL(select, common, 60); !query->Eof(); query->Next()) {
            QStringList values;
            for (const TField *field : query->Fields())
                values += field->AsString();
            rows += values.join(u'|');
        }
        return rows;
    }
    static QStringList packages() {
        // Gives name, number, count of transfers and count of Rodzaje rows. "24-03-15
        // Główny|0|2|1" is thus a package without a number that holds two transfers of one kind.
        return stored(
            u"SELECT P.[Nazwa], P.[Numer], (SELECT COUNT(*) FROM NPrzelew WHERE [X_IPaczka]=P.[X_I]), "
            u"(SELECT COUNT(*) FROM Rodzaje WHERE [X_IPaczka]=P.[X_I]) FROM Paczka P ORDER BY P.[X_I]"_s);
    }

    // Gives the message of the failure, or an empty text when the work went through. Only
    // Exception is caught, so a failure of another type still ends the test.
    static QString failureOf(const std::function<void()> &work) {
        try {
            work();
            return {};
        } catch (const Exception &failure) {
            return failure.message();
        }
    }

    const QString mainAccount = u"94 1090 1522 0000 0000 5225 5177"_s;
    const QString ownZusAccount = u"94109015220000000052255177"_s;
};

} // namespace

TEST_F(Transfers, ANewOrderBeginsWithTheFirmAndTheMonthBefore) {
    // The tax period is the month before: January 2021 gives month 12 of year 20, and March 2004
    // gives 02 of year 4. Deklaracja holds the current month instead, written with the year first
    // in 2004 and the month first in 2021.
    const struct {
        TDateTime today;
        QString defaults;
    } cases[] = {
        {encodeDate(2004, 3, 15), u"51|200403|4|02"_s},
        {encodeDate(2021, 1, 15), u"US|012021|20|12"_s},
    };
    for (const auto &[today, defaults] : cases) {
        // The date has to be set before Insert, which is where the defaults are filled in.
        mainCurDate = today;
        PrzDM->NPrzelewT->Insert();
        QStringList values;
        for (const QStringView name : {u"Nr_rachunku_ZUS", u"Deklaracja", u"Rok", u"Nr_okresu"})
            values += PrzDM->NPrzelewT->FieldByName(name).AsString();
        EXPECT_EQ(values.join(u'|'), defaults);
        EXPECT_EQ(PrzDM->NPrzelewT[u"NIP_platnika"].AsString(), u"5252248481"_s);
        QString account;
        EXPECT_TRUE(PrzDM->ZleceniodawcaIBAN(*PrzDM->NPrzelewT, account));
        EXPECT_EQ(account, mainAccount);
        PrzDM->NPrzelewT->Cancel();
    }
}

TEST_F(Transfers, GatherInPackages) {
    order(3);
    const int other = order(3);
    order(4, {{u"Data", encodeDate(2024, 3, 16)}});
    EXPECT_THAT(packages(), ElementsAre(u"24-03-15 Główny|0|2|1"_s, u"24-03-16 Główny|0|1|1"_s));

    // The host is editing a transfer of the package that he moves, and doesn't see the other one.
    RADOTable &moved = *PrzDM->PaczkaT;
    // The filter keeps the second transfer out of the open table, and the first one is left in an
    // unsaved edit, so the package has to deal with both when it moves.
    PrzDM->NPrzelewT->SetFilter({}, u"[X_I]<>%1"_s.arg(other));
    PrzDM->NPrzelewT->First();
    PrzDM->NPrzelewT->Edit();
    PrzDM->NPrzelewT[u"Kwota"].SetAsCurrency(zl(5));
    ASSERT_TRUE(moved.Locate(u"Nazwa"_s, u"24-03-15 Główny"_s));
    moved.Edit();
    moved[u"Data"].SetAsDateTime(encodeDate(2024, 3, 20));
    moved.Post();
    PrzDM->NPrzelewT->RestoreFilter();
    // The unsaved 5 was stored along with the new day, and the hidden transfer moved too. The one
    // of the other package keeps its 16th.
    EXPECT_THAT(stored(u"SELECT DAY([Data]), [Kwota] FROM NPrzelew ORDER BY [X_I]"_s),
                ElementsAre(u"20|5"_s, u"20|100"_s, u"16|100"_s));
    EXPECT_EQ(PrzDM->paczkaNazwa(), u"2024-03-20 Główny"_s);

    // Only the moved package holds transfers of kind 3. It outlives the first deletion and goes
    // with its last transfer, together with its row in Rodzaje.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(PrzDM->NPrzelewT->Locate(u"X_IRodzPrzel"_s, 3));
        PrzDM->NPrzelewT->Delete();
        EXPECT_EQ(packages().size(), i == 0 ? 2 : 1);
    }
    EXPECT_THAT(packages(), ElementsAre(u"24-03-16 Główny|0|1|1"_s));
    EXPECT_THAT(stored(u"SELECT COUNT(*) FROM Rodzaje"_s), ElementsAre(u"1"_s));
    EXPECT_EQ(PrzDM->PaczkaT->RecordCount(), 1);
}

TEST_F(Transfers, APackageHasItsListNumberAndAccount) {
    order(3);
    order(3, {{u"X_ILista", 12}});
    {
        // The number counts only inside this block, so the order after it falls back to 0.
        const QScopedValueRollback numbered(PrzDM->NrPaczki, 2);
        order(3, {{u"X_ILista", 12}});
    }
    order(3, {{u"Nr_rachunku_zleceniodawcy", u"10901522-1"}, {u"ZLk", Variant()}}); // no account of the firm
    // The four orders differ in list, number or account, so each gets a package of its own. A
    // numbered package drops the list, hence 0|2 for the third although it was given list 12, and
    // X_IWCiezar is 0 for an account that isn't the firm's.
    EXPECT_THAT(stored(u"SELECT [X_ILista], [Numer], [X_IWCiezar] FROM Paczka ORDER BY [X_I]"_s),
                ElementsAre(u"0|0|1"_s, u"12|0|1"_s, u"0|2|1"_s, u"0|0|0"_s));
    PrzDM->PaczkaT->Locate(u"X_ILista"_s, 12);
    EXPECT_EQ(PrzDM->paczkaNazwa(), u"2024-03-15 Główny [12]"_s);
    PrzDM->PaczkaT->Locate(u"Numer"_s, 2);
    // The star tells a package number from a list number, which stands in the brackets alone.
    EXPECT_EQ(PrzDM->paczkaNazwa(), u"2024-03-15 Główny [*2]"_s);
}

TEST_F(Transfers, APackageMovesOnlyWithAllThatItHolds) {
    const int transfer = order(3, {{u"Nr_rachunku_zleceniodawcy", u"10901522-1"}, {u"ZLk", Variant()}});
    const auto move = [] {
        // A refused move leaves the package in its edit, which has to be dropped before the move
        // is tried again.
        const Finally leaveNothingHalfDone([] { PrzDM->PaczkaT->Cancel(); });
        PrzDM->PaczkaT->Edit();
        PrzDM->PaczkaT[u"Data"].SetAsDateTime(encodeDate(2024, 3, 20));
        PrzDM->PaczkaT->Post();
    };
    const QString holds = u"SELECT DAY([Data]), [Nr_rachunku_zleceniodawcy] FROM NPrzelew"_s;
    // A lock of another user on the transfer inside is enough to refuse the move of the whole
    // package, and the transfer must then keep its old day.
    ExecQuery(u"INSERT INTO LOCKS (X_IDE, X_TABLENAME, X_IUSER, X_USER, X_FIRMIDE) "
              u"VALUES (:Transfer, 'NPrzelew', 2, 'EWA', 1)"_s,
              {{u"Transfer"_s, transfer}}, true, 60);
    EXPECT_EQ(failureOf(move), u"Rekord w tabeli NPrzelew jest zablokowany przez użytkownika EWA"_s);
    EXPECT_THAT(stored(holds), ElementsAre(u"15|10901522-1"_s));
    ExecQuery(u"DELETE FROM LOCKS"_s, true, 60);
    move();
    EXPECT_THAT(stored(holds), ElementsAre(u"20|10901522-1"_s)); // the firm has no such account to give
}

TEST_F(Transfers, EachEmployerHasPackagesOfHisOwn) {
    const QScopedValueRollback several(mainPracodawcy, true), apart(mainPracAsFirm, true);
    // Only remembers the present value, as the loop below sets new ones.
    const QScopedValueRollback current(mainPcdIde);
    // These tables were opened before employers were told apart, so they are closed to be opened
    // again under the new settings.
    for (RADOTable *table : {&*PrzDM->NPrzelewT, &*PrzDM->PaczkaT, &*PrzDM->RodzajeT})
        table->Close();
    // The third order returns to the first employer and must join the package already there, which
    // leaves two packages for three orders. The open table then shows the two orders of employer
    // 1.
    for (const int employer : {1, 2, 1}) {
        mainPcdIde = employer;
        PrzDM->NPrzelewT->ForceReopen();
        order(3);
    }
    EXPECT_THAT(stored(u"SELECT [X_IPCD] FROM Paczka ORDER BY [X_I]"_s), ElementsAre(u"1"_s, u"2"_s));
    EXPECT_EQ(PrzDM->NPrzelewT->RecordCount(), 2);
}

TEST_F(Transfers, ARefusedOrderLeavesNoPackage) {
    // A bank number of three digits is refused outright, whereas the zero amount further down only
    // gives a warning and is stored with its package.
    EXPECT_EQ(failureOf([] {
                  order(3, {{u"Nr_banku", u"123"}, {u"WP", u"K"}});
              }),
              u"Nieprawidłowy nr banku odbiorcy"_s);
    EXPECT_TRUE(packages().isEmpty());
    order(3, {{u"Kwota", zl(0)}}); // only doubtful
    EXPECT_EQ(packages().size(), 1);
    // Little more than the code UZ is given. The bank, the account, the recipient and the title
    // are worked out from it, the declaration and the firm, and the currency becomes PLN whatever
    // was entered.
    order(1, {{u"Zus", true}, {u"Lk", Variant()}, {u"Nr_rachunku_ZUS", u"UZ"}, {u"Waluta", u"eur"}});
    EXPECT_THAT(
        stored(u"SELECT [Nr_banku], [Nr_rachunku_odbiorcy], [Nazwa_odbiorcy_1], [Tytulem_1], [Waluta] "
               u"FROM NPrzelew WHERE [Zus]=1"_s),
        ElementsAre(u"10101023|26-139-UZ|ZUS/UZ|032024/01/Żuraw|PLN"_s));
}

TEST_F(Transfers, TellTheWindowThatShowsThem) {
    // The handler below takes 1024 off again, so these two are heard as 571 and 569.
    constexpr int aboutToStore = 1024 + 571, packagesChanged = 1024 + 569;
    RADOTable &transfers = *PrzDM->NPrzelewT;
    QStringList heard;
    bool refuses = false;
    transfers._LFormHandle = registerWindow([&](int message, qint64 first, qint64 second) {
        if (message >= packagesChanged)
            heard += u"%1:%2:%3"_s.arg(message - 1024).arg(first).arg(second);
        // The window refuses through MessageError and not through its return value. The flag is
        // set anew at every message, so a refusal doesn't outlast the message it answers.
        transfers.MessageError = refuses && message == aboutToStore;
        return 0;
    });
    // The table outlives this test, while the handler refers to its local variables. The handle is
    // set to 0 before the window goes, so nothing is sent to it afterwards.
    const Finally window([&] { unregisterWindow(std::exchange(transfers._LFormHandle, 0)); });
    order(3, {{u"Kwota", zl(0)}});
    EXPECT_EQ(mainLastError, u"Nieokreślona kwota (Ostrzeżenie)"_s);
    // Storing the order sends one message before it, one about the packages and one after. Taking
    // heard out with exchange leaves it empty for the deletion, which reports the loss of both
    // counts in two messages.
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre(u"571:0:0"_s, u"569:1:1"_s, u"572:0:0"_s));
    transfers.Delete();
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre(u"569:-1:0"_s, u"569:0:-1"_s, u"572:0:0"_s));
    // A refusal from the window must fail the order and leave no package behind.
    refuses = true;
    EXPECT_NE(failureOf([] { order(3); }), QString());
    EXPECT_TRUE(packages().isEmpty());
}

TEST_F(Transfers, HavePredefinedAndUsersKinds) {
    RADOTable &kinds = *PrzDM->RodzPrzelT;
    EXPECT_THAT(stored(u"SELECT [X_I], [X_IPredefined], [Nazwa] FROM RodzPrze ORDER BY [X_I]"_s, true),
                ElementsAre(u"1|1|ZUS"_s, u"2|2|PIT"_s, u"3|3|Ręczny"_s, u"4|4|Wypłata"_s, u"5|5|Komornik"_s,
                            u"6|6|PPK"_s));
    kinds.Insert();
    kinds[u"Nazwa"].SetAsString(u"Związki"_s);
    // The failed Post leaves the new row open, so the missing field can be filled in and the same
    // row posted again.
    EXPECT_EQ(failureOf([&] { kinds.Post(); }), u"Nieokreślone POLE"_s);
    kinds[u"Nazwa_pola"].SetAsString(u"Składka"_s);
    kinds.Post();
    EXPECT_EQ(kinds[u"X_IPredefined"].AsInteger(), 51);
    kinds.Delete();
    // Moves to a predefined kind, which can't be deleted, while the user's own kind above could.
    kinds.First();
    EXPECT_EQ(failureOf([&] { kinds.Delete(); }), u"Nie możesz usunąć predefiniowanego rodzaju przelewu"_s);
    EXPECT_EQ(kinds.RecordCount(), 6);
}

TEST_F(Transfers, AListForTheBankJoinsSalaries) {
    const TDateTime today = mainCurDate;
    // A default argument can't name the local variable today, so day 0 stands for it.
    const auto prepare = [&](bool selectedOnly = false, TDateTime day = 0) {
        return PrzDM->PrepareTmpT(day != 0 ? day : today, 1, 0, ptPrint, selectedOnly);
    };
    const auto amounts = [](RADOTable *list) {
        QStringList texts;
        for (list->First(); !list->Eof(); list->Next())
            texts += (*list)[u"Nazwa_odbiorcy_1"].AsString() + u' ' + (*list)[u"Kwota"].AsCurrency().toText();
        return texts;
    };
    EXPECT_EQ(failureOf([&] { prepare(); }), u"Brak poleceń przelewów"_s);
    order(4, {{u"Nazwa_odbiorcy_1", u"Nowak"}, {u"Kwota", zl(3000)}});
    const int bonus = order(4, {{u"Nazwa_odbiorcy_1", u"Nowak"}, {u"Kwota", zl(500)}});
    order(4, {{u"Nazwa_odbiorcy_1", u"Lis"}, {u"Kwota", zl(70)}});
    order(4, {{u"Nazwa_odbiorcy_1", u"Lis"}, {u"Data", today + 1}});
    // The filter shows one order only, but the list is made from all of that day. Nowak's 3000 and
    // 500 become 3500, and the order dated tomorrow is left out.
    PrzDM->NPrzelewT->SetFilter({}, u"[Kwota]=70"_s);
    EXPECT_THAT(amounts(prepare()), ElementsAre(u"Lis 70"_s, u"Nowak 3500"_s));
    PrzDM->NPrzelewT->Edit();
    // The edit isn't posted here, yet the list must already have the 80.
    PrzDM->NPrzelewT[u"Kwota"].SetAsCurrency(zl(80));
    EXPECT_THAT(amounts(prepare()), ElementsAre(u"Lis 80"_s, u"Nowak 3500"_s));
    PrzDM->NPrzelewT->RestoreFilter();
    EXPECT_THAT(amounts(prepare(false, today + 1)), ElementsAre(u"Lis 100"_s));

    ExecQuery(u"UPDATE BANKACC SET [X_ZbiorczeWyplaty]=1, [X_ZbiorczeWyplatyPowyzej]=1"_s, true, 60);
    // Two recipients are more than the limit of one, so they become one transfer of 3500 + 80. The
    // 2 in brackets counts the rows left after joining by recipient and not the three orders.
    EXPECT_THAT(amounts(prepare()), ElementsAre(u"Pracownicy wg listy (2) 3580"_s));
    // The separate rows are still in TmpT, marked for the control list, while the returned list
    // has just the total.
    EXPECT_THAT(amounts(&*PrzDM->TmpT), ElementsAre(u"Lis 80"_s, u"Nowak 3500"_s));
    EXPECT_TRUE(PrzDM->TmpT->FieldByName(u"Lista_kontrolna").AsBoolean());

    ASSERT_TRUE(PrzDM->NPrzelewT->Locate(u"X_I"_s, bonus));
    PrzDM->NPrzelewT->SelectRecord();
    // A single selected salary doesn't exceed the limit, so it keeps its name and amount. Without
    // the flag the selection is ignored again.
    EXPECT_THAT(amounts(prepare(true)), ElementsAre(u"Nowak 500"_s));
    EXPECT_THAT(amounts(prepare()), ElementsAre(u"Pracownicy wg listy (2) 3580"_s));
}

TEST_F(Transfers, CodedNamesAreJoinedAsPeopleReadThem) {
    QByteArray key;
    for (int i = 0; i < 128; ++i)
        key += char(11 + i * 37);
    setFieldKey(key);
    // The key would stay set for the tests that follow, so it is taken away on every way out.
    const Finally plain([] { setFieldKey({}); });
    PrzDM->NPrzelewT->ForceReopen();
    for (int i = 0; i < 2; ++i)
        order(4, {{u"Nazwa_odbiorcy_1", u"Nowak"}});
    RADOTable *list = PrzDM->PrepareTmpT(mainCurDate, 1, 0, ptExport, false);
    // Two orders for one name give one row, with the name readable, so coded storage must not get
    // in the way of joining.
    EXPECT_EQ(list->RecordCount(), 1);
    EXPECT_EQ((*list)[u"Nazwa_odbiorcy_1"].AsString(), u"Nowak"_s);
}

TEST_F(Transfers, ContributionsAreOrderedOnce) {
    // One order carries the whole sum, 1000 + 400 + 100 = 1500.
    TPrzelZusRec march{.Spol = zl(1000),
                       .Zdrow = zl(400),
                       .FP = zl(100),
                       .TypWplaty = u"S"_s,
                       .DeklaracjaRok = u"2024"_s,
                       .DeklaracjaMsc = u"03"_s,
                       .NrDeklaracji = u"01"_s,
                       .NazwaKonta = u"Główny"_s,
                       .Data = mainCurDate,
                       .Nazwa1 = u"Żuraw"_s,
                       .PlatnikVer = 5};
    const QString orders = u"SELECT [Kwota], [Nazwa_odbiorcy_1], [Deklaracja] FROM NPrzelew ORDER BY [X_I]"_s;
    // The second run replaces the order of the first instead of adding another, so there is still
    // one order and the same message.
    for (int run = 0; run < 2; ++run) {
        PrzDM->CreatePrzelewyZUS(march);
        EXPECT_EQ(mainLastInfo, u"OK. Utworzono 1 przelew."_s);
        EXPECT_THAT(stored(orders), ElementsAre(u"1500|ZUS|032024"_s));
    }
    // Only FP is left with an amount. With PlatnikVer 5 that creates nothing, and the earlier
    // order is removed all the same. With 4, below, the 100 is ordered.
    march.Spol = march.Zdrow = {};
    PrzDM->CreatePrzelewyZUS(march);
    EXPECT_THAT(stored(orders), ElementsAre());
    EXPECT_EQ(mainLastError,
              u"Nie utworzono żadnego przelewu ze względu na zerowe kwoty składek. (Ostrzeżenie)"_s);
    march.PlatnikVer = 4;
    PrzDM->CreatePrzelewyZUS(march);
    EXPECT_THAT(stored(orders), ElementsAre(u"100|ZUS|032024"_s));
}

TEST_F(Transfers, BeforeTheOwnAccountEachFundWasPaidApart) {
    // For December 2017 each contribution gets an order of its own with its own code, 100 for US
    // and 10 for FP, where March 2024 gave a single sum. Running it twice must again leave just
    // these two.
    const TPrzelZusRec december{.Spol = zl(100),
                                .FP = zl(10),
                                .NIP = u"525-22-48-481"_s, // the column has no place for the dashes
                                .DeklaracjaRok = u"2017"_s,
                                .DeklaracjaMsc = u"12"_s,
                                .NrDeklaracji = u"01"_s,
                                .Data = encodeDate(2017, 12, 15),
                                .Nazwa = u"Żuraw"_s};
    for (int run = 0; run < 2; ++run) {
        PrzDM->CreatePrzelewyZUS(december);
        EXPECT_EQ(mainLastInfo, u"OK. Utworzono 2 przelewy."_s);
        EXPECT_THAT(stored(u"SELECT [Nr_rachunku_ZUS], [Kwota] FROM NPrzelew ORDER BY [X_I]"_s),
                    ElementsAre(u"US|100"_s, u"FP|10"_s));
    }
}

TEST_F(Transfers, TaxGoesToTheFirmsOwnAccount) {
    TPrzelPitRec tax{.Kwota = zl(250), .Mc = u"02"_s, .Rok = 24, .Symbol = u"PIT-4R"_s, .TypOkresu = u"M"_s};
    tax.Data = mainCurDate;
    order(3);
    PrzDM->CreatePrzelewyPIT(tax);
    EXPECT_TRUE(mainLastError.startsWith(u"Nie utworzono przelewu ze względu na brak numeru konta PIT."));

    ExecQuery(u"INSERT INTO URZSKARB ([Nazwa], [Nazwa_1], [PIT]) VALUES ('US', 'Urząd', '10901522-1')"_s,
              true, 60);
    // The office was inserted with SQL, so the lookup is reopened before its key is read for the
    // firm.
    DM->LkUrzSkarbT->ForceReopen();
    setFirm({{u"X_IUrzad", DM->LkUrzSkarbT[u"X_I"].AsInteger()}, {u"KontoPIT", ownZusAccount}});
    for (int run = 0; run < 2; ++run)
        PrzDM->CreatePrzelewyPIT(tax);
    // The name comes from the tax office, but the firm's own KontoPIT goes before the account of
    // the office. Two runs leave one order.
    EXPECT_THAT(
        stored(u"SELECT [Nazwa_odbiorcy_1], [Lk], [Nr_rachunku_odbiorcy], [Kwota] FROM NPrzelew WHERE "
               u"[X_IRodzPrzel]=2"_s),
        ElementsAre(u"Urząd|94|0000000052255177|250"_s));

    TPrzelPPKRec plan;
    // Assigns just the part that the PPK record shares with the tax record and leaves its other
    // fields at their defaults.
    static_cast<TPrzelPitRec &>(plan) = tax;
    setFirm({{u"KontoPPK", mainAccount}, {u"NazwaPPK", u"Fundusz"}});
    for (int run = 0; run < 2; ++run)
        PrzDM->CreatePrzelewyPPK(plan);
    EXPECT_THAT(stored(u"SELECT [Nazwa_odbiorcy_1] FROM NPrzelew WHERE [X_IRodzPrzel]=6"_s),
                ElementsAre(u"Fundusz"_s));
}
