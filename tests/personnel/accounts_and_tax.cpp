/*
 * Checks an employee's bank accounts, tax office settings, yearly tax settlement and the base for
 * childcare leave. Much of this rests on tables that react to each other: a bank and its account
 * number fill each other in, and the rows in UST and POdliczT are edited and saved as one. The
 * tests therefore check the edit state and the stored rows as well as the field values. Account
 * errors are read from mainLastError, which has to be cleared before each check.
 */
#include "benefits/benefits_module.h"
#include "main/data.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::StartsWith;

using AccountsAndTax = Staff;

// The bank is found by the eight digits after the two check digits: 94 10901522 and so on leads to
// the bank stored as 10901522-, whose dash does not matter. Choosing a bank that does not fit
// replaces the number with the bank's own.
TEST_F(AccountsAndTax, NumberAndBankFollowEachOther) {
    const int western = add(*DM->BankT, {{u"Nazwa", u"Zachodni"}, {u"Nr_banku", u"10901522-"}});
    const int rural = add(*DM->BankT, {{u"Nazwa", u"Rolny"}, {u"Nr_banku", u"20300045"}});
    const int foreign = add(*DM->BankT, {{u"Nazwa", u"Obcy"}, {u"Zagr", true}});
    const QString valid = u"94109015220000000052255177"_s;
    hire();
    PDM->RachunkiT->Edit();
    TField &bank = PDM->RachunkiT[u"X_IBank1"], &number = PDM->RachunkiT[u"Nr_rachunku_1"],
           &checkDigits = PDM->RachunkiT[u"Lk1"];

    number.SetAsString(valid);
    EXPECT_EQ(bank.AsInteger(), western);
    EXPECT_EQ(checkDigits.AsString(), u"94"_s);
    // The number already belongs to this bank, so it must not be cut back to the bank's eight
    // digits.
    bank.SetAsInteger(western);
    EXPECT_EQ(number.AsString(), valid);
    bank.SetAsInteger(rural);
    EXPECT_EQ(number.AsString(), u"20300045"_s);
    EXPECT_EQ(bank.AsInteger(), rural);
    number.SetAsString(u"99999999-1"_s);
    EXPECT_TRUE(bank.IsNull());

    // With a foreign bank the number is free text: it neither changes the bank nor yields check
    // digits.
    bank.SetAsInteger(foreign);
    number.SetAsString(u"000123456789"_s);
    EXPECT_EQ(bank.AsInteger(), foreign);
    EXPECT_EQ(checkDigits.AsString(), QString());
    mainLastError.clear();
    PDM->RachunkiT->Post();
    EXPECT_EQ(mainLastError, QString());

    change(*PDM->RachunkiT, {{u"X_IBank2", rural}, {u"Nr_rachunku_2", u"2030004512"}});
    EXPECT_THAT(mainLastError.toStdString(), StartsWith("Nieprawidłowy numer rachunku bankowego lub"));
    mainLastError.clear();
    change(*PDM->RachunkiT, {{u"Nr_rachunku_2", u"99999999-123-4"}});
    EXPECT_THAT(mainLastError.toStdString(),
                StartsWith("Informacja o rachunku nr 2 jest niekompletna:\r\nNieokreślona nazwa banku"));
}

// Reszta points to the account that was filled in last while still empty. Replacing the number of
// account 1 is not a new account, so it stays at 2.
TEST_F(AccountsAndTax, PayGoesToANewAccount) {
    const auto rest = [] { return stored(u"SELECT Reszta FROM HISTORIA ORDER BY X_I"_s); };
    hire();
    change(*PDM->RachunkiT, {{u"Nr_rachunku_1", u"10901522-1"}, {u"Nr_rachunku_2", u"10901522-2"}});
    EXPECT_THAT(rest(), ElementsAre(u"2"_s));
    change(*PDM->RachunkiT, {{u"Nr_rachunku_1", u"10901522-3"}});
    hire(u"Druga");
    change(*PDM->RachunkiT, {{u"Nr_rachunku_1", u"10901522-4"}});
    EXPECT_THAT(rest(), ElementsAre(u"2"_s, u"1"_s));

    hire(u"Trzecia");
    // The accounts are saved while the employment is being edited, and cancelling that edit must
    // not undo the new Reszta.
    PDM->ZatrT->Edit();
    change(*PDM->RachunkiT, {{u"Nr_rachunku_1", u"10901522-5"}});
    PDM->ZatrT->Cancel();
    EXPECT_THAT(rest(), ElementsAre(u"2"_s, u"1"_s, u"1"_s));
}

// Editing POdliczT also puts UST into edit mode, and Post or Cancel on UST then settles both rows.
TEST_F(AccountsAndTax, TheOfficesRowSavesTheSettingsToo) {
    hire();
    EXPECT_EQ(PDM->UST[u"Rozliczenie_PIT"].DisplayText(), u"informacja o dochodach PIT-11"_s);
    // Cancel comes first, so that it is checked against the untouched value 1 before Post stores
    // the 2.
    for (const bool saved : {false, true}) {
        PDM->POdliczT->Edit();
        PDM->POdliczT[u"Ulga_podatkowa"].SetAsInteger(2);
        ASSERT_TRUE(PDM->UST->Editing());
        saved ? PDM->UST->Post() : PDM->UST->Cancel();
        EXPECT_FALSE(PDM->POdliczT->Editing());
        EXPECT_THAT(stored(u"SELECT Ulga_podatkowa FROM PODLICZ"_s), ElementsAre(saved ? u"2"_s : u"1"_s));
    }
    PDM->POdliczT->Edit();
    PDM->POdliczT[u"Ulga_podatkowa"].SetAsInteger(0);
    // Hiring someone else moves to another employee, and the open edit is saved, not lost: 0 for
    // the first, the default 1 for the new one.
    hire(u"Lis");
    EXPECT_THAT(stored(u"SELECT Ulga_podatkowa FROM PODLICZ ORDER BY X_I_PRAC"_s),
                ElementsAre(u"0"_s, u"1"_s));

    ExecQuery(u"UPDATE US SET Rozliczenie_PIT=NULL"_s, false, 60);
    PDM->UST->Requery();
    const int office = add(
        *DM->UrzSkarbT, {{u"Nazwa", u"US Łódź"}, {u"Nazwa_1", u"Urząd Skarbowy"}, {u"Nazwa_2", u"w Łodzi"}});
    change(*PDM->UST, {{u"X_IUrzadSkarbowy", office}});
    EXPECT_EQ(PDM->UST[u"Rozliczenie_PIT"].AsInteger(), 1);
    EXPECT_EQ(PDM->GetUSNazwa(), u"US Łódź"_s);
    DM->WriteLocalDefProgramIniBool(u"Wydruki plac"_s, u"USFull"_s, true);
    EXPECT_EQ(PDM->GetUSNazwa(), u"Urząd Skarbowy w Łodzi"_s);
}

// The amount for 2023 is paid from April 2024, to the first position that asks then. That position
// gets it again on every call, while others get nothing until ClearP40 is called with its number.
TEST_F(AccountsAndTax, OnePositionAccountsTheYearlySettlement) {
    const Money amount = Money::fromInteger(120), nothing;
    hire();
    change(*PDM->POdliczT, {{u"P40ROK", 2023}, {u"P40M_K", 1}, {u"P40KWOTA", amount}});
    EXPECT_FALSE(PDM->UST->Editing()) << "both rows are saved together";
    EXPECT_EQ(PDM->GetP40(2024, 3, 7), nothing);
    EXPECT_EQ(PDM->GetP40(2023, 4, 7), nothing);
    EXPECT_EQ(PDM->GetP40(2024, 4, 8), amount);
    EXPECT_EQ(PDM->GetP40(2024, 4, 8), amount);
    // Position 9 does not hold the amount, so this must not release it.
    PDM->ClearP40(9);
    EXPECT_EQ(PDM->GetP40(2024, 4, 9), nothing);
    PDM->ClearP40(8);
    EXPECT_EQ(PDM->GetP40(2024, 4, 9), amount);
    EXPECT_THAT(stored(u"SELECT P40I_POZ_L FROM PODLICZ"_s), ElementsAre(u"9"_s));
    EXPECT_FALSE(PDM->UST->Editing());
}

// The lower bound depends on the fraction: with 1 it is the full 2600.01, with 0.5 it is three
// quarters, 1950.0075, rounded to 1950.01. That is why 2000 is raised in the first case but kept
// in the second.
TEST(ChildcareBase, LiesBetweenTheMinimumWageAndTheLimit) {
    const auto bounded = [](double base, double fraction) {
        return boundedChildcareBase(Money::fromDouble(base), Money::fromInteger(4000),
                                    Money::fromDouble(2600.01), fraction)
            .toText();
    };
    EXPECT_EQ(bounded(5000, 1), u"4000"_s);
    EXPECT_EQ(bounded(3000, 1), u"3000"_s);
    EXPECT_EQ(bounded(2000, 1), u"2600.01"_s);
    EXPECT_EQ(bounded(2000, 0.5), u"2000"_s);
    EXPECT_EQ(bounded(1000, 0.5), u"1950.01"_s);
}

TEST_F(AccountsAndTax, TheChildcareBaseComesFromACardThatIsNeverStored) {
    hire();
    ExecQuery(u"INSERT INTO OkresHis (X_IHistoria, Od, Do) VALUES (:Z, '20130831', '20140831')"_s,
              {{u"Z"_s, employ(day(2010, 1, 1))}}, false, 60);
    PDM->OkresZatrT->Requery();
    bool fails = false;
    // Stands in for the calculation of the benefit card. It fills in the base only if the flags
    // and the end date, the first day of the absence, were set before KONTYNUACJA changes, so a
    // wrong order in CountPodstERWych gives no 99,000.
    ZDM->KartZasT[u"KONTYNUACJA"].OnChange = [&](TField &) {
        if (fails)
            throw Exception(u"brak podstawy"_s);
        if (ZDM->InCountPodstERWych && !ZDM->Odbruttow &&
            ZDM->KartZasT[u"OKRES_DO"].AsDateTime() == day(2013, 8, 31))
            ZDM->KartZasT[u"PODST_WYM_ZAS"].SetAsInteger(99'000);
    };
    EXPECT_EQ(PDM->CountPodstERWych(), Money::fromInteger(99'000));
    fails = true;
    EXPECT_EQ(refusalOf([] { PDM->CountPodstERWych(); }), u"brak podstawy"_s);
    // Even after an exception both flags are back and the card is out of edit mode.
    EXPECT_TRUE(ZDM->Odbruttow && !ZDM->InCountPodstERWych && !ZDM->KartZasT->Editing());
    EXPECT_THAT(stored(u"SELECT COUNT(*) FROM KART_ZAS"_s), ElementsAre(u"0"_s));
}
