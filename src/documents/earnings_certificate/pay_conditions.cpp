/*
 * Makes table rows from the pay components of the current contract, with values computed for
 * today. The public function checks the right to see the pay, then withTodaysPay recomputes the
 * contract inside a temporary edit and calls back to collect the conditions. They are copied out
 * before the edit is cancelled, and tableRows turns them into markup afterwards.
 */
#include "documents/earnings_certificate/pay_conditions.h"

#include "documents/contracts/pay_item_list.h"
#include "documents/earnings_certificate/certificate_cells.h"
#include "foundation/main_var.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/pay_rights.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/rado_edit_support.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr size_t columnsOfTable = 5, cellsOfRow = 4;

// The stored values are those of the day on which the contract was written. They are computed anew within an
// edit that is given up: nothing is stored, and nobody else's lock is in the way.
void withTodaysPay(const std::function<void()> &read) {
    // A contract that can't be edited is read as it stands. So is one already in an edit, because
    // the Cancel below would throw away the user's own changes.
    RADOTable &contract = *PDM->UmPracaT;
    if (!contract.CanEdit || contract.Editing())
        return read();
    // The guards are undone in reverse order, also when an exception passes: first the edit is
    // cancelled, then the form controls come back, then the flags and at last the events. Cancel
    // thus still runs with events and locks off. Keep new guards in an order that preserves this.
    const auto off = rado::eventsOff(contract);
    contract.SetEnableCalcFields(true);
    const QScopedValueRollback noLock(contract.DisableLocks, true),
        noQuestion(PDM->umpracaCheckIfLastUmowa, false), byDate(PDM->CompilingKlucz, true);
    const QScopedValueRollback today(PDM->StazDate, MainVar::mainCurDate);
    contract.DisableLFormCtrls();
    const Finally details([&] { contract.EnableLFormCtrls(); });
    contract.Edit();
    const Finally nothingStored([&] { contract.Cancel(); });
    PDM->UpdateWynagrodzenieItems();
    PDM->CompileAngaz();
    // The callback must copy what it needs, since the computed values are gone after Cancel.
    read();
}

struct PayCondition {
    QString name, value; // the second is markup
};

// An empty value stays empty instead of becoming a lone unit.
QString withUnit(const QString &value, ComponentValueType type) {
    const QStringView unit = type == ComponentValueType::amount       ? u" zł"
                             : type == ComponentValueType::percentage ? u" %"
                                                                      : u"";
    return value.isEmpty() ? value : u"%1%2"_s.arg(highlighted(value), unit);
}

// Gives nothing for a component that is unknown, not meant to be printed, without a name, or whose
// value isn't worth printing. Value and type have to come from the same side: a given value goes
// with Typ_pola_Wz, a computed one with Typ_pola_Ww.
std::optional<PayCondition> payCondition(const TDataSet &contract, int number) {
    const PayItem item = payItem(contract, number);
    const auto component = MmDM->component(item.component.AsInteger());
    const int printed = component ? component->DD : PrintedValue::none;
    if (printed != PrintedValue::given && printed != PrintedValue::computed)
        return {};
    const bool isGiven = printed == PrintedValue::given;
    const double value = (isGiven ? item.given : item.computed).AsFloat();
    const auto type = ComponentValueType(isGiven ? component->Typ_pola_Wz : component->Typ_pola_Ww);
    const QString name = numberedField(contract, u"X_%1Nazwa", number).AsString();
    if (name.isEmpty() || !isWorthPrinting(value, type))
        return {};
    return PayCondition{name, withUnit(payValueText(value, type, 2), type)};
}

QString PustaKomorka(size_t Count) { return u"<td #_bgBiały# colspan=%1> </td>"_s.arg(Count); }

// Cells fill rows of four, and the fourth has no width of its own, so it takes what the others
// leave. Six conditions make a full row and one of two; there the last column is 1, so an empty
// cell spanning 5 - 1 - 1 = 3 closes it.
QString tableRows(const std::vector<PayCondition> &conditions) {
    QString rows;
    for (size_t i = 0; i < conditions.size(); ++i) {
        const size_t column = i % cellsOfRow;
        if (column == 0)
            rows += u"<tr>\r\n"_s;
        rows +=
            u"<td%1 #_bgBiały#>%2%3</td>\r\n"_s.arg(column + 1 < cellsOfRow ? u" width=20%"_s : QString(),
                                                    smallHeading(conditions[i].name), conditions[i].value);
        const bool isLast = i + 1 == conditions.size();
        if (isLast && column + 1 < cellsOfRow)
            rows += PustaKomorka(columnsOfTable - 1 - column);
        if (isLast || column + 1 == cellsOfRow)
            rows += u"</tr>\r\n"_s;
    }
    return rows;
}

} // namespace

TagText TabelaSkladnikowZaswiadczenia() {
    const RADOTable &contract = *PDM->UmPracaT;
    // Checked before the temporary edit starts, so a user without the right causes no
    // recomputation.
    if (contract.IsEmpty() || !maySeePayOf(contract))
        return {};
    MmDM->lookForChangedDefinitions();
    std::vector<PayCondition> conditions;
    withTodaysPay([&] {
        // Items are numbered from 1.
        for (int number = 1; number <= payItemCount(contract); ++number)
            if (auto condition = payCondition(contract, number))
                conditions.push_back(std::move(*condition));
    });
    return TagText::markup(tableRows(conditions));
}
