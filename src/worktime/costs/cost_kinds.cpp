/*
 * Looks after the list of cost kinds and keeps its numbers in step with the cost records, whose
 * columns carry those numbers. Table events renumber the kinds on the server after a post and
 * refuse insertions and deletions that would break the numbering. WczytajKosztParametry then
 * renews the kept kinds, the name and method lists and the captions, and it also runs after a
 * deletion.
 */
#include "worktime/costs/cost_kinds.h"

#include "foundation/window_message_numbers.h"
#include "payroll/definition_tables.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

CostKinds::CostKinds() {
    tblRodzKoszt->AfterOpen = handler(this, &CostKinds::tblRodzKosztAfterOpen);
    tblRodzKoszt->OnNewRecord = newRow({.usually = handler(this, &CostKinds::tblRodzKosztNewRecord)});
    tblRodzKoszt->BeforeInsert = handler(this, &CostKinds::tblRodzKosztBeforeInsert);
    tblRodzKoszt->BeforeDelete = handler(this, &CostKinds::tblRodzKosztBeforeDelete);
    tblRodzKoszt->AfterPost = handler(this, &CostKinds::tblRodzKosztAfterPost);
    tblRodzKoszt->AfterDelete = handler(this, &CostKinds::WczytajKosztParametry);
    tblRodzKoszt->AfterScroll = [this](TDataSet &) {
        worktime::tellWindow(*tblRodzKoszt, costKindChosenMessage);
    };
}

// The order by X_I is what renumberKinds counts by and what lets the last element stand for the
// newest kind.
std::vector<CostKind> CostKinds::readKinds() const {
    const auto rows = selectRows(
        databaseOf(*tblRodzKoszt),
        u"SELECT [X_I],[NR],[RODZAJ],[TYP_DNI],[NAZWA] FROM RODZ_KO WITH (NOLOCK) ORDER BY [X_I]"_s);
    std::vector<CostKind> kinds;
    for (const TDataSet &row : rows)
        kinds.push_back({.X_I = row[u"X_I"].AsInteger(),
                         .NR = row[u"NR"].AsInteger(),
                         .method = CostMethod(row[u"RODZAJ"].AsInteger()),
                         .TYP_DNI = row[u"TYP_DNI"].AsInteger(),
                         .name = row[u"NAZWA"].AsString()});
    return kinds;
}

// The kept kinds must be checked for changes first, or the lists would be filled from the old
// ones. A third kind named Paliwo that divides by percent gets the caption "Paliwo (P)" on P3; the
// name is cut to 30 characters before the mark is added.
void CostKinds::WczytajKosztParametry() {
    constexpr int longestName = 30;
    lookForChangedCostKinds();
    const auto kinds = costKinds();
    IlKosztNazwy = std::min(int(kinds->size()), mostCostKinds);
    arrKosztNazwy.clear();
    arrKosztRodzaj.clear();
    for (int number = 1; number <= IlKosztNazwy; ++number) {
        const CostKind &kind = (*kinds)[size_t(number - 1)];
        arrKosztNazwy.push_back(kind.name.left(longestName));
        arrKosztRodzaj.push_back(kind.method);
        if (const QStringView mark = costKeyOf(kind.method).mark; !mark.isEmpty())
            tblKoszty->FieldByName(u"P%1"_s.arg(number))
                .SetDisplayLabel(arrKosztNazwy.back() + mark.toString());
    }
}

// On the server, as the component may show only some of the kinds.
bool CostKinds::renumberKinds(const std::vector<CostKind> &kinds) const {
    // The counter moves on for each kind, also where the number is already right. With numbers 1,
    // 2 and 4 only the third kind is updated, to 3.
    bool changed = false;
    int number = 0;
    for (const CostKind &kind : kinds)
        if (kind.NR != ++number)
            changed |=
                changeRows(databaseOf(*tblRodzKoszt), u"UPDATE RODZ_KO SET [NR]=:Number WHERE [X_I]=:Kind"_s,
                           {{u"Number"_s, number}, {u"Kind"_s, kind.X_I}}) != 0;
    return changed;
}

// Older databases have kinds without numbers.
void CostKinds::tblRodzKosztAfterOpen() {
    if (tblRodzKoszt->PermissionDeny())
        return;
    // Only the first kind is tested for a missing number, but all of them are then numbered.
    const std::vector<CostKind> kinds = readKinds();
    if (!kinds.empty() && kinds.front().NR == 0 && renumberKinds(kinds))
        showChanges(*tblRodzKoszt);
}

// NR is not set here; the new kind gets its number from tblRodzKosztAfterPost.
void CostKinds::tblRodzKosztNewRecord() {
    tblRodzKoszt[u"X_KP"].SetAsBoolean(false);
    tblRodzKoszt[u"X_AK"].SetAsBoolean(false);
    tblRodzKoszt[u"RODZAJ"].SetAsInteger(int(CostMethod::byMinutes));
}

// The limit matches the numbered columns of the cost records, so a seventeenth kind would have no
// place for its values.
void CostKinds::tblRodzKosztBeforeInsert() {
    if (storedRowCount(*tblRodzKoszt) >= mostCostKinds)
        worktime::refuse(u"Można wprowadzić maksymalnie 16 rodzajów kosztów"_s);
}

// Removing an earlier kind would move the later ones down: without the second of three, the third
// would become number 2 and take over the values entered in the columns of the deleted one.
void CostKinds::tblRodzKosztBeforeDelete() {
    const std::vector<CostKind> kinds = readKinds();
    if (!kinds.empty() && kinds.back().X_I > tblRodzKoszt[u"X_I"].AsInteger())
        worktime::refuse(u"Wolno kasować tylko ostatnio wprowadzony rodzaj kosztów"_s);
}

void CostKinds::tblRodzKosztAfterPost() {
    bool changed = renumberKinds(readKinds());
    // At most one kind may be marked with X_KP, so the mark just posted clears the others.
    if (tblRodzKoszt[u"X_KP"].AsBoolean())
        changed |= changeRows(databaseOf(*tblRodzKoszt),
                              u"UPDATE RODZ_KO SET [X_KP]=0 WHERE [X_KP]=1 AND [X_I]<>:Kind"_s,
                              {{u"Kind"_s, tblRodzKoszt[u"X_I"].AsInteger()}}) != 0;
    if (changed)
        showChanges(*tblRodzKoszt);
    WczytajKosztParametry(); // the cost records stay open for a whole session
}
