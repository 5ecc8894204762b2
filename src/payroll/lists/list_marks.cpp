#include "payroll/lists/list_marks.h"

#include "personnel/personnel_module.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QSet>

using namespace Qt::StringLiterals;

namespace {

enum class Marking { add, remove, only };

void markRows(RADOTable &table, const QSet<int> &keys, Marking marking) {
    const auto quiet = rado::eventsOff(table);
    const TableWalk walk(table);
    for (table.First(); !table.Eof(); table.Next()) {
        const bool isMeant = keys.contains(table[u"X_I"].AsInteger());
        if (!isMeant && marking != Marking::only)
            continue;
        const bool mark = isMeant && marking != Marking::remove;
        if (mark != table.SelectedRecord())
            mark ? table.SelectRecord() : table.UnselectRecord();
    }
}

QSet<int> ofPositions(QStringView column, QStringView owner, int key) {
    const std::vector<int> keys = selectNumbers(
        u"SELECT DISTINCT [%1] FROM NPOZLIST WHERE [%2]=:Owner"_s.arg(column, owner), {{u"Owner"_s, key}});
    return {keys.begin(), keys.end()};
}

void markEmployeesOf(const TDataSet &list, Marking marking) {
    markRows(*PDM->PracownikT, ofPositions(u"X_IPracownik", u"X_ILista", list[u"X_I"].AsInteger()), marking);
}

void markLists(RADOTable &lists, Marking marking) {
    PDM->PracownikT->Reopen();
    markRows(lists, ofPositions(u"X_ILista", u"X_IPracownik", PDM->PracownikT[u"X_I"].AsInteger()), marking);
}

} // namespace

void ListMarks::HightlightPracFromList() { markEmployeesOf(*ListaT, Marking::add); }
void ListMarks::UnhightlightPracFromList() { markEmployeesOf(*ListaT, Marking::remove); }
void ListMarks::HightlightOnlyPracFromList() { markEmployeesOf(*ListaT, Marking::only); }
void ListMarks::UnhighlightAllPrac() { markRows(*PDM->PracownikT, {}, Marking::only); }

void ListMarks::HighlightListFromPrac() { markLists(*ListaT, Marking::add); }
void ListMarks::UnhighlightListFromPrac() { markLists(*ListaT, Marking::remove); }
void ListMarks::HighlightOnlyListFromPrac() { markLists(*ListaT, Marking::only); }
