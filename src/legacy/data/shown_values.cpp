/*
 * Computes values for display when rows are calculated or a text is asked for. The steps for
 * calculated fields run after the shared handlers, so what they write is what remains. The text of
 * a department is set by a handler of its own, which replaces the one before.
 */
#include "legacy/data/shown_values.h"

#include "legacy/data/joined_handlers.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

namespace {

void showDate(TField &field, TDateTime date) {
    // A zero date would otherwise be shown as a real day.
    if (date != 0)
        field.SetAsDateTime(date);
}

} // namespace

void showEffectiveDates(RADOTable &people, QStringView start, QStringView end) {
    runAfter(people.OnCalcFields, [start, end](TDataSet &row) {
        TField &first = row[u"WOd"], &last = row[u"WDo"];
        // Where the server supplies WOd, neither field is written.
        if (first.FieldKind != TFieldKind::Calculated)
            return;
        const TDateTime employed = row.FieldByName(start).AsDateTime(), hired = row[u"ZOd"].AsDateTime();
        const TField &dismissed = row.FieldByName(end);
        // With no employment the contract's start is taken, and with neither the field stays
        // empty.
        showDate(first, hired != 0 && (employed == 0 || hired < employed) ? hired : employed);
        // An open employment has no last day. One that ended in May, with a contract until June,
        // shows the day in June.
        if (const bool isStillEmployed = employed > 0 && dismissed.IsNull(); !isStillEmployed)
            showDate(last, std::max(dismissed.AsDateTime(), row[u"ZDo"].AsDateTime()));
    });
}

void describeSickNotes(const ModuleTable &notes) {
    runAfter(notes->OnCalcFields, [](TDataSet &note) {
        const TField &from = note[u"OKRES_OD"], &to = note[u"OKRES_DO"];
        note[u"OPIS"].SetAsString(u"%1 %2 od:%3 do:%4"_s.arg(
            note[u"SERIA"].AsString(), note[u"NR"].AsString(), from.DisplayText(), to.DisplayText()));
        // A note for a single day gives 0 + 1 = 1; with either end missing no number is written.
        if (!from.IsNull() && !to.IsNull())
            note[u"IL_DNI_ZWOL"].SetAsInteger(int(to.AsDateTime() - from.AsDateTime()) + 1);
    });
}

void nameMissingDepartment(const ModuleTable &plannedEmployees) {
    plannedEmployees[u"Dzial"].OnGetText = [plannedEmployees](TField &name, QString &text, bool) {
        const bool isMissing =
            plannedEmployees[u"X_IDzial"].AsInteger() == 0 && plannedEmployees->RecNo() > 0;
        text = isMissing ? u"<Nieokreślony>"_s : name.AsString();
    };
}
