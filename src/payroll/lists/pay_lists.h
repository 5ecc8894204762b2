#pragma once

#include "payroll/lists/list_dates.h"

// Pay lists, their registers and kinds. A list holds the positions of one run of the payroll.
class PayLists : public ListDates {
public:
    PayLists();

    // The names of what a new list is given; empty: the first.
    QString CurrentRejestr, CurrentRodzaj;
    bool lstSkipListaTBeforeEdit = false; // closed lists may be edited

    // PozListT has the positions of the current list, also while a host lets no details follow.
    void goToItsPositions();

    // Stored together with the current list's row, or with neither, when that is posted.
    void rewritePositionsWithList();

private:
    void ListaTNewRecord();
    int proposedDefinition() const;
    void ListaTBeforeEdit();
    void ListaTBeforePost();
    void refuseIncompleteList() const;
    void confirmOtherDefinition();
    void ListaTBeforeDelete();
    void writeWithPositions(const std::function<void()> &writeRow);
    void releasePositions();
    void ListaTAfterScroll();
    void ListaTAfterOpen();
    void listsChanged();
};
