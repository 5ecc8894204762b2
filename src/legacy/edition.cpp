/*
 * Gathers the rules of this edition in one constant: plain values beside pointers to the functions
 * that the program calls through it. SaveIde and SetIde work as a pair here, one when a table
 * closes and the other when an export has opened it.
 */
#include "legacy/edition.h"

#include "legacy/data/module_rules.h"
#include "legacy/data/relief_on_positions.h"
#include "legacy/data/remembered_rows.h"
#include "legacy/sql/connections.h"

namespace {

// "LGrid" on the form "Main" gives "LGrid_Main"; other controls have one key for all forms.
QString translationKeyInAllForms(const QString &control, const QString &form) {
    return control == u"LGrid" ? control + u'_' + form : control;
}

} // namespace

// With constinit the value is complete before dynamic initialization starts, so other static
// objects may read it.
constinit const Edition earlierEdition = {
    .dialectFor = dialectOfKind,
    .rowIsLocked = u"Rekord zablokowany przez użytkownika ",
    .tableIsLocked = u"Tabela zablokowana do wprowadzania przez użytkownika ",
    .pages = codePage1250Page,
    .workCardColumns = u"11111111111111111111100", // nor duty time
    .lpIsRecordNumber = true,
    .moduleCreated = addEarlierRules,
    .tableCloses = SaveIde,
    .openedByExport = SetIde,
    .GetOdlicz = GetOdlicz,
    .GetPOdlicz = GetPOdlicz,
    .ClearOdlicz = ClearOdlicz,
    .ClearPOdlicz = ClearPOdlicz,
    .fontName = u"MS Sans Serif",
    .translationKey = translationKeyInAllForms,
    .showsWithoutCaptions = true,
};
