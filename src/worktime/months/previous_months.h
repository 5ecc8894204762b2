#pragma once

#include "worktime/cards/absences.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/registrations/paid_overtime.h"

// Fills the buffers of month_buffers.h for the current employment.
class PreviousMonths {
public:
    ~PreviousMonths();

    // The month and Ile before it. Mode: creates the month's card and warns of planned absences; the answer
    // then is whether that card is accepted for payroll, else it is true. Mode2: completes an existing card
    // as well. Mode3: every day is inside the employment. Mode4: sickness counts outside it too. Mode5: a new
    // card with time registration reads its settlement period first.
    bool CzytajLastRok(int Rok, int Miesiac, int Ile, bool Mode = false, bool Mode2 = false,
                       bool Mode3 = false, bool Mode4 = false, bool Mode5 = false);
    // Adds the days of another employment of the employee to the months that were read. Always false.
    bool DoczytajLastRok(int Rok, int Miesiac, int Ile, int NewZatr);

    // For a computation that looks back many times: it reads the employment's rows once, and its months from
    // them. With Mode the employee's approved requests are applied to the card too.
    void ReadKPToGlobalBuf(bool KPOnly);
    bool CzytajLastRokFromBuf(int Rok, int Miesiac, int Ile, bool Mode);

    // Around a second look back while the first is still needed; the paid overtime goes with them.
    void CopyToStored();
    void CopyFromStored();

    void CzytajRok(int Rok); // into the year buffer
    static void ZerujRok();

    static void YearAndMonthFromN(int Ile, int &Year, int &Month);
    static int NFromYearAndMonth(int Year, int Month, int AktBufferRok, int AktBufferMc); // never below 0

private:
    std::vector<TGlobalKPBuf> arrGlobalKPBuf;
    std::vector<TGlobalKNBuf> arrGlobalKNBuf;
    std::vector<TGlobalKUBuf> arrGlobalKUBuf;
    std::vector<TGlobalKZBuf> arrGlobalKZBuf;
    std::vector<TKartaPracyBufor> arrStoKPBufor;
};
