#pragma once

#include "payroll/pay_list_components.h"

// How the figures of a position, or of an average of leave pay, came about, as text for users.
class Explanations : public virtual PayListComponents {
public:
    // Of what the interpreter has just computed. Mode true: for the position that is being posted, when the
    // firm keeps explanations. False: into the entry of the leave card that is being edited.
    void ZapamWyjasnienia(bool Mode);
    QString explanationOfLeave() { return explanationOf(false); } // for the leave card

    void GetDaysAndHours(); // counts those of the current position, for its explanation

private:
    QString explanationOf(bool ofPosition);
    void storeForPosition(const QString &explanation);
};
