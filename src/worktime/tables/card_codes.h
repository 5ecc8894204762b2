#pragma once

// What a day of the work card was; the texts stand in day_codes.h.
enum DayCode : int {
    kpNominalne = 0, // employed, nothing recorded yet
    kpDniWolne = 1,
    kpDniPracy = 2,
    kpDelegacje = 3,
    kpChorobowe = 4,
    kpChor100 = 5,
    kpChorWyp = 6,
    kpRehabil = 7,
    kpRehabilWyp = 8,
    kpOpiekaNDzieck = 9,
    kpOpiekaInne = 10,
    kpMacierzynski = 11,
    kpUrlopWyp = 12,
    kpUrlopOkol = 13,
    kpUrlopNDzieck = 14,
    kpUrlopDod = 15,
    kpNieobPl = 16,
    kpUrlopWych = 17,
    kpUrlopBezpl = 18,
    kpNieobUspr = 19,
    kpNieobNieuspr = 20,
    kpSlWojsk = 21,
    kpOutsideEmploymentAsked = 22, // never stored: the range counters take it for kpDniNieobjUm
    kpChoroboweSzp = 23,
    kpUrlopChor = 24,
    kpChoroboweNiep = 25,
    kpUrlopSzkol = 26,
    kpUrlopRehabil = 27,
    kpDniNieobjUm = 99,
    kpNominalneUmowa = 100, // never stored: asks for working days inside the employment
};

// What the calendar makes of a day, set against what the law does.
enum NominalDayKind : int {
    dnNomSwieta = 1,
    dnNomWolne = 2,
    dnNomDniPracy = 3,
    dnSwietaDniPracy = 13,
    dnWolneDniPracy = 23,
    dnDniPracySwieta = 31,
    dnDniPracyWolne = 32,
};

// A day that no calendar was laid over is neither.
constexpr bool isWorkingKind(int kind) {
    return kind == dnNomDniPracy || kind == dnDniPracySwieta || kind == dnDniPracyWolne;
}
constexpr bool isHolidayKind(int kind) { return kind == dnNomSwieta || kind == dnSwietaDniPracy; }
constexpr bool isFreeKind(int kind) {
    return isHolidayKind(kind) || kind == dnNomWolne || kind == dnWolneDniPracy;
}

// The letters that mark a holiday, a day off and a working day in lists, in code page 1250.
inline constexpr int dSw = 140, dWo = 87, dPr = 80;

// The rows that every card has. Users' rows follow.
enum CardRow : int { dayCodeRow = 1, workedRow = 2, overtime50Row = 3, overtime100Row = 4, firstUserRow = 5 };

// Kinds of actual time, kept for employments that work their overtime off.
enum ActualTime : int {
    actualWork = 1,
    actualOvertime50 = 2,
    actualOvertime100 = 3,
    actualGivenBack = 4,
    actualNightWork = 5,
    actualPrivateExits = 6, // never stored
    actualTimeKinds = 9,
};
inline constexpr int actualTimePositions = 100;           // kind k is stored as position 100 + k
inline constexpr int furtherStoredActualTimes[] = {7, 8}; // no rule here gives them a meaning

// R_DNIA of the leave card.
enum LeaveKind : int {
    rdUrlopWypoczynkowy = 0,
    rdUrlopOkoliczn = 1,
    rdUrlopOpNadDzieck = 2,
    rdUrlopDodatkowy = 3,
    rdNieobPlatna = 4,
    rdUrlopWypChor = 5,
    rdEkwiwUrl = 6,
    rdUrlopSzkoleniowy = 7,
    rdEkwiwUrlDod = 8,
    rdNieobPoszukPracy = 9,
    rdUrlopRehabil = 10,
    rdNieobPlatnaEkwiw = 11,
};
