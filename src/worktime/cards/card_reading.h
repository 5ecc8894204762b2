#pragma once

#include "worktime/cards/card_buffers.h"
#include "worktime/cards/stored_cards.h"
#include "worktime/worktime_components.h"

// While it is set, the card's window is not told that the table was read again.
inline bool cardRefreshIsSilent = false;

// Brings a month of the current employment into the card buffers.
class CardReading : public virtual WorktimeComponents {
public:
    CardReading();

    // Whether the month has a card; the table then stands on it, else on whichever it stood. A card of
    // another month that is being edited is posted first. UrlPlan and Silent: see CzytajNieobecn. PracPlan
    // reads only the hours worked, Basic none of the users' rows.
    bool CzytajMiesiac(int Rok, int Miesiac, bool UrlPlan = false, bool Silent = false, bool PracPlan = false,
                       bool Basic = false);
    // The same through tblTmpKartaPracy: the card table stays as it is.
    bool CzytajTmpMiesiac(int Rok, int Miesiac, bool UrlPlan = false, bool Silent = false,
                          bool PracPlan = false, bool Basic = false);
    // Empties the buffers, the nominal days too: a new card gets its calendar after the insert.
    void ZerujMiesiac(int Rok, int Miesiac);

    void openCards();         // the card table, and with it the rows of the card
    void KartaPracyRequery(); // not while a card is being edited
    void PozKPRequery(int IPoz);
    void leaveCardOtherThan(CardMonth month); // ends its edit as a move would, while its days are still there

    // Around a rule that needs the cards of other months while a host may be at work on one. Afterwards he
    // finds the table on its row, and the card month as it is by then stored.
    void besideCardMonth(const std::function<void()> &rule);

    bool standsOnCardOf(CardMonth month) const; // the card table does, be the card stored or new
    static bool buffersHold(CardMonth month);   // of the current employment
    bool buffersHoldCurrentCard() const;
    int cardOfMonth(CardMonth month) const; // its key, 0 for none

    // Whoever writes days of a month into the buffers says so first; see heldMonth.
    void layOver(CardMonth month);     // he adds to them
    void replaceWith(CardMonth month); // he throws stored days away, which only an edit of that card may mean

    bool InternalCzytajMiesiac = false; // CzytajMiesiac does nothing
    TDateTime InternalDateTime = 0;     // when the card that was read had last been changed

private:
    struct Reading {
        CardMonth month;
        bool plannedLeave, silent, workedOnly, basic;
        bool secondView = false;
    };
    bool locateCard(RADOTable &cards, CardMonth month);
    void readMonth(const TDataSet *card, const Reading &reading);
    void readStoredDays(const TDataSet &card, const Reading &reading);
    void readActualTimes(const Reading &reading);
    void ReadKartaGPoz(int n, CardMonth month);
    void ReadKartaGFakt(int n, CardMonth month);
    void emptyMonth(CardMonth month);
    void tblKartaPracyBeforeOpen();
    void tblKartaPracyAfterOpen();

    CardPositions arrPozKpBuf; // of the card last given to PozKPRequery
    bool isBeside = false;     // a rule of besideCardMonth is running
    bool rowsAreRead = false;  // since the table was opened; a host may open it without its after-open step
};
