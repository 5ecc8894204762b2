#include "main/rights/cascade.h"

#include "foundation/code_fields.h"
#include "foundation/window_message_numbers.h"
#include "main/r_data.h"

using namespace rights;

namespace {

struct Levels {
    explicit Levels(const TDataSet &group)
        : payroll(group[u"PLA"].AsInteger()), personnel(group[u"KAD"].AsInteger()),
          definitions(group[u"DFN"].AsBoolean()), tools(group[u"NAD"].AsBoolean()) {}

    int payroll, personnel;
    bool definitions, tools;
};

bool hasArea(int level) { return level < 3; }
bool changesOwnRows(int level) { return level == 0 || level == 1; }
bool changesAllRows(int level) { return level == 0; }

Variant derivedValue(const Column &column, const Levels &levels) {
    switch (column.source) {
    case Source::payroll:
        return hasArea(levels.payroll);
    case Source::personnel:
        return hasArea(levels.personnel);
    case Source::either:
        return hasArea(levels.payroll) || hasArea(levels.personnel);
    case Source::payrollEditing:
        return levels.payroll < 2;
    case Source::handedOn:
        return hasArea(levels.personnel) && RDM->CanManage(column.tables.begin()->table.toString());
    case Source::definitions:
        return levels.definitions;
    case Source::tools:
        return levels.tools;
    case Source::toolsAndDefinitions:
        return levels.tools && levels.definitions;
    case Source::zero:
        return 0;
    default:
        return column.source == Source::always;
    }
}

struct TableRight {
    bool edit, insertAndDelete, editAlien, deleteAlien;
    VisibleRows visible;
};

TableRight tableRight(bool granted, bool ownRows, bool alienRows, VisibleRows without = noRows) {
    return {granted && ownRows, granted && ownRows, granted && alienRows, granted && alienRows,
            granted ? allRows : without};
}

TableRight tableRight(bool granted, Cascade step, const Levels &levels) {
    const bool eitherChanges = changesOwnRows(levels.payroll) || changesOwnRows(levels.personnel);
    switch (step.rule) {
    case Rule::N:
    case Rule::NF:
        return tableRight(granted, levels.tools, levels.tools, step.rule == Rule::N ? noRows : allRows);
    case Rule::K:
        return tableRight(granted, changesOwnRows(levels.personnel), changesAllRows(levels.personnel));
    case Rule::PK: // without a firm to choose the group could not work at all
        return tableRight(granted, eitherChanges,
                          changesAllRows(levels.payroll) || changesAllRows(levels.personnel),
                          step.table == u"FIRMY" ? filteredRows : noRows);
    case Rule::P:
    case Rule::P1:
        break;
    }
    TableRight right = tableRight(granted, changesOwnRows(levels.payroll), changesAllRows(levels.payroll));
    if (step.rule == Rule::P1)
        right.insertAndDelete = right.deleteAlien = eitherChanges;
    return right;
}

void write(RADOTable &row, const TableRight &right) {
    row[u"F6"].SetAsBoolean(right.edit);
    row[u"F7"].SetAsBoolean(right.insertAndDelete);
    row[u"F8"].SetAsBoolean(right.insertAndDelete);
    row[u"F6A"].SetAsBoolean(right.editAlien);
    row[u"F8A"].SetAsBoolean(right.deleteAlien);
    row[u"F"].SetAsInteger(right.visible);
}

} // namespace

RightsCascade::RightsCascade() {
    for (const Column &column : allColumns())
        RightsT->FieldByName(column.name).OnChange = [this, &column](TField &Sender) {
            rightChanged(Sender, column);
        };
    showAsMark(RightsT[u"GO_PR"]);
    showAsMark(RightsT[u"GO_LS"]);
}

void RightsCascade::setRightsOfNewGroup() {
    for (const char16_t *name : {u"DFN", u"NAD", u"ZAfk", u"ZAfaktury", u"Dididiz"})
        RightsT->FieldByName(name).SetAsBoolean(true);
    RightsT[u"PLA"].SetAsInteger(0);
    RightsT[u"KAD"].SetAsInteger(0);
    RightsT[u"NA_ZUDParams"].SetAsBoolean(false);
    tellHost(newRightsGroupMessage);
    UstawPrawa();
}

void RightsCascade::UstawPrawa() {
    const Levels levels(*RightsT);
    RDM->withRowsOfGroup([&] {
        for (const Column &column : allColumns())
            if (column.source != Source::byHand)
                RightsT->FieldByName(column.name).SetValue(derivedValue(column, levels));
    });
}

void RightsCascade::rightChanged(const TField &right, const Column &column) {
    // A right that is granted clears the conditions of its tables. Where they can't be built again, as
    // without a connected firm, that must show before they are gone.
    if (column.filters & employees && column.tables.size() > 0 && right.AsBoolean())
        RDM->SetLowLevelPFiltr();
    for (const Cascade step : column.tables)
        cascade(right, step);
    if (column.filters & employees)
        RDM->SetLowLevelPFiltr();
    if (column.filters & registers)
        RDM->SetLowLevelLFiltr();
    if (column.filters & units)
        RDM->limitUnits();
    if (!column.follower.isEmpty())
        RightsT->FieldByName(column.follower).SetAsBoolean(right.AsBoolean());
}

void RightsCascade::cascade(const TField &right, Cascade step) {
    RDM->changeTableRight(step.table, [&](RADOTable &row) {
        write(row, tableRight(right.AsBoolean(), step, Levels(*RightsT)));
    });
}

void RightsCascade::SetLowLevel(const TField &Sender) {
    TbRightsT->Edit();
    write(*TbRightsT, tableRight(Sender.AsBoolean(), true, true));
    TbRightsT->Post();
}
