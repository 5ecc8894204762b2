#include "hr/pay_inputs/paid_on_list.h"

#include "foundation/messages.h"
#include "payroll/lists/closed_list.h"
#include "platform/dataset/dataset.h"
#include "tables/silent_refusal.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

bool isPaid(const TDataSet &entry) { return entry[u"X_I_POZ_LISTY"].AsInteger() > 0; }

} // namespace

void abortEditOfPaid(const TDataSet &entry, const PaidOnListTexts &texts) {
    if (!isPaid(entry))
        return;
    if (isListClosed(entry[u"X_I_LISTY"].AsInteger()))
        abortSilently(u"Lista zamknięta, nie wolno poprawiać %1."_s.arg(texts.nameWhenDeleted));
    confirmOrAbort(u"%1 na liście płac nr %2. Poprawić mimo to ?"_s.arg(texts.wasPaid,
                                                                        entry[u"LK_NR_LISTY_P"].AsString()),
                   buttonsYesNo | defaultNo);
}

void abortDeleteOfPaid(const TDataSet &entry, const PaidOnListTexts &texts) {
    if (!isPaid(entry))
        return;
    confirmOrAbort(u"%1. Skasować mimo to?"_s.arg(texts.isPaid), buttonsYesNo | defaultNo);
    if (isListClosed(entry[u"X_I_LISTY"].AsInteger()))
        worktime::refuse(u"Lista zamknięta, nie wolno kasować %1."_s.arg(texts.nameWhenDeleted));
}
