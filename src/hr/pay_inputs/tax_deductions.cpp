#include "hr/pay_inputs/tax_deductions.h"

#include "foundation/window_message_numbers.h"
#include "hr/pay_inputs/deduction_slots.h"
#include "personnel/personnel_module.h"
#include "platform/dataset/data_source.h"

using namespace Qt::StringLiterals;

Money deductionLeft(const TDataSet &row) {
    Money left = row[u"KWOTA"].AsCurrency();
    for (int slot = 1; slot <= deductionSlots; ++slot)
        left -= row.FieldByName(u"ODL%1"_s.arg(slot)).AsCurrency();
    return left;
}

TaxDeductions::TaxDeductions() {
    OdliczT->OnCalcFields = [](TDataSet &row) { row[u"POZOSTALO"].SetAsCurrency(deductionLeft(row)); };
    OdliczT->AfterEdit = [](TDataSet &) {
        PDM->ZatrT->SendMessage(PDM->ZatrT->_LFormHandle, afterEditMessage);
    };
    OdliczS->OnStateChange = [](TDataSource &) {
        if (PDM)
            PDM->OdliczSStateChange();
    };
}
