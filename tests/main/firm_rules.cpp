// The rules of firms, owners and banks that need no database.

#include "main/connected_modules.h"
#include "main/data_file.h"
#include "main/firms/account_numbers.h"
#include "main/firms/bank_export_kinds.h"
#include "main/firms/birth_dates.h"
#include "main/firms/branch_address.h"
#include "main/firms/interest.h"
#include "main/firms/tax_office_codes.h"

using namespace Qt::StringLiterals;

TEST(AccountNumbers, TheFirstFormThatFitsDecides) {
    const std::pair<QStringView, int> cases[] = {
        {u"1090 1522 0000 0000 5225 5177", 0},
        {u"94 1090 1522 0000 0000 5225 5177", 1},
        {u"11-1090-1522-0000-0000-5225-5177", 1},
        {u"10901522-1699986-128-00-0-999", 2},
        {u"10901522-12", 2},
        {u"10901522-1", 5},
        {u"123/4567", 2},
        {u"AB/123", 2},
        {u"94 10901522 00000000 52255177", 3},
        {u"94 10901522 00", 3},
        {u"94 10901522 0", 5},
        {u"10901522 0000 0000 5225 5177", 4},
        {u"0000 0000 5225 5177", 4},
        {u"12345", 5},
        {u"95109015220000000052255177", 5},
        {u"94109015220000000052255177", 6},
        {u"DE89370400440532013000", 7},
        {u"DE", 5},
    };
    for (const auto &[account, kind] : cases)
        EXPECT_EQ(accountKindOf(account.toString()), kind) << account.toString().toStdString();
    EXPECT_EQ(bankNumberOf(u"94 1090 1522 0000 0000 5225 5177"_s), u"10901522"_s);
    EXPECT_EQ(bankNumberOf(u"10901522-1699986"_s), u"10901522"_s);
}

TEST(AccountNumbers, AZusAccountIsCheckedStepByStep) {
    const std::pair<QStringView, QStringView> cases[] = {
        {u"", u""},
        {u"55 6000 0002 0260 0152 6025 0274", u""},
        {u"5560000002026001526025027", u"Konto ZUS musi się składać z 26 cyfr"},
        {u"5560000002026001526025027A", u"Konto ZUS musi się składać z 26 cyfr"},
        {u"55600000030260015260250275",
         u"Numer banku w koncie ZUS (cyfry od 3 do 10) musi być równy \"60000002\""},
        {u"55600000020260015260250275",
         u"Ostatnie 10 cyfr w koncie ZUS musi odpowiadać numerowi NIP płatnika składek"},
    };
    const QString nip = u"526-025-02-74"_s;
    for (const auto &[account, fault] : cases)
        EXPECT_EQ(VerifyKontoZus(account.toString(), nip), fault.toString())
            << account.toString().toStdString();
    for (int digits = 0; digits < 100; ++digits)
        EXPECT_EQ(VerifyKontoZus(QString::number(100 + digits).last(2) + u"600000020260015260250274"_s, nip),
                  digits == 55 ? QString()
                               : u"Liczba kontrolna w koncie ZUS (pierwsze dwie cyfry) jest nieprawidłowa"_s);
}

TEST(BankSystems, BothOrdersNameTheSameSystems) {
    for (int offered = 0; offered < 38; ++offered) {
        EXPECT_EQ(ExpVToExp(ExpToExpV(expOps(offered))), offered);
        EXPECT_EQ(bankSystemNamed(bankSystemName(expOps(offered))), offered);
    }
    EXPECT_EQ(ExpToExpV(expAssecoDEF), 32);
    EXPECT_EQ(failureOf([] { ExpVToExp(expV_Ops(38)); }), u"Błąd w definicji systemów bankowych"_s);
    EXPECT_EQ(failureOf([] { ExpToExpV(expOps(-1)); }), u"Błąd w definicji systemów bankowych"_s);
}

TEST(TaxOfficeCodes, KnownCodesAreFoundAndOthersRefused) {
    const std::vector<QStringList> offices = rowsOfDataFile(u"tax_offices.tsv"_s);
    EXPECT_EQ(offices.size(), 400u);
    EXPECT_EQ(std::ranges::adjacent_find(offices, [](auto &a, auto &b) { return a.first() >= b.first(); }),
              offices.end());
    EXPECT_EQ(GetKodNaczUrz(u"0202"_s), u"0202 - NACZELNIK URZĘDU SKARBOWEGO W BOLESŁAWCU"_s);
    EXPECT_EQ(GetKodNaczUrz(u"1228"_s), u"1228 - NACZELNIK DRUGIEGO URZĘDU SKARBOWEGO KRAKÓW"_s);
    EXPECT_EQ(GetKodNaczUrz(u"3271"_s),
              u"3271 - NACZELNIK ZACHODNIOPOMORSKIEGO URZĘDU SKARBOWEGO W SZCZECINIE"_s);
    EXPECT_EQ(GetKodUrzeduSkarbowego(u"1471"_s, u"firmy"_s), u"1471"_s);
    EXPECT_EQ(failureOf([] { GetKodNaczUrz({}); }), u"Brak kodu urzędu skarbowego firmy"_s);
    EXPECT_EQ(failureOf([] { GetKodNaczUrz(u"9999"_s); }),
              u"Brak kodu naczelnika urzędu skarbowego o kodzie 9999"_s);
    EXPECT_EQ(failureOf([] { GetKodUrzeduSkarbowego({}, u"firmy"_s); }),
              u"Brak kodu Urzędu Skarbowego firmy."_s);
    EXPECT_EQ(failureOf([] { GetKodUrzeduSkarbowego(u"020"_s, u"firmy"_s); }),
              u"Nieprawidłowy kod Urzędu Skarbowego firmy : 020."_s);
}

TEST(BirthDates, EachModeCountsItsOwnYears) {
    const TDateTime birth = encodeDate(1980, 6, 15);
    const auto ages = [&](TDateTime day) {
        return std::array{ageOn(day, birth, 0), ageOn(day, birth, 1), ageOn(day, birth, 2)};
    };
    EXPECT_EQ(ages(encodeDate(2020, 6, 1)), (std::array{40, 39, 39}));
    EXPECT_EQ(ages(encodeDate(2020, 6, 30)), (std::array{40, 39, 40}));
    EXPECT_EQ(ages(encodeDate(2020, 7, 1)), (std::array{40, 40, 40}));
    EXPECT_EQ(ages(birth + 1), (std::array{0, 0, 0}));
    EXPECT_EQ(ages(birth - 400), (std::array{0, 0, 0}));
}

TEST(Interest, EachStretchOfOneRateIsRoundedByItself) {
    const auto march = [](int day) { return int(encodeDate(2023, 3, 1)) + day - 1; };
    const auto rate = [&](int from, int to, int percent) {
        return TOdsetki{march(from), march(to), Money::fromInteger(percent)};
    };
    const struct {
        const char *name;
        std::vector<TOdsetki> rates;
        QStringView interest;
    } cases[] = {
        {"one rate", {rate(1, 31, 8)}, u"2.19"},
        {"two rates", {rate(1, 15, 8), rate(16, 31, 10)}, u"2.47"},
        {"equal rates are one stretch", {rate(1, 15, 8), rate(16, 31, 8)}, u"2.19"},
        {"a later rate overrides an open one", {rate(1, 999, 8), rate(16, 999, 10)}, u"2.47"},
        {"a gap, rounded on both sides", {rate(1, 12, 8), rate(19, 31, 8)}, u"0.88"},
        {"no rate at first", {rate(16, 31, 10)}, u"1.37"},
        {"a change on the day of payment", {rate(1, 19, 8), rate(20, 31, 73)}, u"3.97"},
        {"no rates", {}, u"0"},
    };
    const Money amount = Money::fromInteger(1000);
    for (const auto &[name, rates, interest] : cases)
        EXPECT_EQ(interestFor(amount, march(10), march(20), rates).toText(), interest.toString()) << name;
    EXPECT_EQ(OdsetkiDni(march(10), march(20)), 10);
    for (const auto &[due, paid] : {std::pair{march(10), march(10)}, {0, march(10)}, {march(10), 0}}) {
        EXPECT_EQ(interestFor(amount, due, paid, cases[0].rates), Money());
        EXPECT_EQ(OdsetkiDni(due, paid), 0);
    }
}

TEST(BranchAddress, IsCutAtItsLinesAndWords) {
    const auto parts = [](const QString &address) {
        const TDaneZusu found = branchAddressParts(address);
        return QStringList{found.Ulica, found.KodPocztowy, found.Miasto, found.Telefon, found.Fax}.join(u'|');
    };
    EXPECT_EQ(parts(u"ul. Długa 5\r\n00-701 Warszawa\r\nTel: 22 111, 22 222 Fax: 22 333"_s),
              u" Długa 5\r|00-701| Warszawa\r|22 111|22 333"_s);
    EXPECT_EQ(parts(u"Rynek 1\r\n31-100 Kraków"_s), u"Rynek 1\r|31-100| Kraków||"_s);
    EXPECT_EQ(parts(u"Rynek 1\r\n31-100 Kraków\r\nTel: 12 111\r\nFax: 12 333"_s),
              u"Rynek 1\r|31-100| Kraków\r|12 111|12 333"_s);
    EXPECT_EQ(parts({}), u"||||"_s);
}
