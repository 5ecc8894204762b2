/*
 * Fills a tag for each pay component of the firm from the numbered slots of one row. The caller
 * opens the table first, and its current row is read.
 */
#include "documents/values/contract_tags.h"

#include "documents/contracts/contract_components.h"
#include "documents/documents_module.h"
#include "hr/administration_module.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/contracts/pay_rights.h"
#include "personnel/personnel_module.h"

namespace {

template <typename TextOfSlot>
void setTagsOfSlots(ctOps mode, const RADOTable &row, TextOfSlot textOf) {
    // The first slot of a component wins: with 7, 9, 7 in the slots, the text of slot 1 stays for
    // 7.
    QHash<int, QString> texts;
    for (int slot = 1; slot <= payItemCount(row); ++slot)
        if (const int component = numberedField(row, u"X_ISkl%1", slot).AsInteger();
            !texts.contains(component))
            texts.insert(component, textOf(slot));
    // Going through all components, not the slots, empties the tags of those that the row lacks.
    for (const ComponentDefinition &component : MmDM->components())
        RmlDM->SetCommonTagValue(commonTagName(mode, component.Nazwa), texts.value(component.X_I), emptyCell);
}

} // namespace

void SetContractComponentTags(ctOps Category) {
    const wwwzOps kind = Category == ctUmPracaSkladWz ? wwwzZadany : wwwzWyliczony;
    // Without the right to see pay the tags are still set, but to empty texts.
    const bool isShown = maySeePay();
    setTagsOfSlots(Category, *PDM->UmPracaT,
                   [=](int slot) { return isShown ? SkladnikWartosc(slot, kind) : QString(); });
}

void SetCalcDataComponentTags(ctOps Category) {
    setTagsOfSlots(Category, *BDM->DoNaliczT, SkladnikDoNaliczenWartosc);
}
