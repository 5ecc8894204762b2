/*
 * Checks how long an employee has worked, on which date a given seniority is reached, and when
 * absences may be changed. The fixture posts a current employment, one month of unpaid leave, two
 * earlier employments and a finished school, and the expected periods follow from these dates.
 * Later tests end an edit of her education in several ways, or close the register of absences and
 * try to change it. Reading the periods depends on which employee is current, so PRACOWNICY is
 * opened again after its tables were closed.
 */
#include "interface/table_host.h"

#include "platform/system/date_time.h"

using namespace Qt::StringLiterals;

namespace {

// Kinds of seniority, which also serve as indexes into dadeve_periods.Okres, so their values must
// not change.
enum { general = 0, leave = 2 };

// Anna Nowak has worked here since 2020, with a month of unpaid leave; before that she studied and had two
// employments that overlap.
class HostWithSeniority : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        const int employees = OpenTable(u"PRACOWNICY", false);
        TableInsert(employees);
        SetTableFieldAsString(employees, u"Nazwisko", u"Nowak");
        SetTableFieldAsString(employees, u"Imie", u"Anna");
        ASSERT_TRUE(succeeded(TablePost(employees)));

        // The employment already exists once the employee is posted, so it is edited and not
        // inserted. Its end is cleared to keep it running.
        const int employment = OpenTable(u"AKTUALNE ZATRUDNIENIE", false);
        TableEdit(employment);
        SetTableFieldAsDate(employment, u"Od", encodeDate(2020, 1, 1));
        SetTableFieldClear(employment, u"Do");
        ASSERT_TRUE(succeeded(TablePost(employment)));
        absences = OpenTable(u"NIEOBECNOŚCI", false);
        ASSERT_TRUE(succeeded(postPeriod(absences, encodeDate(2021, 6, 1), encodeDate(2021, 6, 30))));

        const int history = OpenTable(u"HISTORIA ZATRUDNIENIA", false);
        // The two overlap in 2013 and 2014. Counted once, they run from January 2010 to June 2016,
        // which is 6 years and 6 months.
        ASSERT_TRUE(succeeded(postPeriod(history, encodeDate(2010, 1, 1), encodeDate(2014, 12, 31))));
        ASSERT_TRUE(succeeded(postPeriod(history, encodeDate(2013, 1, 1), encodeDate(2016, 6, 30))));

        const int education = OpenTable(u"WYKSZTAŁCENIE", false);
        TableEdit(education);
        SetTableFieldAsInteger(education, u"Wyksztalcenie", 6);
        SetTableFieldAsDate(education, u"Data_ukonczenia_szkoly", encodeDate(2009, 6, 30));
        ASSERT_TRUE(succeeded(TablePost(education)));
    }

    static bool postPeriod(int table, TDateTime from, TDateTime to) {
        return TableInsert(table) && SetTableFieldAsDate(table, u"Od", from) &&
               SetTableFieldAsDate(table, u"Do", to) && TablePost(table);
    }

    static QString written(dadeve_period period) {
        return u"%1/%2/%3"_s.arg(period.Year).arg(period.Month).arg(period.Day);
    }

    // Starts from 9/9/9, so that a call which writes nothing can be told from one that gives zero.
    QString seniority(int kind, int mode) const {
        dadeve_period period = {9, 9, 9};
        GetStaz(kind, mode, yearEnd, &period);
        return written(period);
    }

    const TDateTime yearEnd = encodeDate(2024, 12, 31);
    int absences = 0;
};

} // namespace

TEST_F(HostWithSeniority, AsksHowLongSheHasWorked) {
    // The school ended on 30-06-2009 and counts for 8 years, so its period begins on 01-07-2001.
    EXPECT_EQ(walk(OpenTable(u"OKRESY DO URLOPU", false), u"Od"), u"01-07-2001");
    // Mode 1 is the work here, 5 years less the month of unpaid leave; mode 2 is the 6/6/0 before
    // it; mode 0 is their sum. Mode 3 is unknown and leaves the period alone.
    EXPECT_EQ(seniority(general, 0), u"11/5/0");
    EXPECT_EQ(seniority(general, 1), u"4/11/0");
    EXPECT_EQ(seniority(general, 2), u"6/6/0");
    EXPECT_EQ(seniority(general, 3), u"9/9/9");
    // The 8 years of school are added to the 11/5/0.
    EXPECT_EQ(seniority(leave, 0), u"19/5/0");

    dadeve_periods all;
    // With -1 the current employment is not counted. The window opens on 1 January 2009, so only
    // the last 6 months of school fall into it, and with 6/6/0 of work they make 7/0/0.
    StazNaDzien(-1, general, encodeDate(2009, 1, 1), yearEnd, &all);
    EXPECT_EQ(written(all.Okres[general]), u"6/6/0");
    EXPECT_EQ(written(all.Okres[leave]), u"7/0/0");

    const dadeve_period tenYears = {10, 0, 0}, atTheGap = {6, 6, 0}, never = {99, 0, 0};
    // After 6/6/0 another 3 years and 6 months are needed. From January 2020 they would end on 30
    // June 2023, and the unpaid month moves that to 31 July.
    EXPECT_EQ(WhenStaz(general, &tenYears), encodeDate(2023, 7, 31));
    // The 6/6/0 was complete in 2016, but the date given is the first day of the current
    // employment.
    EXPECT_EQ(WhenStaz(general, &atTheGap), encodeDate(2020, 1, 1));
    // Counts back from the end of 2024 by 11 years and 5 months, as if the work had never been
    // interrupted.
    EXPECT_EQ(WhenStazBegins(general, yearEnd), encodeDate(2013, 7, 31));
    EXPECT_EQ(lastError(), u"");

    EXPECT_EQ(WhenStaz(general, &never), 0);
    EXPECT_TRUE(
        lastError().startsWith(u"Znalezienie daty, dla której staż wyniesie 99L00M00D jest niemożliwe."));
    EXPECT_TRUE(refusedWith(WhenStaz(general, nullptr), u"Nie podano adresu okresu (WhenStaz)"_s));
    EXPECT_TRUE(refusedWith(WhenStazBegins(-1, yearEnd), u"Nieznany rodzaj stażu: -1 (WhenStazBegins)"_s));
    EXPECT_EQ(seniority(7, 0), u"9/9/9"); // as it was
    EXPECT_EQ(lastError(), u"Nieznany rodzaj stażu: 7 (GetStaz)");
    StazNaDzien(0, general, 0, yearEnd, nullptr);
    EXPECT_EQ(lastError(), u"Nie podano adresu okresu (StazNaDzien)");
}

TEST_F(HostWithSeniority, KeepsHerSchoolingWhenAnEditEndsWithItsTables) {
    // The last ending connects again while ZData is freed, and creates the module only afterwards.
    const std::function<void()> endings[] = {
        CloseDaneXTables,
        [] { ConnectDaneX(1); },
        [] { TableClose(OpenTable(u"PRACOWNICY", false)); },
        [] { FreeDataModule(u"PData"), CreateDataModule(u"PData"); },
        [] { FreeDataModule(u"ZData"), ConnectDaneX(1), CreateDataModule(u"ZData"); },
    };
    for (const auto &end : endings) {
        const int education = OpenTable(u"WYKSZTAŁCENIE", false);
        ASSERT_TRUE(
            succeeded(TableEdit(education) && SetTableFieldAsInteger(education, u"Wyksztalcenie", 1)));
        // Education 1 gives no period, and this shows before the edit is posted.
        EXPECT_EQ(walk(OpenTable(u"OKRESY DO URLOPU", false), u"Od"), u"");
        end();
        OpenTable(u"PRACOWNICY", false);
        // The old period is back, so the unposted edit was dropped and not saved.
        EXPECT_EQ(walk(OpenTable(u"OKRESY DO URLOPU", false), u"Od"), u"01-07-2001");
    }
}

TEST_F(HostWithSeniority, GoesOnInTheEducationThatHerSchoolingOpenedBeforeAModuleWasFreed) {
    const int education = OpenTable(u"WYKSZTAŁCENIE", false);
    ASSERT_TRUE(succeeded(
        postPeriod(OpenTable(u"OKRESY DO URLOPU", false), encodeDate(2005, 9, 1), encodeDate(2009, 6, 30))));
    ASSERT_TRUE(succeeded(FreeDataModule(u"JData") && CreateDataModule(u"JData")));
    // The handle was taken before JData was freed, and it must still allow an edit.
    EXPECT_TRUE(succeeded(TableEdit(education)));
}

TEST_F(HostWithSeniority, IsToldWhyAnAbsenceIsRefused) {
    // These days lie inside the leave of June 2021. The refused row stays open, so it can be
    // posted below once its status is 2.
    EXPECT_FALSE(postPeriod(absences, encodeDate(2021, 6, 15), encodeDate(2021, 6, 20)));
    EXPECT_EQ(lastError(), u"Nieobecność pokrywa się z innym okresem nieobecności");
    constexpr int rejected = 2;
    EXPECT_TRUE(succeeded(SetTableFieldAsInteger(absences, u"Status", rejected) && TablePost(absences)))
        << "that is why it is rejected";
    TableDelete(absences);

    WriteProgramIniBool(u"Ewidencje", u"checkNieobecnosc", true);
    WriteProgramIniDate(u"Ewidencje", u"dataNieobecnosc", encodeDate(2021, 12, 31));
    const QString closed =
        u"Nie można dokonać zmian, ewidencja na dzień 31-12-2021 została zamknięta (Nowak Anna)"_s;
    EXPECT_FALSE(postPeriod(absences, encodeDate(2021, 10, 4), encodeDate(2021, 10, 8)));
    EXPECT_EQ(lastError(), closed);
    // Drops the refused row, so that the deletion meets the absence of June 2021.
    TableCancel(absences);
    EXPECT_TRUE(refusedWith(TableDelete(absences), closed));
    // The new dates are after the closing day, but the old ones are before it, so the post is
    // refused. The end is set first, which keeps the start from passing it in between.
    EXPECT_TRUE(succeeded(TableEdit(absences) &&
                          SetTableFieldAsDate(absences, u"Do", encodeDate(2022, 6, 30)) &&
                          SetTableFieldAsDate(absences, u"Od", encodeDate(2022, 6, 1))));
    EXPECT_TRUE(refusedWith(TablePost(absences), closed));
    TableCancel(absences);
    EXPECT_EQ(walk(absences, u"Od"), u"01-06-2021");

    // The closing day itself still counts as closed, and the next day is free. A true third
    // argument refuses without a message, and a true fourth one lets the date through.
    EXPECT_TRUE(refusedWith(DostepnaData(u"Nieobecnosc", encodeDate(2021, 12, 31), false, false), closed));
    EXPECT_TRUE(refusedWith(DostepnaData(u"Nieobecnosc", encodeDate(2021, 12, 31), true, false), {}));
    EXPECT_TRUE(succeeded(DostepnaData(u"Nieobecnosc", encodeDate(2021, 12, 31), false, true)));
    EXPECT_TRUE(succeeded(DostepnaData(u"Nieobecnosc", encodeDate(2022, 1, 1), false, false)));
}
