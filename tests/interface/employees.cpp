#include "interface/table_host.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// "Nowak" "Anna" has just been posted.
class HostWhoHired : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        employees = OpenTable(u"PRACOWNICY", false);
        ASSERT_TRUE(postEmployee(u"Nowak", u"Anna"));
    }

    testing::AssertionResult postEmployee(const dadeve_char *surname, const dadeve_char *givenName) const {
        return succeeded(TableInsert(employees) && SetTableFieldAsString(employees, u"Nazwisko", surname) &&
                         SetTableFieldAsString(employees, u"Imie", givenName) && TablePost(employees));
    }

    // How many rows each of the registers has in which everybody gets one.
    QString rowsOfEverybody() const {
        QStringList counts;
        for (const char16_t *table :
             {u"PRACOWNK", u"PracDane", u"ADRES", u"Wyksztal", u"ObowObr", u"Ubezpiec", u"Samochod",
              u"Rachunki", u"US", u"PODLICZ", u"HISTORIA", u"Donalicz"})
            counts += onCompany(u"SELECT COUNT(*) FROM %1"_s.arg(table));
        return counts.join(QString());
    }

    int employees = 0;
};

} // namespace

TEST_F(HostWhoHired, SheHasHerRowsAndHerMainEmployment) {
    EXPECT_EQ(rowsOfEverybody(), u"111111111111"_s);
    const int personalData = OpenTable(u"DANE PERSONALNE", false);
    EXPECT_EQ(textIn(personalData, u"Plec"), u"kobieta"_s);
    EXPECT_EQ(textIn(personalData, u"Stan_cywilny"), u"panna"_s);
    EXPECT_EQ(textIn(OpenTable(u"ADRESY", false), u"M_Kraj"), u"Polska"_s);
    const int employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
    EXPECT_EQ(walk(employments, u"AzNazwa"), u"Podstawowe"_s);
    EXPECT_TRUE(GetTableFieldAsBoolean(employments, u"X_Default"));
    EXPECT_THAT(
        onCompany(u"SELECT GLOBAL, Koszty_uzyskania, Ulga_podatkowa, PITZero26, UlgaKlSr FROM PODLICZ"_s),
        ElementsAre(u"1|1|1|1|1"_s));
    EXPECT_THAT(onCompany(u"SELECT Umowa_o_prace, LDAP, Zwolniony, X_AktZRecCount FROM PRACOWNK"_s),
                ElementsAre(u"1|1|1|1"_s));
    EXPECT_THAT(onCommon(u"SELECT COUNT(*) FROM LOCKS"_s), ElementsAre(u"0"_s));

    ASSERT_TRUE(TableEdit(personalData));
    EXPECT_FALSE(SetTableFieldAsString(personalData, u"PESEL", u"85031212344"));
    EXPECT_THAT(lastError().toStdString(), HasSubstr("Niepoprawny numer PESEL"));
    EXPECT_TRUE(
        succeeded(SetTableFieldAsString(personalData, u"PESEL", u"85031212343") && TablePost(personalData)));
    EXPECT_EQ(textIn(personalData, u"Data_urodzenia"), u"12-03-1985"_s);

    EXPECT_FALSE(GetZatrIndParams(u"ECP"));
    EXPECT_EQ(lastError(), QString());
    EXPECT_FALSE(GetZatrIndParams(u"Nieznana"));
    EXPECT_THAT(lastError().toStdString(), HasSubstr("Nieznana"));
}

TEST_F(HostWhoHired, ADeleteHidesHerAndKeepsAllHerRows) {
    const int all = OpenTable(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)", false);
    EXPECT_EQ(walk(all, u"Nazwisko"), u"Nowak"_s);
    EXPECT_FALSE(TableDelete(OpenTable(u"AKTUALNE ZATRUDNIENIE", false)));

    EXPECT_TRUE(succeeded(TableCanDelete(employees) && TableDelete(employees)));
    EXPECT_EQ(TableRecordCount(employees), 0);
    TableRefresh(all, false, false); // reads only when the counter has moved
    EXPECT_EQ(TableRecordCount(all), 0);
    EXPECT_EQ(rowsOfEverybody(), u"111111111111"_s);
    EXPECT_THAT(onCompany(u"SELECT Skasowany FROM PRACOWNK UNION ALL SELECT Skasowany FROM HISTORIA"_s),
                ElementsAre(u"1"_s, u"1"_s));

    ASSERT_TRUE(postEmployee(u"Kowalski", u"Jan"));
    onCompany(u"INSERT INTO PRACOWNK (Nazwisko, Imie, Skasowany) VALUES ('Żak', 'Ewa', 0)"_s);
    onCommon(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    EXPECT_TRUE(succeeded(TableDelete(employees))) << "the list is as long as before";
    EXPECT_EQ(walk(employees, u"Nazwisko"), u"Żak"_s);
}

TEST_F(HostWhoHired, NobodyElseGetsHisEntriesWhenOneIsDeletedDuringHisEdit) {
    ASSERT_TRUE(postEmployee(u"Kowalski", u"Jan"));
    ASSERT_TRUE(succeeded(TableEdit(employees) && SetTableFieldAsString(employees, u"Identyfikator", u"X5")));
    onCompany(
        u"UPDATE PRACOWNK SET Skasowany=1 WHERE X_I=2; UPDATE HISTORIA SET Skasowany=1 WHERE X_IPracownik=2"_s);
    onCommon(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    EXPECT_TRUE(
        refusedWith(TablePost(employees),
                    u"PRACOWNICY (PRACOWNK): Bieżący rekord został usunięty przez innego użytkownika"_s));
    EXPECT_EQ(textIn(employees, u"Nazwisko"), QString());
    EXPECT_FALSE(UmPracaBeforeInsert(0) && TableInsert(OpenTable(u"UMOWY O PRACĘ", false)) &&
                 TablePost(OpenTable(u"UMOWY O PRACĘ", false)));
    TableCancel(OpenTable(u"UMOWY O PRACĘ", false));
    EXPECT_THAT(onCompany(u"SELECT Identyfikator FROM PRACOWNK WHERE Identyfikator='X5'"_s),
                testing::IsEmpty());

    const int persons = OpenTable(u"DANE PERSONALNE", false);
    EXPECT_TRUE(refusedWith(TableEdit(persons), u"Brak pozycji do poprawienia"_s));
    EXPECT_EQ(walk(employees, u"Nazwisko"), u"Nowak"_s);
}

TEST_F(HostWhoHired, ARaiseForSomebodyWhomAnotherHasDeletedNamesTheReason) {
    const int contracts = OpenTable(u"UMOWY O PRACĘ", false);
    const auto enter = [&](quint8 kind, const dadeve_char *day) {
        return UmPracaBeforeInsert(kind) && TableInsert(contracts) &&
               SetTableFieldAsString(contracts, u"Data_zawarcia_umowy", day) && TablePost(contracts);
    };
    ASSERT_TRUE(succeeded(enter(0, u"01-01-2020")));
    onCompany(u"UPDATE PRACOWNK SET Skasowany=1; UPDATE HISTORIA SET Skasowany=1"_s);
    onCommon(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    EXPECT_TRUE(
        refusedWith(enter(1, u"01-06-2025"), u"Ten rekord został usunięty przez innego użytkownika"_s));
    TableCancel(contracts);
    EXPECT_THAT(onCompany(u"SELECT COUNT(*) FROM UMPRACA"_s), ElementsAre(u"1"_s));
}

TEST_F(HostWhoHired, AGradeUnderAnAssessmentThatAnotherHasDeletedIsRefused) {
    const int assessments = OpenTable(u"OCENY ROZWOJU", false),
              grades = OpenTable(u"OCENA KWAL.DOD.PRZEŁOŻONY", false);
    const auto grade = [&] {
        return TableInsert(grades) && SetTableFieldAsInteger(grades, u"Priorytet", 1) && TablePost(grades);
    };
    ASSERT_TRUE(succeeded(TableInsert(assessments) && TablePost(assessments) && grade()));
    onCompany(u"DELETE FROM OCENAKWAL; DELETE FROM OCENA"_s);
    EXPECT_TRUE(refusedWith(
        grade(),
        u"Nie można zapisać pozycji (OCENA KWAL.DOD.PRZEŁOŻONY) bez zapisanej pozycji nadrzędnej (OCENY ROZWOJU)"_s));
    TableCancel(grades);
    EXPECT_THAT(onCompany(u"SELECT COUNT(*) FROM OCENAKWAL"_s), ElementsAre(u"0"_s));
}

TEST_F(HostWhoHired, ANewOneGetsHisRowsHoweverTheListIsShown) {
    const std::function<void()> ways[] = {
        [&] { TableFilter(employees, u"Nazwisko='Nowak'", u""); },
        [&] { TableFilter(employees, u"", u"[Zwolniony]=0"); }, // he leaves it when he gets his employment
        [&] { TableFilter(employees, u"", u"[Nazwisko]='Nowak'"); },
        [&] {
            TableFilter(employees, u"", u"");
            TableDisableMasterDetail(employees, true);
        },
    };
    int hired = 1;
    for (const auto &show : ways) {
        SCOPED_TRACE(hired);
        show();
        EXPECT_TRUE(postEmployee(u"Kowalski", u"Jan"));
        EXPECT_EQ(rowsOfEverybody(), QString::number(++hired).repeated(12));
        EXPECT_THAT(onCompany(u"SELECT COUNT(DISTINCT X_IPracownik) FROM HISTORIA"_s),
                    ElementsAre(QString::number(hired)));
    }
}

TEST_F(HostWhoHired, AnAbsenceIsPostedOrRefusedBeforeTheListLeavesHer) {
    const int employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
    const int absences = OpenTable(u"NIEOBECNOŚCI", false);
    const auto period = [](int table, dadeve_date from, dadeve_date to) {
        return SetTableFieldAsDate(table, u"Od", from) && SetTableFieldAsDate(table, u"Do", to);
    };
    ASSERT_TRUE(
        succeeded(TableEdit(employments) && period(employments, 43000, 46000) && TablePost(employments)));
    ASSERT_TRUE(postEmployee(u"Żak", u"Ewa"));
    const std::function<void()> moves[] = {
        [&] { TableNext(employees); },
        [&] { TableFilter(employees, u"Nazwisko='Żak'", u""); },
        [&] { TableFilter(employees, u"", u"[Nazwisko]='Żak'"); },
    };
    dadeve_date day = 44000;
    for (const auto &move : moves) {
        day += 10;
        for (const bool overlaps : {false, true}) {
            TableFilter(employees, u"", u"");
            ASSERT_TRUE(TableLocate(employees, u"X_I", variant(1), false));
            ASSERT_TRUE(succeeded(TableInsert(absences) && period(absences, day, day + 2) &&
                                  SetTableFieldAsInteger(absences, u"Rodzaj_nieobecnosci", 0)));
            move();
            EXPECT_EQ(lastError().contains(u"pokrywa się"), overlaps);
            EXPECT_EQ(textIn(employees, u"Nazwisko"), overlaps ? u"Nowak"_s : u"Żak"_s);
            TableCancel(absences);
        }
    }
    EXPECT_THAT(onCompany(u"SELECT X_IHistoria FROM OkresHis"_s), ElementsAre(u"1"_s, u"1"_s, u"1"_s));
}

TEST_F(HostWhoHired, HerRulesNeedTheOtherModules) {
    ASSERT_TRUE(FreeDataModule(u"KrtData"));
    EXPECT_FALSE(TableInsert(employees));
    EXPECT_THAT(lastError().toStdString(), HasSubstr("Brak modułu danych"));
    EXPECT_FALSE(OpenTable(u"PRACOWNICY", false));
    ASSERT_TRUE(CreateDataModule(u"KrtData"));
    EXPECT_TRUE(postEmployee(u"Kowalski", u"Jan"));
    EXPECT_EQ(rowsOfEverybody(), u"222222222222"_s);
}
