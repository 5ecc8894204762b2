#pragma once

#include "worktime/leave/leave_row.h"

// How much leave the current employment has taken, has left and has carried over. What is left counts the
// limits that a new year brings, which are stored on the way. No table moves but the calendars' lookup.
// "Godz" gives hours and "Dni" days; a bound of 0 is none; Hist adds what earlier employers granted in that
// year.
class LeaveTotals {
public:
    // --- Taken in a year. Sums of minutes take a leave that ends by DoDaty, sums of days one that begins by
    // it

    static int _GetGodzUrl(int RDnia, int YearZ, TDateTime OdDaty, TDateTime DoDaty);    // minutes
    static double _GetDniUrl(int RDnia, int YearZ, TDateTime OdDaty, TDateTime DoDaty);  // from the minutes
    static double __GetDniUrl(int RDnia, int YearZ, TDateTime OdDaty, TDateTime DoDaty); // as stored
    static int ___GetDniUrl(int RDnia, int YearZ, int IRec); // as stored, without that row

    static double GetGodzUrlWyp(int YearZ, TDateTime OdDaty, TDateTime DoDaty);
    static double GetDniUrlWyp(int YearZ, TDateTime OdDaty, TDateTime DoDaty);
    static double GetGodzEkwiwUrl(int YearZ, TDateTime OdDaty, TDateTime DoDaty);
    static double GetDniEkwiwUrl(int YearZ, TDateTime OdDaty, TDateTime DoDaty);
    static double GetGodzUrlNDzieck(int YearZ, TDateTime OdDaty, TDateTime DoDaty);
    static double GetGodzUrlDod(int YearZ); // both with its equivalent
    static int GetDniUrlDod(int YearZ);

    // Leave on demand. Przelicznik takes the days from the minutes.
    static double GetGodzUrlChor(int YearZ, bool Hist, TDateTime OdDaty, TDateTime DoDaty);
    static double GetDniUrlChor(int YearZ, bool Hist, TDateTime OdDaty, TDateTime DoDaty, bool Przelicznik);
    static double _GetDniUrlChor(int YearZ, int IRec, bool Hist);
    static double GetGodzUrlWypLim(int YearZ);
    static int daysOnDemandOf(int year); // at all employers, up to whole days

    // At earlier employers only: overtime, and days of childcare.
    static int GetNadgHist(int YearZ);
    static int GetUrlNDzieckHist(int YearZ);
    static double GetUrlNDzieckHistF(int YearZ);

    // --- Taken between two dates

    // Days of the calendar. Rodzaj is the kind plus 1; 0 takes every kind.
    static int GetDniUrlKalend(int Rodzaj, TDateTime OdDaty, TDateTime DoDaty);
    // Leave by the hour: the whole hours of one kind, or with -1 the days on which there is any.
    static int GetArrNDUrlDaysOdDo(TDateTime DateOd, TDateTime DateDo, bool Url, int RodzDnia);

    // --- Left

    // After the last row up to DateDo, whatever DateOd is.
    static double GetGodzUrlWypPoz(TDateTime DateOd, TDateTime DateDo);
    static double GetGodzUrlDodPoz(TDateTime DateOd, TDateTime DateDo, LimitNeed need = LimitNeed::card);
    static double GetGodzUrlNDzieckPoz(TDateTime DateOd, TDateTime DateDo, LimitNeed need = LimitNeed::card);
    // The least on any day of the period.
    static double GetGodzUrlWypPozMinimum(TDateTime DateOd, TDateTime DateDo,
                                          LimitNeed need = LimitNeed::card);
    // Hours of the limits up to the day, or only of earlier years; never below 0.
    static double GetLimitUrlopuNaDzien(int RDnia, TDateTime NaDzien, bool OdejmijWykorzystane,
                                        bool TylkoZalegly);

    // Carried into the year, whatever the dates are. Hours are those of the day's length in its December.
    static double GetPrzenGodzUrl(int Rok, TDateTime OdDaty, TDateTime DoDaty);
    static double GetPrzenDniUrl(int Rok, TDateTime OdDaty, TDateTime DoDaty);
    static double GetPrzenGodzUrlDod(int Rok);
};
