#pragma once

#include "payroll/pay_list_components.h"

// What was computed can't be stored any more.
inline constexpr QStringView mustBeComputedAgain = u"Przelicz tę pozycję i spróbuj ponownie.";

// The rules of a pay list's positions: one employment on one list each. A new one holds its identity only;
// values come with the post that follows a computation. A post or a delete is stored with all that belongs to
// the position, or not at all.
class ListPositions : public virtual PayListComponents {
public:
    ListPositions();

    void ClearPozLSklAndSys(); // deletes the values of every position of the current list
    void pzlstUpdateLp();      // numbers the positions 1, 2, 3 ... in the table's order

    // Fails while somebody else is changing the list; the rates of its day are in force afterwards. Each edit
    // of a position asks, but for those of a bulk computation, which has asked before.
    void checkList();

    bool RaiseMessageShown = false; // an edit has been refused, and the user was told
    bool SzablonMode = false;       // new positions are of the employments that a template has chosen

private:
    void PozListTBeforeInsert();
    void PozListTNewRecord();
    void PozListTAfterInsert();
    static void IPracownikChange(TDataSet &positions);
    static void IZatrudnienieChange(TDataSet &positions);
    void PozListTBeforeEdit();
    void PozListTAfterEdit();
    void PozListTBeforePost();
    void PozListTAfterPost();
    void PozListTBeforeCancel();
    void PozListTAfterCancel();
    void PozListTBeforeDelete();
    void PozListTAfterDelete();
    void PozListTAfterOpen();
    void PozListTAfterScroll();

    void goToItsList();
    void refuseWhenClosed();
    void refuseWhenSettled();
    void storeChangedValues();
    void storeResults();
    void markDaysAbroad();
    void positionsHaveChanged();

    int activeParameters = 0;   // their set, for the list being computed
    bool hasLaterLists = true;  // some adjust or correct it
    bool storesResults = false; // the post under way does
};
