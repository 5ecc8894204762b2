/*
 * Checks the rules that bank, account and tax office rows follow while they are edited and posted.
 * Rows go in through the data module's own tables, so that their field and post handlers run, and
 * the outcome is read back from the fields or by a separate SELECT. The fixture connects firm 1 on
 * top of the common database. Several tests edit one row step by step, so their steps depend on
 * what the earlier ones left in it.
 */
#include "main/row_entry.h"
#include "tables/rado_buffer.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

class BankRows : public ConnectedModules {
protected:
    // The accounts are reopened last, because they have to show the rows of the firm that
    // connectCompany has just chosen.
    void SetUp() override {
        ConnectedModules::SetUp();
        connectCompany();
        accounts().Reopen();
    }
    static RADOTable &accounts() { return *DM->BankAccT; }
    // Lists the default accounts of all firms in order of firm. A firm with two defaults would add
    // a name, and one with none would lose its place.
    static QStringList defaults() {
        return rowsOf(u"SELECT [Nazwa] FROM BANKACC WHERE [Domyslny]=1 ORDER BY [X_IFirma]"_s);
    }
    static int addBank(const QString &number, bool foreign = false) {
        return addRow(*DM->BankT,
                      {{u"Nazwa", u"Bank "_s + number}, {u"Nr_banku", number}, {u"Zagr", foreign}});
    }

    const QString goodNumber = u"94 1090 1522 0000 0000 5225 5177"_s;
};

} // namespace

TEST_F(BankRows, AFirmHasOneDefaultAccount) {
    // A default account of another firm, which no change to the accounts of firm 1 may touch.
    onCommon(u"INSERT INTO BANKACC ([X_IFirma],[Nazwa],[Domyslny]) VALUES (2,'Cudzy',1)"_s);
    addRow(accounts(), {{u"Nazwa", u"Drugi"}, {u"Konto", goodNumber}});
    EXPECT_THAT(defaults(), ElementsAre(u"Główny"_s, u"Cudzy"_s));

    accounts().SetFilter({}, u"[Nazwa]='Drugi'"_s); // the old default is out of sight
    changeRow(accounts(), {{u"Domyslny", true}});
    EXPECT_THAT(defaults(), ElementsAre(u"Drugi"_s, u"Cudzy"_s));
    EXPECT_EQ(valuesOf(accounts(), {u"Nazwa", u"Lk"}), u"Drugi|94"_s);
    EXPECT_EQ(DM->bankaccLastNazwa, u"Drugi"_s);
    accounts().RestoreFilter();

    // Deletes 'Drugi', the default at this moment, so the mark has to pass to the remaining
    // account.
    accounts().Delete();
    accounts().ForceReopen();
    EXPECT_THAT(defaults(), ElementsAre(u"Główny"_s, u"Cudzy"_s));

    // Now the firm's last account goes. The next one added is then its only one and becomes the
    // default even though it asks for false.
    accounts().Delete();
    addRow(accounts(), {{u"Nazwa", u"Pierwszy"}, {u"Konto", u"12345"}, {u"Domyslny", false}}); // not checked
    EXPECT_THAT(defaults(), ElementsAre(u"Pierwszy"_s, u"Cudzy"_s));
}

TEST_F(BankRows, NumberAndBankFollowEachOther) {
    const int plain = addBank(u"10901522"_s), old = addBank(u"10201026-"_s), foreign = addBank({}, true);
    EXPECT_EQ(failureOf([] { addBank(u"1090152"_s); }), u"Nr banku musi się składać z ośmiu cyfr"_s);
    // The refused row is still being entered in BankT and has to be given up before the table is
    // used again.
    DM->BankT->Cancel();

    accounts().Edit();
    // All steps run on the same row. Digits 3 to 10 of goodNumber are 10901522, which finds the
    // plain bank; choosing a bank writes its number into the account. An unknown bank, 999, leaves
    // the number alone. In the last step the foreign bank stays, although the digits would lead to
    // the plain one.
    const struct {
        QStringView field;
        Variant value;
        QString number;
        int bank;
    } steps[] = {
        {u"Konto", goodNumber, goodNumber, plain},
        {u"Konto", u"10201026-123", u"10201026-123"_s, old},
        {u"Konto", u"99999999-123", u"99999999-123"_s, 0},
        {u"Konto", u"", {}, 0},
        {u"X_IBank", plain, u"10901522"_s, plain},
        {u"X_IBank", 999, u"10901522"_s, 999},
        {u"X_IBank", foreign, {}, foreign},
        {u"Konto", goodNumber, goodNumber, foreign},
    };
    for (const auto &[field, value, number, bank] : steps) {
        enter(accounts(), {{field, value}});
        EXPECT_EQ(valuesOf(accounts(), {u"Konto"}), number) << value.toString().toStdString();
        EXPECT_EQ(accounts().FieldByName(u"X_IBank").AsInteger(), bank) << value.toString().toStdString();
    }
    EXPECT_EQ(valuesOf(accounts(), {u"Lk"}), QString());
    EXPECT_EQ(CheckAccountType(u"12345"_s, foreign), 2);
    EXPECT_EQ(CheckAccountType(u"12345"_s, plain), 5);

    addRow(*DM->UrzSkarbT, {{u"Nazwa", u"US"}, {u"PIT", goodNumber}});
    // The bank is found from the PIT account and 94 is its check number. LkCIT stays empty without
    // a CIT account, and the only tax office is the default one.
    EXPECT_EQ(valuesOf(*DM->UrzSkarbT, {u"Bank", u"LkPIT", u"LkCIT", u"Domyslny"}), u"Bank 10901522|94||1"_s);
    EXPECT_EQ(DM->UrzSkarbTGetRachunek(rrachPIT), goodNumber);
    changeRow(*DM->UrzSkarbT, {{u"DJB", u"10201026-123"}}); // no second try with "-" here
    EXPECT_TRUE(DM->UrzSkarbT->FieldByName(u"X_IBank").IsNull());
}

TEST_F(BankRows, ACopyOfAnAccountKeepsItsNumber) {
    addBank(u"10901522"_s);
    changeRow(accounts(), {{u"Konto", goodNumber}});
    // The saved record is the source of the next insert once _FromBufInsert is set. Only the name
    // is entered for the copy, so its number can come only from there.
    accounts().Buffer->SaveRecord();
    accounts()._FromBufInsert = true;
    addRow(accounts(), {{u"Nazwa", u"Kopia"}});
    EXPECT_THAT(rowsOf(u"SELECT [Konto] FROM BANKACC"_s), ElementsAre(goodNumber, goodNumber));
}

TEST_F(BankRows, AnAccountIsCheckedAndFoundAgain) {
    // A failed Post leaves the row in entry, so each call tries another number on the same row
    // until one is accepted.
    const auto posting = [](const QString &number) {
        enter(accounts(), {{u"Konto", number}});
        return failureOf([] { accounts().Post(); });
    };
    accounts().Insert();
    TField &system = accounts().FieldByName(u"X_System");
    EXPECT_EQ(system.Text(), u"DB-Direct"_s);
    system.SetText(u"PKOBP biznes (Przelew zagraniczny MT103)"_s);
    // A text that is not among the choices changes nothing: the code U of the choice before it
    // stays.
    system.SetText(u"Nieznany"_s);
    EXPECT_EQ(system.AsString(), u"U"_s);
    EXPECT_EQ(refusalOf(accounts(), u"X_ZbiorczeWyplatyPowyzej", -1), u"Niedozwolona wartość"_s);
    enter(accounts(), {{u"Nazwa", u"Płace"}});

    EXPECT_TRUE(posting(u"12345"_s)
                    .startsWith(u"Nieprawidłowy numer rachunku bankowego lub zła liczba kontrolna\r\n"));
    const QString checkDigits =
        u"Nieprawidłowy numer rachunku bankowego\r\n\r\nLiczba kontrolna (pierwsze 2 cyfry) "
        u"nie zgadza się z dalszą częścią numeru rachunku."_s;
    // The good number with 95 in place of 94, so only the check digits are wrong.
    EXPECT_EQ(posting(u"95 10901522 00000000 52255177"_s), checkDigits);
    mainLastError.clear();
    // With warnOfWrongAccount the same fault does not stop the work; its text goes to
    // mainLastError, marked as a warning.
    BeforePostCheckAccountNumber(u"Konto", u"Lk", accounts(), warnOfWrongAccount);
    EXPECT_EQ(mainLastError, checkDigits + u" (Ostrzeżenie)"_s);
    EXPECT_EQ(posting(goodNumber), QString());

    // The transfer keeps the check digits apart and has a dash in the number. 94 and
    // 10901522-0000000052255177 joined without the dash are the digits of goodNumber, so the
    // account has to be found despite the different notation.
    const auto transfer =
        ParseSQL(u"SELECT '94' AS Zlk, '10901522-0000000052255177' AS Nr_rachunku_zleceniodawcy"_s, true, 60);
    QString number, name;
    EXPECT_FALSE(DM->BankAccTLocateKontoZleceniodawcy(u"10901522"_s));
    EXPECT_TRUE(DM->BankAccTLocateKontoZleceniodawcy(*transfer, number, name));
    EXPECT_EQ(number + name, goodNumber + u"Płace"_s);
    EXPECT_EQ(DM->BankAccTSetSection(), u"Przelewy do rachunku 2"_s);
}
