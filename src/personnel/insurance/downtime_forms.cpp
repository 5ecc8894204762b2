#include "personnel/insurance/zus_contract_forms.h"

#include "printouts/zus_forms/downtime_benefit.h"

void ZusContractForms::ZUS_RSP_C_Druk(int number, bool isMandate, QString &out) const {
    FillRspC(number, isMandate, out);
}

void ZusContractForms::ZUS_RSP_CK_Druk(int number, bool, QString &out) const { FillRspCK(number, out); }
