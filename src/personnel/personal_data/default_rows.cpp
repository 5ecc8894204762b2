#include "personnel/personal_data/default_rows.h"

#include "foundation/main_var.h"
#include "personnel/personal_data/identity_rules.h"
#include "personnel/personal_data/person_rows.h"
#include "tables/past_rights.h"
#include "tables/typed_in.h"

#include <QScopedValueRollback>

namespace {

// Left in edit, the row would be posted again, and refused again, at the next move. One that a host has begun
// together with the employee is his: he hears the reason when he posts it.
void giveUpRefusedRow(RADOTable &table) {
    if (!table.ChangedByRule)
        return;
    const QScopedValueRollback noQuestion(table._BeforeCancelConfirmation, false);
    try {
        table.Cancel();
    } catch (const Exception &) {
        // Nothing more can be done for it.
    }
}

void ensureDefaultRow(RADOTable &table, const std::function<void()> &complete) {
    if (belongsToCandidates(table)) // its rows are somebody else's
        return;
    const PastRights rights(table);
    const QScopedValueRollback noQuestion(table._BeforePostConfirmation, false);
    // Whoever enters only the employee hears nothing of the rows that he gets besides.
    const bool isEntered = table.Editing() && !table.ChangedByRule;
    QScopedValueRollback noMessage(MainVar::mainLastError);
    try {
        table.Reopen();
        if (table.IsEmpty())
            table.Insert();
        complete();
        if (table.Editing())
            table.Post();
        if (isEntered)
            noMessage.commit();
    } catch (const DatabaseError &error) {
        giveUpRefusedRow(table);
        if (error.nativeCode != 0) // the server's: he would be left without the row for good
            throw;
    } catch (const Exception &) {
        giveUpRefusedRow(table);
    }
}

} // namespace

void DefaultRows::pracdaneSetDefaultData() {
    ensureDefaultRow(*PracDaneT, [this] {
        const int sex = sexOfGivenName(PracownikT[u"Imie"].AsString());
        if (PracDaneT[u"Narodowosc"].AsString().toLower() != u"polska" ||
            PracDaneT[u"Plec"].AsInteger() == sex || wasTypedIn(PracDaneT[u"Plec"]))
            return;
        PracDaneT->Edit();
        PracDaneT[u"Plec"].SetAsInteger(sex);
    });
}

void DefaultRows::standardSetDefaultData(RADOTable &Table) {
    ensureDefaultRow(Table, [&] {
        if (Table.Editing())
            Table[u"X_IPracownik"].SetAsInteger(PracownikT[u"X_I"].AsInteger());
    });
}
