#include "hr/pay_inputs/tax_deductions.h"

#include "personnel/personnel_module.h"
#include "platform/dataset/data_source.h"
#include "tables/rado_edit_support.h"

using namespace Qt::StringLiterals;

TaxDeductions::TaxDeductions() {
    OdliczT->OnCalcFields = [this](TDataSet &) {
        constexpr int slots = 36;
        Money left = OdliczT[u"KWOTA"].AsCurrency();
        for (int slot = 1; slot <= slots; ++slot)
            left -= OdliczT->FieldByName(u"ODL%1"_s.arg(slot)).AsCurrency();
        OdliczT[u"POZOSTALO"].SetAsCurrency(left);
    };
    OdliczT->AfterEdit = [](TDataSet &) {
        PDM->ZatrT->SendMessage(PDM->ZatrT->_LFormHandle, rado::afterEditMessage);
    };
    OdliczS->OnStateChange = [](TDataSource &) {
        if (PDM)
            PDM->OdliczSStateChange();
    };
}
