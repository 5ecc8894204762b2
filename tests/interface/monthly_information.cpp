// A host prints what the firm tells an employee about the insurance of a month.

#include "interface/paid_employee.h"

using namespace Qt::StringLiterals;

namespace {

struct HostWhoInformsTheInsured : HostWithPaidEmployee {
    static QString october() {
        int32_t *days[32];
        GetKartaPracy(2025, 10, days);
        return textOfPage(141);
    }
};

TEST_F(HostWhoInformsTheInsured, OfTheMonthOfTheWorkCard) {
    const QString page = october();
    for (const QStringView text :
         {u"10/2025", u"Podstawa wymiaru składki 5 000,00 5 000,00 5 000,00 4 314,50",
          u"ubezpieczonego 488,00 75,00 122,50 0,00 388,31", u"płatnika 488,00 325,00 0,00 83,50 0,00",
          u"Łączna kwota składek 1 970,31"})
        EXPECT_TRUE(page.contains(text)) << text.toUtf8().data() << " is not in " << page.toStdString();
}

// The pay lists have opened these registers already.
TEST_F(HostWhoInformsTheInsured, OfAbsencesThatAnotherProgramHasEntered) {
    EXPECT_FALSE(october().contains(u"Kod świadczenia/przerwy"));
    onCompany(u"INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO, RIP_ZASILKU, ZUS, ZAS_BRUTTO) "
              "SELECT 900, X_I, '20251006', '20251008', 3, '01102025', 300 FROM HISTORIA "
              "INSERT INTO OKRESHIS (X_IHistoria, Od, Do, Rodzaj_nieobecnosci, Status, Anuluj) "
              "SELECT X_I, '20251016', '20251018', 0, 0, 0 FROM HISTORIA"_s);
    const QString page = october();
    for (const QStringView text : {u"313 Okres od - do (rrrr-mm-dd) 2025-10-06 - 2025-10-08",
                                   u"111 Okres od - do (rrrr-mm-dd) 2025-10-16 - 2025-10-18"})
        EXPECT_TRUE(page.contains(text)) << text.toUtf8().data() << " is not in " << page.toStdString();

    // Days of pay that were typed in change no dates.
    onCompany(u"UPDATE HISTORIA SET Do='20251017' UPDATE KART_ZAS SET OKRES_DO='20251031', IL_DNI_ZAS=5"_s);
    const QString lastPage = october();
    for (const QStringView text : {u"2025-10-06 - 2025-10-17", u"2025-10-16 - 2025-10-17"})
        EXPECT_TRUE(lastPage.contains(text))
            << text.toUtf8().data() << " is not in " << lastPage.toStdString();
}

TEST_F(HostWhoInformsTheInsured, OfNobodyElse) {
    const int employees = OpenTable(u"PRACOWNICY", false), persons = OpenTable(u"DANE PERSONALNE", false);
    const int anna = GetTableFieldAsInteger(employees, u"X_I");
    const auto setPesel = [&](const dadeve_char *number) {
        EXPECT_TRUE(succeeded(TableEdit(persons) && SetTableFieldAsString(persons, u"PESEL", number) &&
                              TablePost(persons)));
    };
    setPesel(u"85052012340");
    hire(u"Kowal", u"Jan");
    setPesel(u"90010112349");

    TableDisableMasterDetail(employees, true);
    ASSERT_TRUE(TableLocate(employees, u"X_I", variant(anna), false));
    EXPECT_TRUE(october().contains(u"Nowak Anna Typ Identyfikator PESEL 85052012340"));
    EXPECT_TRUE(textOfPage(142).contains(u"Nowak Anna, PESEL: 85052012340"));
    TableDisableMasterDetail(employees, false);

    TableFilter(persons, u"Plec=7", u"");
    ASSERT_EQ(TableRecordCount(persons), 0);
    EXPECT_TRUE(october().contains(u"Nowak Anna Typ Identyfikator PESEL 85052012340"));
    EXPECT_EQ(TableRecordCount(persons), 0);
}

// What he is entering is his to store.
TEST_F(HostWhoInformsTheInsured, WhileHeChangesTheRegisters) {
    const int employment = OpenTable(u"AKTUALNE ZATRUDNIENIE", false),
              pensions = OpenTable(u"EMERYTURY", false),
              disabilities = OpenTable(u"NIEPEŁNOSPRAWNOŚĆ", false);
    ASSERT_TRUE(succeeded(TableInsert(pensions) && TableInsert(disabilities) && TableEdit(employment)));
    EXPECT_TRUE(october().contains(u"Wymiar czasu pracy 1/1"));
    EXPECT_EQ(TableState(employment), 2);
    EXPECT_EQ(TableState(pensions), 3);
    EXPECT_EQ(TableState(disabilities), 3);
}

} // namespace
