/*
 * Fills the tags that show positions of a pay list, as cells of a table and as single amounts.
 * SetPositionTags lays the lines of the current position out over the columns of KolSkl and adds
 * the same lines to sums, which lives on between calls, so a new run over positions has to begin
 * with forgetPositionSums. The functions for sum tags do not touch that state: they first find out
 * which tags the template uses, and then read and add up only those components or fields.
 */
#include "documents/values/position_tags.h"

#include "documents/catalogue/category_sources.h"
#include "documents/contracts/pay_item_list.h"
#include "documents/documents_module.h"
#include "documents/engine/html.h"
#include "documents/values/pay_columns.h"
#include "documents/values/payslip_lines.h"
#include "documents/values/position_lines.h"
#include "foundation/rounding.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/system_field.h"
#include "platform/system/format_number.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

// Empty means that no position was added yet; the next call of SetPositionTags then starts it from
// emptyPayslip.
PayslipLines sums; // of the positions that were read

QString cell(QStringView align, const QString &text) {
    return u"<td align=\"%1\" valign=\"bottom\"><FONT SIZE=\"2\">%2</FONT></td>"_s.arg(align, text);
}

// Entries are matched with KolSkl by place, so lines needs one at the place of each named column.
// Columns without a name are skipped here just as in nameCells, which keeps the amounts under
// their headings.
QString amountCells(const PayslipLines &lines) {
    QString cells;
    for (size_t place = 0; place < KolSkl.size(); ++place)
        if (!KolSkl[place].nazwa.isEmpty())
            cells += cell(u"right", FormatRounded(0, lines[place].wartosc));
    return cells;
}

QString nameCells() {
    QString cells;
    for (const TKolSkl &column : KolSkl)
        if (!column.nazwa.isEmpty())
            cells += cell(u"center", html(column.nazwa));
    return cells;
}

// Reads each position once, however many things are added up.
template <typename Value, typename Read>
std::map<int, Money> addedUp(std::span<const int> positions, const std::vector<int> &ids, Read read) {
    std::map<int, Money> amounts;
    // Gives each id its 0 beforehand, so that over no positions the result still names all ids and
    // their tags are written as 0 instead of being left out.
    for (const int id : ids)
        amounts[id] = {};
    for (const int position : positions)
        for (const int id : ids) {
            Value value;
            read(position, id, value);
            amounts[id] += value.ww;
        }
    return amounts;
}

} // namespace

void forgetPositionSums() { sums.clear(); }

void SetPositionTags(bool OnlyCurrentRecord) {
    PrepareKolSklLista(LDM->ListaT[u"X_IDefList"].AsInteger());
    if (sums.empty())
        sums = emptyPayslip();
    PayslipLines lines = emptyPayslip();
    for (const temp_list &line :
         linesOf(LDM->PozListT[u"X_I"].AsInteger(), ListLayout::of(*LDM->ListaT), PrintedOn::payList)) {
        // lines starts anew in each call while sums keeps growing. With 100 and then 50 in the
        // same column, the second call gives 50 as the amount and 150 as the sum.
        AddPasekLine(lines, line);
        AddPasekLine(sums, line);
    }
    const QString amounts = u"#PZL_Skladniki_listy_wartość#"_s;
    for (const auto &[tag, cells] : {std::pair{u"#PZL_Skladniki_listy_nazwa#"_s, nameCells()},
                                     {u"#PZL_Skladniki_listy_suma#"_s, amountCells(sums)},
                                     {amounts, amountCells(lines)}}) {
        const TagText value = TagText::markup(cells);
        // In a loop the amounts belong to their record alone, while names and sums are given both
        // to the record and as common values. As each call writes the common sums again, they end
        // as the total of all records read.
        if (OnlyCurrentRecord || tag != amounts) // names and sums may also stand around a loop
            RmlDM->SetCommonTagValue(tag, value, emptyCell);
        if (!OnlyCurrentRecord) // a tag without a value would end the loop
            RmlDM->SetCommonTagAValue(tag, value, emptyCell);
    }
}

// Passes the current position on as a span of one, so that one position and many are added up by
// the same code. A category other than ctListaSkl is taken as one of system fields. Without a
// current position it returns before an id is read and sets no tags.
void SetPositionSumTags(ctOps Category, const UsedTags &tags) {
    if (!LDM->PozListT->Active() || LDM->PozListT->IsEmpty())
        return;
    const int positions[] = {LDM->PozListT[u"X_I"].AsInteger()};
    Category == ctListaSkl ? SetComponentSumTags(Category, positions, tags)
                           : SetSystemFieldSumTags(Category, positions, tags);
}

void SetComponentSumTags(ctOps Category, std::span<const int> positions, const UsedTags &tags) {
    const ComponentDefinitions components = MmDM->components();
    std::vector<int> used;
    for (const ComponentDefinition &component : components)
        if (tags.contain(commonTagName(Category, component.Nazwa)))
            used.push_back(component.X_I);
    const auto amounts = addedUp<pozlistWartoscSkl>(positions, used, pzlstGetSklI);
    for (const auto &[id, amount] : amounts) {
        // The ids in amounts were all collected from this same collection above, so find has a hit
        // and may be dereferenced at once.
        const ComponentDefinition &component = *components.find(id);
        RmlDM->SetCommonTagValue(commonTagName(Category, component.Nazwa),
                                 payValueText(amount.toDouble(), ComponentValueType(component.Typ_pola_Ww),
                                              decimalsOfPaid(amount, component.Prec)),
                                 emptyCell);
    }
}

void SetSystemFieldSumTags(ctOps Category, std::span<const int> positions, const UsedTags &tags) {
    std::vector<int> used;
    // Ids of system fields run from 1 up to and including SysField::count.
    for (int id = 1; id <= SysField::count; ++id)
        if (tags.contain(systemFieldTagName(Category, id)))
            used.push_back(id);
    // System fields are written with two decimals, while the decimals of a component depend on its
    // definition and its amount.
    for (const auto &[id, amount] : addedUp<pozlistWartoscSys>(positions, used, pzlstGetSysI))
        RmlDM->SetCommonTagValue(systemFieldTagName(Category, id), formatAmount(amount, 2), emptyCell);
}
