// A host prints payslips.

#include "interface/paid_employee.h"

using namespace Qt::StringLiterals;

namespace {

// Prints two payslip documents, 33 for one payroll position and 47 for a span of months, and looks
// for expected texts on the page or for the reason of a refusal. Document 47 takes its span from
// the user's settings, so they have to be chosen before it is printed, while 33 needs a current
// position. The later tests detach or edit tables first and then check both the page and the
// tables.
struct HostWhoPrintsPayslips : HostWithPaidEmployee {
    // Each text is sought on its own as a substring, so neither order nor repetition is checked,
    // and one missing text does not stop the search for the rest.
    static void expectOn(const QString &page, std::initializer_list<QStringView> texts) {
        for (const QStringView text : texts)
            EXPECT_TRUE(page.contains(text))
                << text.toString().toStdString() << " is not in " << page.toStdString();
    }

    static void choose(std::initializer_list<std::pair<const dadeve_char *, int>> options) {
        for (const auto &[name, value] : options)
            WriteUserIniInt(u"Zaświadczenie", name, value);
    }
    static void chooseAugustToOctober() {
        choose({{u"mainPasekRokKartOd", 2025}, {u"mainPasekMcKartOd", 8}});
        choose({{u"mainPasekRokKartDo", 2025}, {u"mainPasekMcKartDo", 10}});
        choose({{u"mainPasekRokWyplOd", 2025}, {u"mainPasekMcWyplOd", 8}});
        choose({{u"mainPasekRokWyplDo", 2025}, {u"mainPasekMcWyplDo", 10}});
    }
};

} // namespace

TEST_F(HostWhoPrintsPayslips, OfAPosition) {
    // The amounts hang together: 5 000,00 less 488,00, 75,00, 122,50, 388,31 and 188,00 leaves 3
    // 738,19.
    expectOn(textOfPage(33),
             {u"Nowak Anna", u"Nr listy: 3/25 Data wypł.: 31-10-2025 Kartoteka: październik",
              u"Okres: 01-10-2025 : 31-10-2025", u"Zasadnicza: 5 000,00", u"Składka emeryt.prac.: 488,00",
              u"Składka rent.prac.: 75,00", u"Składka chor.prac.: 122,50", u"Składka zdrow.: 388,31",
              u"Podatek dochodowy: 188,00", u"Do wypłaty: 3 738,19"});
    ASSERT_TRUE(succeeded(TableDelete(positions)));
    EXPECT_TRUE(refusedWith(PreviewMakieta(33, u"", u"", nullptr), u"Nie wybrano pozycji listy płac"_s));
}

TEST_F(HostWhoPrintsPayslips, OfSeveralMonths) {
    const auto isRefused = [](const QString &reason) {
        return refusedWith(PreviewMakieta(47, u"", u"", nullptr), reason);
    };
    // Neither period is chosen yet, and the card period is the one reported first.
    EXPECT_TRUE(isRefused(u"Pasek z kartoteki: nie podano prawidłowego okresu kartotek"_s));
    choose({{u"mainPasekRokKartOd", 2025}, {u"mainPasekMcKartOd", 9}});
    choose({{u"mainPasekRokKartDo", 2025}, {u"mainPasekMcKartDo", 10}});
    EXPECT_TRUE(isRefused(u"Pasek z kartoteki: nie podano prawidłowego okresu wypłat"_s));
    choose({{u"mainPasekRokWyplOd", 2025}, {u"mainPasekMcWyplOd", 8}});
    // August to July of the same year: both ends are valid, only their order is wrong.
    choose({{u"mainPasekRokWyplDo", 2025}, {u"mainPasekMcWyplDo", 7}});
    EXPECT_TRUE(isRefused(u"Pasek z kartoteki: koniec okresu wypłat wypada przed jego początkiem"_s));
    // Only the month is rewritten, as the year 2025 stays from the earlier choice. Payments now
    // run from August to October but cards from September, so pay adds up three months (3 × 5
    // 000,00 = 15 000,00) and income two (10 000,00).
    choose({{u"mainPasekMcWyplDo", 10}});

    // Pay counts by the payment, and income by the card.
    expectOn(textOfPage(47), {u"Data wypł.: 31-08-2025 : 31-10-2025", u"Okres: 01-08-2025 : 31-10-2025",
                              u"Zasadnicza: 15 000,00", u"Wynagrodzenie netto: 11 214,57",
                              u"Płace 1/25 31-08-2025 0,00 0,00 3 738,19 0,00 Płace 2/25",
                              u"Podsumowanie 0,00 0,00 11 214,57 0,00", u"Dochody: 30-09-2025 : 31-10-2025",
                              u"Przychód brutto: 10 000,00", u"Podsumowanie 0,00 0,00 7 476,38 0,00"});
}

// A host that walks through many rows detaches the details, which then stand elsewhere.
TEST_F(HostWhoPrintsPayslips, WithTheirOwnDataWhileDetailsAreDetached) {
    chooseAugustToOctober();
    const int employees = OpenTable(u"PRACOWNICY", false), persons = OpenTable(u"DANE PERSONALNE", false);
    const auto enterNumber = [persons](const dadeve_char *pesel) {
        ASSERT_TRUE(succeeded(TableEdit(persons) && SetTableFieldAsString(persons, u"PESEL", pesel) &&
                              TablePost(persons)));
    };
    // This goes to Nowak, as Zając is hired only afterwards and gets the second number.
    enterNumber(u"85052012340");
    hire(u"Zając", u"Jan");
    enterNumber(u"90010112349");
    // From here moving through employees or lists no longer moves their details, so the personal
    // data stay on Zając's row while the employee is Nowak.
    ASSERT_TRUE(succeeded(TableDisableMasterDetail(employees, 1) && TableDisableMasterDetail(lists, 1)));
    TableFirst(employees);
    TableFirst(lists);
    expectOn(textOfPage(33), {u"Nowak Anna", u"Nr listy: 3/25", u"31-10-2025", u"PESEL: 85052012340"});
    expectOn(textOfPage(47), {u"Nowak Anna", u"PESEL: 85052012340"});
    // Document 33 follows the position, so it still prints Nowak although the current employee is
    // now the last one.
    TableLast(employees);
    expectOn(textOfPage(33), {u"Nowak Anna", u"PESEL: 85052012340"});
    ASSERT_TRUE(succeeded(TableDisableMasterDetail(employees, 0)));
    // Once attached again, the details follow the current employee, Zając.
    EXPECT_EQ(textIn(persons, u"PESEL"), u"90010112349");
}

TEST_F(HostWhoPrintsPayslips, WithoutStoringWhatIsBeingEdited) {
    chooseAugustToOctober();
    for (const auto &[name, field] :
         {std::pair{u"PRACOWNICY", u"Imie"}, {u"AKTUALNE ZATRUDNIENIE", u"AzNazwa"}})
        for (const int document : {33, 47}) {
            const int table = OpenTable(name, false);
            const QString before = textIn(table, field);
            TableFilter(table, u"[X_I]>0", u"");
            ASSERT_TRUE(succeeded(TableEdit(table) && SetTableFieldAsString(table, field, u"Inna")));
            EXPECT_NE(textOfPage(document), u"");
            // Had printing posted the row, cancelling could no longer bring the old value back.
            ASSERT_TRUE(succeeded(TableCancel(table)));
            EXPECT_EQ(textIn(table, field), before) << document;
        }
    // A position that is inserted but not yet posted counts as none chosen.
    ASSERT_TRUE(succeeded(TableInsert(positions)));
    EXPECT_TRUE(refusedWith(PreviewMakieta(33, u"", u"", nullptr), u"Nie wybrano pozycji listy płac"_s));
}
