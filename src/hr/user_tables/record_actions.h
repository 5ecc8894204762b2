#pragma once

#include "hr/general_components.h"

// Actions that users defined: statements give new values to columns of one record, wherever it lies. The
// reason of a failure becomes the last error.
class RecordActions : public virtual GeneralComponents {
public:
    // The current statement's action of that name, on the record that the current row of the table names.
    // With Check it only tells whether the action's condition holds, and reports nothing.
    bool AkcjeClick(RADOTable &Table, const QString &Nazwa, bool Check, bool DisableAll);
    // One position of a workflow action, on the record with that key.
    bool PozUserActionClick(int PozUserActionIde, int Ide);

private:
    std::unique_ptr<TADOQuery> actionOfStatement(const QString &name);
    void requireRightToStatement();
};
