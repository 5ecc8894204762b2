#include "main/server_answers.h"

using namespace Qt::StringLiterals;

namespace {

// April 2024 begins on a Monday, which is a holiday: 21 days of work, 4 Saturdays, 5 Sundays and holidays.
// Day 31 holds what a day of work does, as a card may.
QList<int> april(int work, int saturday, int holiday) {
    QList<int> days;
    for (int day = 1; day <= 31; ++day)
        days += day == 1 || day % 7 == 0 ? holiday : day % 7 == 6 ? saturday : work;
    return days;
}

// The employment 1 lasts from 2020 on, has the calendar 1 and a card of April without absences.
class WorkCardFunctions : public ServerAnswers {
protected:
    void SetUp() override {
        ServerAnswers::SetUp();
        onCompany(u"INSERT INTO HISTORIA (Od, X_IKalendarz) VALUES ('20200101', 1)"_s);
        addCard(1, 1, 4);
    }

    static void addCard(int card, int employment, int month) {
        onCompany(
            u"INSERT INTO NKART_PR (X_I, X_I_HISTORII, X_I_KALENDARZA, ROK, MIESIAC) VALUES (%1,%2,0,2024,%3)"_s
                .arg(card)
                .arg(employment)
                .arg(month));
        setDays(card, u"NDP", april(3, 2, 1));
        setDays(card, u"NGP", april(450, 0, 0));
        setDays(card, u"DP", april(2, 1, 1));
    }
    static void setDays(int card, QStringView buffer, const QList<int> &days) {
        onCompany(u"UPDATE NKART_PR SET %1=%2 WHERE X_I=%3"_s.arg(buffer, dayBuffer(days)).arg(card));
    }

    // Absences of the employment 1 on days of April.
    static QString period(int first, int last) {
        return u"dbo.fn_BDate(4,2024)+%1, dbo.fn_BDate(4,2024)+%2"_s.arg(first - 1).arg(last - 1);
    }
    static void addSickness(int first, int last, int kind, int benefit = 0) {
        onCompany(u"INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO, R_NIEOB, RIP_ZASILKU) "
                  u"SELECT COUNT(*)+1, 1, %1, %2, %3 FROM KART_ZAS"_s.arg(period(first, last))
                      .arg(kind)
                      .arg(benefit));
    }
    static void addLeave(int first, int last, int kind) {
        onCompany(u"INSERT INTO KART_URL (X_I_HISTORII, OD, DO, R_DNIA) VALUES (1, %1, %2)"_s
                      .arg(period(first, last))
                      .arg(kind));
    }
    static void addPeriod(int first, int last, int kind) {
        onCompany(u"INSERT INTO OKRESHIS (X_IHistoria, Od, Do, Rodzaj_nieobecnosci) VALUES (1, %1, %2)"_s
                      .arg(period(first, last))
                      .arg(kind));
    }

    // A function whose last arguments are employment, day, month and year, on days of April.
    static QString onDays(QStringView callUpToDay, const QList<int> &days) {
        QStringList calls;
        for (const int day : days)
            calls += u"dbo.%1,%2,4,2024)"_s.arg(callUpToDay).arg(day);
        return calls.join(u',');
    }
};

} // namespace

// The count goes through the month's quick test, which must know every kind that a day's code does.
TEST_F(WorkCardFunctions, EveryKindOfAbsenceHasItsCodeAndIsCounted) {
    const auto expectCounted = [](int detail, int code, int count = 1) {
        expect(
            {{u"dbo.fn_KP_IsNieobExt(%1,1,2,4,2024), dbo.fn_KP_SumDP(%2,0,1,4,2024)"_s.arg(detail).arg(code),
              u"%1|%2"_s.arg(code).arg(count)}});
    };
    const int sicknessCodes[] = {4,  5,  6,  7,  8,  9,  10, 11, 23, 25, 7,
                                 11, 25, 11, 11, 11, 11, 11, 4,  11, 4,  9};
    for (int kind = 0; const int code : sicknessCodes) {
        addSickness(2, 2, kind, std::min(kind, 18));
        expectCounted(0, code);
        expectCounted(1, 100 + std::min(kind++, 18));
        onCompany(u"DELETE FROM KART_ZAS"_s);
    }
    for (int kind = 0; const int code : {12, 13, 14, 15, 16, 24, 2, 26, 2, 16, 27, 16}) {
        addLeave(2, 2, kind);
        expectCounted(0, code, code == 2 ? 21 : 1);
        expectCounted(1, 200 + kind, kind == 0 ? 0 : 1); // 200 counts remote work
        onCompany(u"DELETE FROM KART_URL"_s);
        ++kind;
    }
    for (int kind = 0; const int code : {18, 17, 21, 19, 20}) {
        addPeriod(2, 2, kind++);
        expectCounted(0, code);
        onCompany(u"DELETE FROM OKRESHIS"_s);
    }
}

TEST_F(WorkCardFunctions, SicknessGoesBeforeLeaveAndLeaveBeforePeriods) {
    addSickness(5, 6, 1);
    addSickness(6, 6, 2, 5);
    addSickness(10, 10, 8);
    addLeave(5, 8, 0);
    addLeave(11, 11, 1);
    addPeriod(7, 13, 0);
    onCompany(
        u"UPDATE KART_ZAS SET X_ZAMIEN_NA_URLOP=1 WHERE R_NIEOB=8; UPDATE KART_URL SET STATUS=2 WHERE R_DNIA=1"_s);
    const QList<int> days = {4, 5, 6, 7, 8, 9, 10, 11, 13};
    expect({
        {onDays(u"fn_KP_IsNieob(1", days), u"0|5|6|0|12|18|18|18|0"},
        {onDays(u"fn_KP_IsNieobExt(1,1", days), u"0|100|105|200|200|18|18|18|18"},
        {onDays(u"fn_KP_IsNieobExt(2,1", {4, 5, 6, 8}), u"NULL|1|2|NULL"},
        {onDays(u"fn_KP_IsNieobExt(3,1", {5, 7}), u"0|18"},
        {onDays(u"fn_KP_DP(1", days), u"2|5|6|1|12|18|18|18|1"},
        {onDays(u"fn_KP_OpisDP(0,1", {4, 5, 7, 8}), u"Dp|Cs||Uw"},
        {onDays(u"fn_KP_OpisDP(1,1", {9}) + u',' + onDays(u"fn_KP_OpisDP(2,1", {9}), u"urlop bezpłatny|"},
        {u"dbo.fn_KP_CheckNieobExt(23,0,1,4,2024), dbo.fn_KP_CheckNieobExt(13,0,1,4,2024), "
         u"dbo.fn_KP_CheckNieobExt(77,2,1,4,2024), dbo.fn_KP_CheckNieobExt(2,0,1,4,2024), "
         u"dbo.fn_KP_CheckNieobExt(2,0,1,5,2024), dbo.fn_KP_CheckNieobExt(99,0,1,0,2024)",
         u"0|0|1|1|0|0"},
        {u"dbo.fn_KP_SumDP(2,0,1,4,2024), dbo.fn_KP_SumDP(6,20,1,4,2024), dbo.fn_KP_SumDP(6,30,1,4,2024), "
         u"dbo.fn_KP_SumDP(0,0,1,4,2024), dbo.fn_KP_SumDGP(18,30,1,4,2024)",
         u"15|1|0|0|30"},
    });
}

TEST_F(WorkCardFunctions, CancelledAndRejectedAbsencesLeaveADayOfWork) {
    for (const int day : {2, 3}) {
        addLeave(day, day, 0);
        addPeriod(day + 2, day + 2, 1);
    }
    addLeave(8, 8, 0);
    onCompany(uR"(
        UPDATE KART_URL SET ANULUJ=1 WHERE DAY(OD) IN (2, 8); UPDATE KART_URL SET STATUS=2 WHERE DAY(OD)=3
        UPDATE KART_URL SET EKWIWALENT=1, IL_GODZ=240 WHERE DAY(OD)=8
        UPDATE OKRESHIS SET Anuluj=1 WHERE DAY(Od)=4; UPDATE OKRESHIS SET Status=2 WHERE DAY(Od)=5)"_s);
    expect({
        {onDays(u"fn_KP_DP(1", {2, 3, 4, 5}), u"2|2|2|2"},
        {onDays(u"fn_KP_GUrl(12,1", {8}), u"0"},
        {u"dbo.fn_KP_SumDP(2,0,1,4,2024), dbo.fn_KP_SumDP(12,0,1,4,2024), dbo.fn_KP_SumDP(17,0,1,4,2024)",
         u"21|0|0"},
    });
}

TEST_F(WorkCardFunctions, DaysOutsideTheMonthOrTheEmployment) {
    onCompany(uR"(
        UPDATE HISTORIA SET Do='20240420', ZOd='20240422', ZDo='20240422', BOd='20240429'
        INSERT INTO POZKART (X_I_KARTY, X_N, X_G) VALUES (1,2,%1)
        INSERT INTO PRACA_ZDALNA (X_IZatrudnienie, PracaZdalnaOD, PracaZdalnaDO) VALUES (1,'20240418','20240505'))"_s
                  .arg(dayBuffer(april(480, 0, 0))));
    expect({
        {onDays(u"fn_KP_DP(1", {20, 21, 22, 29}), u"1|99|99|99"},
        {onDays(u"fn_KP_OpisDP(0,1", {21}) + u',' + onDays(u"fn_KP_OpisDP(1,1", {21}),
         u"--|dni nieobjęte umową"},
        {onDays(u"fn_KP_IsPZ(1", {17, 18, 21, 31}), u"0|1|99|0"},
        {u"dbo.fn_KP_SumDP(99,0,1,4,2024), dbo.fn_KP_SumDP(2,0,1,4,2024), dbo.fn_KP_SumDP(200,0,1,4,2024)",
         u"10|14|2"},
        {onDays(u"fn_KP_NDP(1", {2, 31}) + u',' + onDays(u"fn_KP_NDP(2", {2}), u"3|0|NULL"},
        {onDays(u"fn_KP_NGP(1", {2, 31}) + u',' + onDays(u"fn_KP_NGP(2", {2}), u"7.5|0|NULL"},
    });
    onCompany(u"UPDATE HISTORIA SET EnableKP=1"_s);
    expect({{onDays(u"fn_KP_DP(1", {21, 22, 23, 29, 31}), u"99|2|99|2|0"}});
}

TEST_F(WorkCardFunctions, LeaveByTheHourGivesHoursButNoDay) {
    addLeave(2, 2, 0);
    addLeave(3, 3, 9);
    onCompany(u"UPDATE KART_URL SET EKWIWALENT=1, IL_GODZ=240"_s);
    addLeave(4, 4, 0);
    expect({
        {onDays(u"fn_KP_IsNieob(1", {2, 3, 4}), u"0|0|12"},
        {onDays(u"fn_KP_GUrl(12,1", {2, 3, 4}) + u',' + onDays(u"fn_KP_GUrl(16,1", {2, 3}), u"4|0|0|0|0"},
        {u"dbo.fn_KP_SumDP(12,0,1,4,2024), dbo.fn_KP_SumDGP(12,30,1,4,2024), "
         u"dbo.fn_KP_SumDGP(12,20,1,4,2024), "
         u"dbo.fn_KP_SumDGP(-1,0,1,4,2024)",
         u"1|11.5|0|0"},
    });
}

TEST_F(WorkCardFunctions, NormsComeFromTheCalendarsCardWhereTheOwnHasNone) {
    // The colleague 2 has the calendar's card of April; 3 has a card without norms, 4 none.
    onCompany(
        u"INSERT INTO HISTORIA (Od, X_IKalendarz) VALUES ('20200101',1), ('20200101',1), ('20200101',1)"_s);
    addCard(2, 2, 4);
    setDays(2, u"NDP", {31, 32, 3, 13, 23, 1, 2, 2});
    setDays(2, u"NGP", {60, 60, 30});
    addCard(3, 3, 4);
    setDays(3, u"NDP", {});
    setDays(3, u"NGP", {});
    addCard(4, 1, 6);
    onCompany(u"UPDATE NKART_PR SET X_I_KALENDARZA=1 WHERE X_I IN (1,2)"_s);
    const QString classes = u"dbo.fn_KP_SumNDP(0,%1), dbo.fn_KP_SumNDP(10,%1), dbo.fn_KP_SumNDP(20,%1), "
                            u"dbo.fn_KP_SumNDP(30,%1), dbo.fn_KP_SumNDP(3,%1), dbo.fn_KP_SumNGP(%1)"_s;
    expect({
        {classes.arg(u"1,4,2024"), u"30|5|4|21|21|157.5"},
        {classes.arg(u"3,4,2024"), u"8|2|3|3|1|2.5"},
        {classes.arg(u"4,4,2024"), u"8|2|3|3|1|2.5"},
        {classes.arg(u"4,5,2024"), u"0|0|0|0|0|0"},
        {u"dbo.fn_KP_SumDP(2,30,3,4,2024), dbo.fn_KP_SumDGP(2,30,3,4,2024), dbo.fn_KP_SumDP(2,30,4,4,2024)",
         u"2|1.5|0"},
        // May has no card, and must not be counted by April's.
        {u"dbo.fn_KP_SumDPx(2,30,1,'20240426','20240603'), dbo.fn_KP_SumDPx(-1,0,1,'20240426','20240603'), "
         u"dbo.fn_KP_SumDPx(-1,0,4,'20240403','20240410'), dbo.fn_KP_SumDPx(-1,0,1,'20240403','20240402')",
         u"5|8|6|0"},
    });
    addSickness(29, 31, 0);
    expect({{u"dbo.fn_KP_SumDPx(4,0,1,'20240430','20240630'), dbo.fn_KP_SumDPx(2,0,1,'20240426','20240603')",
             u"1|3"}});
}

TEST_F(WorkCardFunctions, HoursOfARowLeaveOutAbsences) {
    addCard(2, 1, 3);
    addCard(3, 1, 5);
    QList<int> minutes = {90, 300, -30, 60, 600}, codes = april(2, 1, 1);
    minutes.resize(31);
    minutes[30] = 60;
    codes[3] = 0;
    setDays(1, u"DP", codes);
    addLeave(5, 5, 0);
    onCompany(uR"(
        INSERT INTO POZKART (X_I_KARTY, X_N, X_G, X_S) VALUES (1,3,%1,1), (2,3,%1,45), (3,3,%1,1)
        UPDATE NKART_PR SET KOREKTA=1 WHERE X_I=2
        UPDATE NKART_PR SET ZAPL_50=30, ZAPL_100=60, ODD_50=90, ODD_100=120)"_s.arg(dayBuffer(minutes)));
    expect({
        {onDays(u"fn_KP_GP(3,1", {1, 2, 3, 4, 5, 31}) + u',' + onDays(u"fn_KP_GP(4,1", {2}),
         u"1.5|5|-0.5|0|0|0|0"},
        {u"dbo.fn_KP_XS(1), dbo.fn_KP_XS(3), dbo.fn_KP_XS(9)", u"420|1080|0"},
        {u"dbo.fn_KP_SumGP(3,0,1,4,2024), dbo.fn_KP_SumGP(3,5,1,4,2024), dbo.fn_KP_SumGP(3,-1,1,4,2024), "
         u"dbo.fn_KP_SumGP(4,0,1,4,2024), dbo.fn_KP_SumGP(3,0,1,3,2024)",
         u"6|6.5|-0.5|0|0.75"},
        {u"dbo.fn_KP_NarGP(3,1,4,2024), dbo.fn_KP_NarGP(3,1,1,2025), dbo.fn_KP_NarGP(3,1,12,2023)",
         u"6.75|24.75|0"},
        {u"dbo.fn_KP_NarGZ(102,1,4,2024), dbo.fn_KP_NarGZ(103,1,4,2024), dbo.fn_KP_NarGB(102,1,4,2024), "
         u"dbo.fn_KP_NarGB(103,1,4,2024), dbo.fn_KP_NarGB(3,1,4,2024)",
         u"1|2|3|4|0"},
    });
}

TEST_F(WorkCardFunctions, CalendarsGiveTheirHoursAndDays) {
    addCard(2, 1, 5);
    onCompany(uR"(
        INSERT INTO LATA_KAL (X_I_KALENDARZA, ROK, KWIECIEN) VALUES (1, 2024, SUBSTRING(%1, 1, 60))
        UPDATE KALENDAR SET DZIEN=8
        INSERT INTO KALENDAR (X_I, DZIEN) VALUES (2, 7.5)
        UPDATE NKART_PR SET X_I_KALENDARZA=2 WHERE X_I=2)"_s.arg(dayBuffer(april(450, 0, 9999))));
    expect({
        {u"dbo.fn_KP_SumKal(1,4,2024,0), dbo.fn_KP_SumKal(1,4,2024,1), dbo.fn_KP_SumKal(1,4,2024,2), "
         u"dbo.fn_KP_SumKal(1,4,2024,3), dbo.fn_KP_SumKal(1,4,2023,2)",
         u"157.5|21|4|5|0"},
        {u"dbo.fn_GetUrlMod(1,0), dbo.fn_GetUrlMod(1,'20240410'), dbo.fn_GetUrlMod(1,'20240510'), "
         u"dbo.fn_GetUrlMod(9,0)",
         u"8|8|7.5|0"},
    });
}
