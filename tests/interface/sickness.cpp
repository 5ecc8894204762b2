#include "interface/table_host.h"

using namespace Qt::StringLiterals;

// Anna Nowak, born in 1985, was hired full time on 1 January 2020 by a firm that pays the insurer's benefits
// too. "KARTA ZASIŁKOWA" is open on her.
class HostWithSickNotes : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        onCompany(
            u"INSERT INTO PRACOWNK (Nazwisko, Imie, Umowa_o_prace, Data_zatrudnienia, X_IKalendarz) VALUES "
            u"('Nowak', 'Anna', 1, '20200101', 1) "
            u"INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz) "
            u"SELECT X_I, 1, 1, '20200101', 1 FROM PRACOWNK "
            u"INSERT INTO PRACDANE (X_IPracownik, Data_urodzenia) SELECT X_I, '19850501' FROM PRACOWNK "
            u"INSERT INTO UMPRACA (X_IAktZatrudnienie, X_Sym, Status, Data_rozpoczecia_pracy, OkresOd, "
            u"Etat_licznik, Etat_mianownik) SELECT X_I, 0, 0, Od, Od, 1, 1 FROM HISTORIA"_s);
        OpenTable(u"PRACOWNICY", false);
        cards = OpenTable(u"KARTA ZASIŁKOWA", false);
        ASSERT_TRUE(succeeded(cards));
    }

    bool enter(dadeve_date from, dadeve_date to) const {
        return TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", from) &&
               SetTableFieldAsDate(cards, u"OKRES_DO", to) && TablePost(cards);
    }

    void payOnClosedList(const QString &notes) const {
        onCompany(u"INSERT INTO LISTA (Zamknieta, Numer, Od, Do) VALUES (1, '7/24', '20240401', '20240430') "
                  u"INSERT INTO NPOZLIST (X_IZatrudnienie, X_ILista, VerDate) SELECT MAX(H.X_I), MAX(L.X_I), "
                  u"'20240430' FROM HISTORIA H, LISTA L "
                  u"UPDATE KART_ZAS SET X_I_L=(SELECT MAX(X_I) FROM LISTA), X_I_POZ_L_WD=(SELECT MAX(X_I) "
                  u"FROM NPOZLIST) WHERE %1"_s.arg(notes));
        enum { sickPay = 47, byFirm = 0, sicknessBenefit = 59, byInsurer = 3 };
        for (const auto &[field, benefit] :
             {std::pair(sickPay, byFirm), std::pair(sicknessBenefit, byInsurer)})
            onCompany(
                u"INSERT INTO POZLSYS (X_I_POZL, X_I_SYS, WW) SELECT X_I_POZ_L_WD, %1, SUM(ZAS_BRUTTO) FROM "
                u"KART_ZAS WHERE X_I_L>0 AND RIP_ZASILKU=%2 GROUP BY X_I_POZ_L_WD"_s.arg(field)
                    .arg(benefit));
        TableRequery(cards);
    }

    int cards = 0;
};

TEST_F(HostWithSickNotes, ASickNoteIsEnteredWithAMonthOfItsBase) {
    const int months = OpenTable(u"POZYCJE KARTY ZASIŁKOWEJ", false);
    ASSERT_TRUE(TableInsert(cards));
    SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, 1, 22));
    SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 2, 29));
    EXPECT_EQ(TableRecordCount(months), 12);
    TableFirst(months);
    ASSERT_TRUE(TableEdit(months));
    SetTableFieldAsInteger(months, u"ROK", 2023);
    SetTableFieldAsInteger(months, u"MC", 12);
    SetTableFieldAsFloat(months, u"PODST_CHOR", 4500);
    ASSERT_TRUE(TablePost(months));
    SetTableFieldAsString(cards, u"SERIA", u"ZA");
    SetTableFieldAsString(cards, u"NR", u"12");
    ASSERT_TRUE(TablePost(cards));
    EXPECT_EQ(
        lastError(),
        u"Pracownik Nowak Anna: Zwolnienie na przełomie miesiąca. Wpis zostanie rozbity. (Ostrzeżenie)\r\n"
        u"Pracownik Nowak Anna: Przekroczony limit 33 dni. Zwolnienie zostanie rozbite. (Ostrzeżenie)"_s);
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"10,23,6"_s);
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"),
              u"wynagr.za czas choroby 80%,wynagr.za czas choroby 80%,zasiłek chorobowy 80%"_s);
    TableFirst(cards);
    TableFirst(months);
    EXPECT_EQ(textIn(months, u"ETAT"), u"1"_s);
    EXPECT_EQ(textIn(months, u"KOREKTA"), u"True"_s);

    EXPECT_TRUE(refusedWith(TableDelete(cards), u"Wolno kasować tylko ostatnie zwolnienie."_s));
    TableInsert(cards);
    EXPECT_TRUE(
        refusedWith(SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, 2, 29)),
                    u"Data początkowa mniejsza od końcowej z ostatniego zwolnienia. Wpisz np. 01-03-2024"_s));
    ASSERT_TRUE(TableCancel(cards));
    EXPECT_EQ(TableRecordCount(cards), 3);
}

TEST_F(HostWithSickNotes, OnlyANoteThatGoesOnTakesOverTheKindOfTheLastOne) {
    constexpr int sickness = 0, childIll = 5;
    const auto kindOf = [this](dadeve_date from, dadeve_date to) {
        EXPECT_TRUE(enter(from, to)) << lastError().toStdString();
        return GetTableFieldAsInteger(cards, u"R_NIEOB");
    };
    ASSERT_TRUE(TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, 7, 1)) &&
                SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 7, 3)) &&
                SetTableFieldAsInteger(cards, u"R_NIEOB", childIll) && TablePost(cards));
    EXPECT_EQ(kindOf(dateOf(2024, 7, 4), dateOf(2024, 7, 5)), childIll);
    EXPECT_EQ(kindOf(dateOf(2024, 7, 15), dateOf(2024, 7, 19)), sickness);
    ASSERT_TRUE(TableInsert(cards) && SetTableFieldAsInteger(cards, u"R_NIEOB", childIll));
    ASSERT_TRUE(SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, 7, 29)) && TablePost(cards));
    EXPECT_EQ(GetTableFieldAsInteger(cards, u"R_NIEOB"), childIll) << "entered first";
}

TEST_F(HostWithSickNotes, ACancelledChangeOfANoteLeavesTheMonthsOfItsBase) {
    const int months = OpenTable(u"POZYCJE KARTY ZASIŁKOWEJ", false);
    const auto move = [this](int month) {
        return SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, month, 8)) &&
               SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, month, 4));
    };
    ASSERT_TRUE(succeeded(TableInsert(cards) && move(3) && SetTableFieldAsString(cards, u"SERIA", u"ZA") &&
                          SetTableFieldAsString(cards, u"NR", u"12") && TablePost(cards)));
    const QString before = walk(months, u"MC");
    ASSERT_TRUE(TableEdit(cards) && move(4));
    lastError(); // without pay in these months the base is that of the contract
    EXPECT_NE(walk(months, u"MC"), before);
    ASSERT_TRUE(succeeded(TableCancel(cards)));
    EXPECT_EQ(walk(months, u"MC"), before);
}

// Over the month's end, and past the 33 days that the employer pays.
TEST_F(HostWithSickNotes, ANoteThatGetsLongerIsStoredLikeANewOne) {
    const auto enter = [this](dadeve_date from, dadeve_date to) {
        return TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", from) &&
               SetTableFieldAsDate(cards, u"OKRES_DO", to) && SetTableFieldAsString(cards, u"SERIA", u"ZA") &&
               SetTableFieldAsString(cards, u"NR", u"12") && TablePost(cards);
    };
    ASSERT_TRUE(enter(dateOf(2024, 1, 22), dateOf(2024, 1, 25)));
    ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsFloat(cards, u"PROC_ZAS", 70) && TablePost(cards));
    ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 2, 29)) &&
                TablePost(cards));
    EXPECT_EQ(
        lastError(),
        u"Pracownik Nowak Anna: Zwolnienie na przełomie miesiąca. Wpis zostanie rozbity. (Ostrzeżenie)\r\n"
        u"Pracownik Nowak Anna: Przekroczony limit 33 dni. Zwolnienie zostanie rozbite. (Ostrzeżenie)"_s);
    EXPECT_EQ(GetTableFieldAsDate(cards, u"OKRES_OD"), dateOf(2024, 1, 22)) << "the host stays on its note";
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"10,23,6"_s);
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"),
              u"wynagr.za czas choroby 80%,wynagr.za czas choroby 80%,zasiłek chorobowy 80%"_s);
    EXPECT_EQ(walk(cards, u"PROC_ZAS"), u"70,70,80"_s) << "what was typed in stays with its benefit";
    TableFirst(cards);
    ASSERT_TRUE(TableEdit(cards));
    EXPECT_TRUE(refusedWith(SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 2, 3)),
                            u"Zwolnienie pokrywa się z następnym. Wpisz np. 31-01-2024"_s));
}

// The firm pays 33 days of a year, in whatever order they are entered.
TEST_F(HostWithSickNotes, ANoteThatComesLateIsSplitWhereClosedListsHavePaidTheFirmsDays) {
    const auto enter = [this](dadeve_date from, dadeve_date to) {
        return TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", from) &&
               SetTableFieldAsDate(cards, u"OKRES_DO", to) && SetTableFieldAsString(cards, u"SERIA", u"ZA") &&
               SetTableFieldAsString(cards, u"NR", u"12") && TablePost(cards);
    };
    const QString firm = u"wynagr.za czas choroby 80%"_s, insurer = u"zasiłek chorobowy 80%"_s;
    ASSERT_TRUE(enter(dateOf(2024, 4, 1), dateOf(2024, 4, 28)));
    onCompany(
        u"INSERT INTO LISTA (Zamknieta) VALUES (1) UPDATE KART_ZAS SET X_I_L=(SELECT MAX(X_I) FROM LISTA)"_s);
    TableRequery(cards);
    ASSERT_TRUE(enter(dateOf(2024, 2, 12), dateOf(2024, 2, 14))) << lastError().toStdString();
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"3,28"_s);
    TableFirst(cards);
    ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 2, 20)) &&
                TablePost(cards))
        << lastError().toStdString();
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"5,4,28"_s);
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, insurer, firm}).join(u','));
    ASSERT_TRUE(enter(dateOf(2024, 5, 6), dateOf(2024, 5, 7)));
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, insurer, firm, insurer}).join(u','));

    TableFirst(cards);
    TableNext(cards);
    TableNext(cards);
    ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 4, 20)) &&
                TablePost(cards))
        << lastError().toStdString();
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"9,20,2"_s);
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, firm, firm}).join(u','))
        << "the firm has days left for the notes before and behind it";
}

// The firm's 33 days needn't be the first ones.
TEST_F(HostWithSickNotes, APaidNoteKeepsItsPayerBehindALateOneThatTheInsurerPays) {
    ASSERT_TRUE(enter(dateOf(2024, 4, 10), dateOf(2024, 4, 30)));
    payOnClosedList(u"1=1"_s);
    ASSERT_TRUE(enter(dateOf(2024, 3, 25), dateOf(2024, 4, 9)));
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"7,5,4,21"_s);
    const QString firm = u"wynagr.za czas choroby 80%"_s, insurer = u"zasiłek chorobowy 80%"_s;
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, firm, insurer, firm}).join(u','));
}

// Then the firm, which pays 14 days a year for whoever is over 50, owes none of them.
TEST_F(HostWithSickNotes, APaidNoteGetsTheInsurerBehindALateOneThatGoesOnFromLastYear) {
    const int persons = OpenTable(u"DANE PERSONALNE", false);
    ASSERT_TRUE(succeeded(TableEdit(persons) &&
                          SetTableFieldAsDate(persons, u"Data_urodzenia", dateOf(1968, 5, 1)) &&
                          TablePost(persons)));
    ASSERT_TRUE(enter(dateOf(2023, 12, 1), dateOf(2023, 12, 31)) &&
                enter(dateOf(2024, 1, 15), dateOf(2024, 1, 28)));
    const QString firm = u"wynagr.za czas choroby 80%"_s, insurer = u"zasiłek chorobowy 80%"_s;
    ASSERT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, insurer, firm}).join(u','));
    payOnClosedList(u"1=1"_s);
    lastError();
    ASSERT_TRUE(enter(dateOf(2024, 1, 1), dateOf(2024, 1, 14)));
    EXPECT_TRUE(lastError().contains(u"Wynagrodzenie na liście 7/24 byłoby teraz inne. Po tej zmianie"_s));
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"14,17,14,14"_s);
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, insurer, insurer, insurer}).join(u','));
}

// He would have paid since 30 December, had the first days been known in time.
TEST_F(HostWithSickNotes, TheInsurerPaysOnInTheNewYearWhicheverDaysTheFirmHasPaid) {
    ASSERT_TRUE(enter(dateOf(2023, 11, 1), dateOf(2023, 11, 27)) &&
                enter(dateOf(2023, 12, 26), dateOf(2023, 12, 31)) &&
                enter(dateOf(2024, 1, 1), dateOf(2024, 1, 10)));
    const QString firm = u"wynagr.za czas choroby 80%"_s, insurer = u"zasiłek chorobowy 80%"_s;
    ASSERT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, firm, firm}).join(u','));
    payOnClosedList(u"1=1"_s);
    lastError();
    ASSERT_TRUE(enter(dateOf(2023, 12, 24), dateOf(2023, 12, 25)));
    EXPECT_TRUE(lastError().contains(u"Wynagrodzenie na liście 7/24 byłoby teraz inne. Po tej zmianie"_s));
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, insurer, firm, insurer}).join(u','));
}

// The days that an earlier note gives back to the firm are the first ones that the insurer has paid since.
TEST_F(HostWithSickNotes, APaidNoteIsSplitAgainWhenAnEarlierOneGetsShorter) {
    ASSERT_TRUE(enter(dateOf(2024, 3, 1), dateOf(2024, 3, 31)) &&
                enter(dateOf(2024, 4, 10), dateOf(2024, 4, 18)));
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"31,2,7"_s);
    payOnClosedList(u"OKRES_OD>'20240401'"_s);
    TableFirst(cards);
    lastError();
    ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 3, 27)) &&
                TablePost(cards));
    EXPECT_EQ(
        lastError(),
        u"Pracownik Nowak Anna: Brak serii i numeru zwolnienia (Ostrzeżenie)\r\n"
        u"Pracownik Nowak Anna: Przekroczony limit 33 dni. Zwolnienie zostanie rozbite. (Ostrzeżenie)\r\n"
        u"Wynagrodzenie na liście 7/24 byłoby teraz inne. Po tej zmianie "
        u"należy ją przeliczyć lub skorygować. (Ostrzeżenie)"_s);
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"27,2,4,3"_s);
    const QString firm = u"wynagr.za czas choroby 80%"_s, insurer = u"zasiłek chorobowy 80%"_s;
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, firm, firm, insurer}).join(u','));
    const QString list = textIn(cards, u"X_I_L");
    EXPECT_EQ(walk(cards, u"X_I_L"), QStringList({{}, list, list, list}).join(u','))
        << "no other list pays it";
}

// What the closed list has paid stays a fact while March is changed, so nothing is left of the change.
TEST_F(HostWithSickNotes, APaidNoteIsAsBeforeWhenAnEarlierOneComesBack) {
    ASSERT_TRUE(enter(dateOf(2024, 3, 1), dateOf(2024, 3, 31)) &&
                enter(dateOf(2024, 4, 10), dateOf(2024, 4, 18)));
    payOnClosedList(u"OKRES_OD>'20240401'"_s);
    const auto notes = [this] {
        return QStringList({walk(cards, u"OKRES_DO"), walk(cards, u"IL_DNI_ZAS"), walk(cards, u"RIP_ZASILKU"),
                            walk(cards, u"ZAS_BRUTTO"), walk(cards, u"X_I")});
    };
    const QStringList before = notes();
    const auto set = [this](const dadeve_char *column, const dadeve_char *value) {
        TableFirst(cards);
        lastError();
        EXPECT_TRUE(TableEdit(cards) && SetTableFieldAsString(cards, column, value) && TablePost(cards));
        return lastError().contains(u"przeliczyć lub skorygować"_s);
    };
    const struct {
        const dadeve_char *column, *changed, *back;
    } cases[] = {{u"X_ZAMIEN_NA_URLOP", u"True", u"False"},
                 {u"OKRES_DO", u"27-03-2024", u"31-03-2024"},
                 {u"OKRES_DO", u"29-03-2024", u"31-03-2024"}};
    for (const auto &[column, changed, back] : cases) {
        SCOPED_TRACE(QStringView(changed).toString().toStdString());
        EXPECT_TRUE(set(column, changed));
        EXPECT_NE(notes(), before);
        EXPECT_FALSE(set(column, back)) << "the list is right again";
        EXPECT_EQ(notes(), before);
    }
}

// An open list is computed again, so the first 33 days are the firm's.
TEST_F(HostWithSickNotes, ANoteOnAnOpenListIsSplitAgainWhenAnEarlierOneGetsLonger) {
    ASSERT_TRUE(enter(dateOf(2024, 1, 5), dateOf(2024, 1, 31)) &&
                enter(dateOf(2024, 2, 10), dateOf(2024, 2, 20)));
    ASSERT_EQ(walk(cards, u"IL_DNI_ZAS"), u"27,6,5"_s);
    payOnClosedList(u"OKRES_OD>'20240201'"_s);
    onCompany(u"UPDATE LISTA SET Zamknieta=0"_s);
    TableFirst(cards);
    ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 2, 2)) &&
                TablePost(cards));
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"27,2,4,2,5"_s);
    const QString firm = u"wynagr.za czas choroby 80%"_s, insurer = u"zasiłek chorobowy 80%"_s;
    EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), QStringList({firm, firm, firm, insurer, insurer}).join(u','));
}

// The firm's days and the continuation follow from earlier notes, but not where somebody knows better.
TEST_F(HostWithSickNotes, WhatWasChosenForALaterNoteStaysWhenAnEarlierOneGetsShorter) {
    const auto enter = [this](int from, int to) {
        return TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, 4, from)) &&
               SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 4, to)) && TablePost(cards);
    };
    constexpr int unpaid = 12, byInsurer = 3;
    ASSERT_TRUE(enter(1, 5) && enter(10, 18) && enter(22, 26));
    const auto choose = [this](const dadeve_char *column, int value) {
        return TableEdit(cards) && SetTableFieldAsInteger(cards, column, value) && TablePost(cards);
    };
    ASSERT_TRUE(choose(u"KONTYNUACJA", 0) && choose(u"RIP_ZASILKU", byInsurer));
    TableFirst(cards);
    TableNext(cards);
    ASSERT_TRUE(choose(u"RIP_ZASILKU", unpaid));
    const QString payers = walk(cards, u"RIP_ZASILKU"), continuations = walk(cards, u"KONTYNUACJA");
    EXPECT_EQ(continuations, u"False,True,False"_s);
    for (const int end : {4, 3}) {
        TableFirst(cards);
        ASSERT_TRUE(TableEdit(cards) && SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 4, end)) &&
                    TablePost(cards));
        EXPECT_EQ(walk(cards, u"RIP_ZASILKU"), payers) << end;
        EXPECT_EQ(walk(cards, u"KONTYNUACJA"), continuations) << end;
        payOnClosedList(u"OKRES_OD>'20240405'"_s); // for the next round
    }
}

TEST_F(HostWithSickNotes, APaidNoteIsAsBeforeWhenALateOneIsDeletedAgain) {
    const auto enter = [this](dadeve_date from, dadeve_date to) {
        return TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", from) &&
               SetTableFieldAsDate(cards, u"OKRES_DO", to) && TablePost(cards);
    };
    ASSERT_TRUE(enter(dateOf(2024, 4, 1), dateOf(2024, 4, 10)));
    payOnClosedList(u"1=1"_s);
    ASSERT_TRUE(enter(dateOf(2024, 3, 20), dateOf(2024, 3, 25)));
    EXPECT_EQ(walk(cards, u"KONTYNUACJA"), u"False,True"_s);
    TableFirst(cards);
    ASSERT_TRUE(TableDelete(cards)) << lastError().toStdString();
    EXPECT_EQ(GetTableFieldAsDate(cards, u"OKRES_OD"), dateOf(2024, 4, 1));
    EXPECT_EQ(walk(cards, u"KONTYNUACJA"), u"False"_s);
}

TEST_F(HostWithSickNotes, ANoteThatComesLateGoesBeforeOneThatAClosedListHasPaid) {
    const auto enter = [this](int from, int to) {
        return TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", dateOf(2024, 3, from)) &&
               SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 3, to)) &&
               SetTableFieldAsString(cards, u"SERIA", u"ZA") && SetTableFieldAsString(cards, u"NR", u"12") &&
               TablePost(cards);
    };
    ASSERT_TRUE(enter(18, 20));
    EXPECT_FALSE(enter(4, 8)) << "the later one can still be taken back";
    lastError();
    ASSERT_TRUE(TableCancel(cards));
    onCompany(
        u"INSERT INTO LISTA (Zamknieta) VALUES (1) UPDATE KART_ZAS SET X_I_L=(SELECT MAX(X_I) FROM LISTA)"_s);
    TableRequery(cards);
    EXPECT_FALSE(enter(4, 18)) << "one day is taken";
    ASSERT_TRUE(TableCancel(cards));
    lastError();
    ASSERT_TRUE(enter(4, 8)) << lastError().toStdString();
    lastError();
    EXPECT_EQ(walk(cards, u"IL_DNI_ZAS"), u"5,3"_s);
    TableFirst(cards);
    EXPECT_TRUE(succeeded(TableDelete(cards))) << "and can be taken back";
    ASSERT_TRUE(TableEdit(cards));
    EXPECT_TRUE(
        refusedWith(SetTableFieldAsDate(cards, u"OKRES_DO", dateOf(2024, 3, 22)),
                    u"Zwolnienie jest już wypłacone na zamkniętej liście. Dalsze dni należy wprowadzić "
                    u"jako nowe zwolnienie. Wpisz np. 20-03-2024"_s));
}
