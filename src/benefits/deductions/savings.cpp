#include "benefits/deductions/savings.h"

#include "benefits/deductions/savings_accounts.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "payroll/definition_tables.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/kind_names.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/silent_refusal.h"

using namespace Qt::StringLiterals;

namespace {

// An operation on the account changes none of them, so it is stored in a closed period too.
std::vector<Variant> termsOf(const ModuleTable &membership) {
    std::vector<Variant> terms;
    for (const QStringView name : {u"RODZAJ", u"DATA", u"WKLAD", u"DATA_LIKW", u"ZAW_OD", u"ZAW_DO"})
        terms.push_back(membership->FieldByName(name).Value());
    return terms;
}

} // namespace

Savings::Savings() {
    const auto refuseWhenClosed = [this] { BDM->abortWhenClosed(u"Wklady"_s, *WkladyT, u"DATA"); };
    WkladyT->BeforeOpen = [this](TDataSet &) { nameKindsAfterFields(*WkladyT); };
    WkladyT->OnNewRecord =
        newRow({.usually = [](TDataSet &membership) { membership[u"RODZAJ"].SetAsInteger(0); },
                .always = handler(this, &Savings::WkladyTNewRecord)});
    WkladyT->BeforeEdit = [this](TDataSet &) { termsBeforeEdit = termsOf(WkladyT); };
    WkladyT->BeforePost = [=, this](TDataSet &) {
        if (WkladyT->State() == TDataSetState::Insert || termsOf(WkladyT) != termsBeforeEdit)
            refuseWhenClosed();
    };
    WkladyT->AfterPost = [this](TDataSet &) {
        const TDateTime from = WkladyT[u"DATA"].AsDateTime();
        PDM->ValidateZatr(from, from);
    };
    WkladyT->BeforeDelete = [=, this](TDataSet &) {
        refuseWhenClosed();
        WkladyTBeforeDelete();
    };

    PozWkladyT->OnNewRecord =
        newRow({.usually = handler(this, &Savings::PozWkladyTNewRecord), .always = [](TDataSet &operation) {
                    operation[u"X_DATA_OPER"].SetAsDateTime(MainVar::mainCurDate);
                    operation[u"WKOL"].SetAsBoolean(true);
                }});
    PozWkladyT->AfterPost = PozWkladyT->AfterDelete = handler(this, &Savings::LiczSaldoWkl);
    PozWkladyT->BeforeDelete = [this](TDataSet &) {
        if (PozWkladyT[u"X_I_POZ_L"].AsInteger() > 0)
            abortSilently(u"Wkład jest już potrącony na liście płac"_s);
    };
    PozWkladyT[u"X_DATA_OPER"].OnValidate = [](TField &day) {
        if (day.AsDateTime() == 0)
            throw Exception(u"Data operacji nie może by pusta"_s);
    };
    editAsMark(PozWkladyT[u"WKOL"]);
}

void Savings::WkladyTNewRecord() { WkladyT[u"DATA"].SetAsDateTime(MainVar::mainCurDate); }

void Savings::WkladyTBeforeDelete() {
    const DetailRows operations = DetailRows::fromServer(*PozWkladyT, u"X_I"_s, WkladyT[u"X_I"].AsInteger());
    if (operations.first([](const auto &operation) { return operation[u"X_I_POZ_L"].toInt() > 0; }))
        confirmOrAbort(u"Wkłady są już potrącone. Skasować mimo to?"_s, buttonsYesNo | defaultNo);
    deleteRowsOfMaster(*PozWkladyT);
}

void Savings::PozWkladyTNewRecord() { PozWkladyT[u"RODZAJ"].SetAsInteger(SavingsOperationKind::increase); }

// The membership stays in edit state with its new balance.
void Savings::LiczSaldoWkl() {
    Money balance;
    bool written = false;
    for (const auto &operation :
         DetailRows::fromServer(*PozWkladyT, u"X_DATA_OPER, X_I"_s, WkladyT[u"X_I"].AsInteger())) {
        balance += operation[u"KWOTAPLUS"].toMoney() - operation[u"KWOTAMINUS"].toMoney();
        if (const Variant stored = operation[u"SALDO"]; stored.isNull() || stored.toMoney() != balance) {
            updateRow(*PozWkladyT, operation[u"X_I"].toInt(), {{u"SALDO"_s, balance}});
            written = true;
        }
    }
    if (written)
        showChanges(*PozWkladyT);
    if (!WkladyT->Editing())
        WkladyT->Edit();
    setWhenOther(WkladyT[u"SALDO"], balance);
}
