#include "interface/table_host.h"

using namespace Qt::StringLiterals;

TEST_F(HostAtWork, GradesAnEmployeeAndReadsTheResult) {
    onCompany(
        u"INSERT INTO KWALIFIKACJE (NAZWA, Zakres_od, Zakres_do, Ocena_odn) VALUES ('Rysunek', 1, 9, 5) "
        u"INSERT INTO STANOW (Nazwa) VALUES ('Tokarz') "
        u"INSERT INTO ST_KWAL (X_I_STANOWISKA, X_I_KWAL, PRIORYTET, X_OC) SELECT X_I, 1, 0, 1 FROM STANOW "
        u"INSERT INTO UMPRACA (X_IPracownik, X_IStanowiska, OkresOd, Status, X_Sym) "
        u"SELECT 1, X_I, '20000101', 0, 0 FROM STANOW"_s);
    const int employees = OpenTable(u"PRACOWNICY", false);
    ASSERT_TRUE(succeeded(TableInsert(employees) && SetTableFieldAsString(employees, u"Nazwisko", u"Nowak") &&
                          SetTableFieldAsString(employees, u"Imie", u"Anna") && TablePost(employees)));
    const int assessments = OpenTable(u"OCENY ROZWOJU", false),
              grades = OpenTable(u"OCENA KWAL.STAN.PRZEŁOŻONY", false);
    ASSERT_TRUE(succeeded(TableInsert(assessments) && TableEdit(grades)));
    EXPECT_TRUE(refusedWith(SetTableFieldAsString(grades, u"Ocena", u"10"),
                            u"Ocena spoza zakresu, powyżej zakresu do.\r\nZakres ocen dla kwalifikacji : "
                            u"Rysunek\r\nod 1 do 9 (SetTableFieldAsString(#,Ocena))"_s,
                            grades));
    ASSERT_TRUE(succeeded(SetTableFieldAsString(grades, u"Ocena", u"7") && TablePost(grades) &&
                          TablePost(assessments)));
    EXPECT_EQ(textOf(GetTableFieldAsDecodedString, grades, u"Ocena"), u"7"_s);
    EXPECT_EQ(textOf(GetTableFieldAsDecodedString, assessments, u"OcenaPrzelProc"), u"140"_s);

    // Posted during an edit, a grade stays when that is cancelled.
    ASSERT_TRUE(succeeded(TableEdit(assessments) && TableEdit(grades) &&
                          SetTableFieldAsString(grades, u"Ocena", u"5") && TablePost(grades) &&
                          TableCancel(assessments)));
    EXPECT_EQ(textOf(GetTableFieldAsDecodedString, assessments, u"OcenaPrzelProc"), u"100"_s);
    EXPECT_TRUE(succeeded(TableDelete(assessments)));
}
