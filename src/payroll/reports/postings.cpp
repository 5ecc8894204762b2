#include "payroll/reports/postings.h"

#include "payroll/definition_tables.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

#include <limits>

using namespace Qt::StringLiterals;

namespace {

enum PostedValue { postedField = 0, postedComponent = 1 }; // RODZAJ of a line

std::optional<Variant> keyOfNamed(RADOTable &table, const QString &name) {
    table.Reopen();
    return findValue(databaseOf(table), u"SELECT [X_I] FROM %1 WHERE [Nazwa]=:Name"_s.arg(table.TableName),
                     {{u"Name"_s, name}});
}

} // namespace

Postings::Postings() {
    DekretT->AfterOpen = [this](TDataSet &) { PozDekrT->Reopen(); };
    DekretT->OnNewRecord = newRow({.usually = [this](TDataSet &) { DekretT[u"R"].SetAsBoolean(false); }});
    DekretT->BeforeDelete = [this](TDataSet &) { deleteRowsOfMaster(*PozDekrT); };

    PozDekrT->BeforeOpen = [this](TDataSet &) {
        placeDefinitions(*PozDekrT);
        if (upkeep::addColumn(*PozDekrT, u"OPIS"))
            changeRows(databaseOf(*PozDekrT),
                       u"UPDATE POZDEKR SET [OPIS]=[POLE] WHERE [OPIS] IS NULL OR [OPIS]=''"_s);
    };
    PozDekrT->BeforeInsert = [this](TDataSet &) { PozDekrBeforeInsert = PozDekrT[u"LP"].AsInteger(); };
    PozDekrT->OnNewRecord = [this](TDataSet &) { PozDekrT[u"LP"].SetAsInteger(PozDekrBeforeInsert); };
    PozDekrT->BeforeEdit = [this](TDataSet &line) { nameBeforeEdit = line[u"POLE"].AsString(); };
    PozDekrT->BeforePost = handler(this, &Postings::PozDekrTBeforePost);
    PozDekrT->AfterPost = [this](TDataSet &) {
        storeLines(); // first: a new line gets its key, by which the walk comes back to it
        renumberLines();
        storeLines();
    };
    PozDekrT->AfterDelete = handler(this, &Postings::storeLines);

    for (const QStringView name : {u"ROZBIJ", u"WNMA"}) // a value without a meaning shows nothing
        PozDekrT->FieldByName(name).OnGetText = [this, name](TField &sender, QString &text, bool) {
            const TSI *inForce = PozDekrT->CodeTexts(name.toString());
            const TSI &declared = *std::ranges::find(PozDekrT->DeclaredCodes, name, &TSI::FieldName);
            text = (inForce ? *inForce : declared).Texts.value(sender.AsInteger());
        };
}

// Another component may have the name by now: only who enters it means that one.
void Postings::PozDekrTBeforePost() {
    if (PozDekrT->State() == TDataSetState::Edit && PozDekrT[u"POLE"].AsString() == nameBeforeEdit &&
        PozDekrT[u"IDE"].AsInteger() != 0)
        return;
    for (const auto &[table, kind] :
         {std::pair(PolaSysT, postedField), std::pair(SkladnikT, postedComponent)})
        if (const std::optional<Variant> key = keyOfNamed(*table, PozDekrT[u"POLE"].AsString())) {
            PozDekrT[u"RODZAJ"].SetAsInteger(kind);
            PozDekrT[u"IDE"].SetValue(*key);
            return;
        }
}

// The lines wait for the window of their posting to commit them. Without a window nobody ever would.
void Postings::storeLines() {
    if (DekretT->_LFormHandle != 0)
        return;
    PozDekrT->UpdateBatch();
    PozDekrT->SetRef(true);
}

// Of two lines with one number the newer comes second.
void Postings::renumberLines() {
    const auto quiet = rado::eventsOff(*PozDekrT);
    const TableWalk walk(*PozDekrT);
    std::vector<std::pair<std::pair<int, int>, TBookmark>> lines;
    for (PozDekrT->First(); !PozDekrT->Eof(); PozDekrT->Next()) {
        const int key = PozDekrT[u"X_I"].AsInteger(); // none while the line waits
        lines.push_back({{PozDekrT[u"LP"].AsInteger(), key > 0 ? key : std::numeric_limits<int>::max()},
                         PozDekrT->Bookmark()});
    }
    std::ranges::sort(lines, {}, [](const auto &line) { return line.first; });
    const QScopedValueRollback onlyTheNumber(PozDekrT->UpdatingJ, true);
    for (int number = 1; const auto &[order, line] : lines) {
        if (order.first != number && PozDekrT->GotoBookmark(line)) {
            PozDekrT->Edit();
            PozDekrT[u"LP"].SetAsInteger(number);
            PozDekrT->Post();
        }
        ++number;
    }
}
