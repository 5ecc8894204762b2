/*
 * Keeps the places of fixed costs by period and finds the one that applies to a kind. A row of
 * FKoszty has numbered columns for the kinds, while tblTmpFKoszty lists the kinds as rows. An edit
 * in the list puts the table into edit mode, and posting the table copies the list back into its
 * columns. fixedCostPlace works from the kept rows: it picks a period, takes the kind's key and
 * adjusts it to the settings and the employment.
 */
#include "worktime/costs/fixed_costs.h"

#include "foundation/main_var.h"
#include "foundation/rx_memory_data.h"
#include "foundation/window_message_numbers.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

// For kind 3, the list's column X_I_Z is X_I_Z3 in FKoszty.
struct FixedKeyColumn {
    QStringView name; // in the list; in FKoszty the kind's number follows
    int CostPlace::*member;
    QStringView ofEmployment = {}; // stands in for 0
    bool needsExDzial = false;

    QString ofKind(int number) const { return name.toString() + QString::number(number); }
    bool isInKey() const { return !needsExDzial || MainVar::mainExDzial; }
};
constexpr FixedKeyColumn fixedKeyColumns[] = {
    {u"X_I_Z", &CostPlace::I_ZLEC},
    {u"X_I_D", &CostPlace::I_DZIALU, u"X_IDzial"},
    {u"X_I_O", &CostPlace::I_ODDZIALU, u"X_IOddzial", true},
    {u"X_I_ZS", &CostPlace::I_ZESPOLU, u"X_IZespol", true},
};

} // namespace

FixedCosts::FixedCosts() {
    tblFKoszty->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*tblFKoszty); };
    tblFKoszty->AfterScroll = [this](TDataSet &) {
        worktime::tellWindow(*tblFKoszty, fixedKeysChosenMessage);
    };
    // The list opens first and the scroll handler is then called directly, so the window hears of
    // the row with the list open.
    tblFKoszty->AfterOpen = [this](TDataSet &table) {
        tblTmpFKoszty->Open();
        table.AfterScroll(table);
    };
    tblFKoszty->BeforePost = handler(this, &FixedCosts::tblFKosztyBeforePost);
    tblFKoszty->BeforeCancel = [this](TDataSet &) {
        if (tblTmpFKoszty->Editing())
            tblTmpFKoszty->Cancel();
    };
    tblTmpFKoszty->AfterEdit = [this](TDataSet &) {
        if (!tblFKoszty->Editing())
            tblFKoszty->Edit();
    };
    tblTmpFKoszty->BeforeInsert = [this](TDataSet &) {
        if (!TmpFKosztyAfterScroll)
            throw AbortException();
    };
}

void FixedCosts::tblFKosztyBeforePost() {
    if (!tblTmpFKoszty->Active())
        return;
    // Ends a pending edit in the list before the walk moves its cursor.
    tblTmpFKoszty->CheckBrowseMode();
    // Puts the list back on the row where it stood, even when setting a field throws.
    const Finally goBack([this, row = tblTmpFKoszty->Bookmark()] { tblTmpFKoszty->GotoBookmark(row); });
    for (tblTmpFKoszty->First(); !tblTmpFKoszty->Eof(); tblTmpFKoszty->Next()) {
        const int kind = tblTmpFKoszty[u"X_N"].AsInteger();
        for (const FixedKeyColumn &column : fixedKeyColumns)
            if (kind >= 1 && kind <= kindsWithFixedKeys && column.isInKey())
                tblFKoszty->FieldByName(column.ofKind(kind))
                    .SetAsInteger(tblTmpFKoszty->FieldByName(column.name).AsInteger());
    }
}

std::vector<FixedCosts::FixedKeys> FixedCosts::readPeriods() {
    std::vector<FixedKeys> periods;
    for (const TDataSet &row : selectRows(u"SELECT * FROM FKoszty WITH (NOLOCK) ORDER BY [X_I]"_s)) {
        FixedKeys keys = {
            row[u"X_I"].AsInteger(), row[u"OD_DATY"].AsDateTime(), row[u"DO_DATY"].AsDateTime(), {}};
        // All columns are read whatever the settings say. fixedCostPlace applies the settings at
        // each call, so kept rows stay usable when one changes.
        for (int kind = 1; kind <= kindsWithFixedKeys; ++kind)
            for (const FixedKeyColumn &column : fixedKeyColumns)
                keys.places[kind].*column.member = row.FieldByName(column.ofKind(kind)).AsInteger();
        periods.push_back(keys);
    }
    return periods;
}

// The row on which the table stands when it fits, else the first that does, else the last of all.
FixedCosts::FixedKeys FixedCosts::keysOfPeriod(TDateTime from, TDateTime to) {
    const auto periods = keptPeriods.get();
    if (periods->empty())
        return {};
    const auto fits = [&](const FixedKeys &keys) { return CommonPeriods(keys.from, keys.to, from, to); };
    const int current = tblFKoszty[u"X_I"].AsInteger();
    auto found = std::ranges::find(*periods, current, &FixedKeys::X_I);
    // The search stops before the last row and so yields it when nothing fits: of three periods
    // two are tested, and the third is the fallback.
    if (found == periods->end() || !fits(*found))
        found = std::find_if(periods->begin(), periods->end() - 1, fits);
    // Moving the table would end an edit in progress, so it stays where it is then.
    if (found->X_I != current && !tblFKoszty->Editing())
        tblFKoszty->Locate(u"X_I"_s, found->X_I);
    return *found;
}

CostPlace FixedCosts::fixedCostPlace(int kindNumber, TDateTime from, TDateTime to) {
    const FixedKeys keys = keysOfPeriod(from, to);
    // A kind without fixed keys starts from an empty place, as does any kind when there are no
    // periods. Department, branch and team can still come from the employment; an order of 0 stays
    // 0.
    CostPlace place = keys.places.has(kindNumber) ? keys.places[kindNumber] : CostPlace();
    for (const FixedKeyColumn &column : fixedKeyColumns) {
        int &member = place.*column.member;
        if (!column.isInKey())
            member = 0;
        else if (member == 0 && !column.ofEmployment.isEmpty())
            member = PDM->ZatrT->FieldByName(column.ofEmployment).AsInteger();
    }
    return place;
}
