#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/worktime_components.h"

// A request of the employee that was touched while his card was edited.
struct TWnioski {
    int I = 0, Dzien = 0;
};

// Changing a work card: the handlers of its table keep row and buffers in step.
class CardWriting : public virtual WorktimeComponents {
public:
    CardWriting();

    // Writes the buffers into the card that is being edited, and into its positions. A post does it by
    // itself, and then in one transaction with the row.
    void ZapiszMiesiac(int Rok, int Miesiac);
    // Kind n of the buffers into its position of card ikp. XSOnly mends only the total of one that exists.
    void FillKartaGFakt(int ikp, int n, int Rok, int Miesiac, bool XSOnly);
    static bool PrzeliczKartUrl(); // the nominal minutes are no longer those that were read

    bool DisableKartaPracyAfterPost = false;
    std::vector<TWnioski> arrWnioski; // their workflow goes on once the card is stored

private:
    CardMonth monthOfCard() const;
    void writeHeader(CardMonth month);
    void writePositions(CardMonth month);
    void writeWithPositions(const std::function<void()> &writeRow);
    void readAgain(CardMonth month);
    bool holdsPresentAbsences() const;
    void runWorkflowOfRequests(int card);
    static void refuseClosedMonth(CardMonth month);
    void refuseSecondCard() const;

    void tblKartaPracyNewRecord();
    void tblKartaPracyAfterInsert();
    void tblKartaPracyBeforeEdit();
    void tblKartaPracyAfterEdit();
    void tblKartaPracyEarlyBeforePost();
    void tblKartaPracyBeforePost();
    void tblKartaPracyAfterPost();
    void tblKartaPracyBeforeCancel();
    void tblKartaPracyAfterCancel();
    void tblKartaPracyBeforeDelete();
    void tblKartaPracyAfterDelete();

    CardMonth editedMonth; // of the stored card that is being edited; none for a new one
    // What the running post has still to do.
    struct Posting {
        int card = 0;
        CardMonth month;
        bool writesDays = false, recountsLeave = false;
    } posting;
    struct Deleting {
        int employment = 0, card = 0;
    } deleting;
};
