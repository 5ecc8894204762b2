/*
 * Reads the rows of the current employment from the server as a chain of plain values, and writes
 * corrected periods back through UmPracaT. A caller keeps the chain from storedChain, alters a
 * copy and gives both to storePeriods, which sends the rows that differ through changeContract.
 * renewSlotBy and passDatesOn then carry the result to the staffing plan and to the employment,
 * and endContractChange resets the state of a single insert or edit.
 */
#include "personnel/contracts/contract_state.h"

#include "main/data.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_list_module.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/chain_order.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"
#include "tables/description/field_rules.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

ContractChain ContractState::storedChain(Rows rows) const {
    const bool withPlanned =
        rows == Rows::approvedAndPlanned || (rows == Rows::shown && currentFirmValue(u"PlanUmPrac").toBool());
    // Rows concluded on the same day come in the order of their ids, so orderByTerms gets the same
    // input at each read.
    ContractChain chain = contractsWhere(u"[X_IAktZatrudnienie]=:Employment AND %1 "
                                         u"ORDER BY [Data_zawarcia_umowy], [X_I]"_s.arg(
                                             withPlanned ? approvedAndPlannedContracts : approvedContracts),
                                         {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}});
    orderByTerms(chain);
    return chain;
}

ContractChain ContractState::contractsWhere(const QString &conditionAndOrder,
                                            const SqlParameters &parameters) {
    // The list has to contain every column that contractRowOf reads, since that method is applied
    // both to these rows and to UmPracaT itself. A field added there needs its column here.
    const auto rows =
        selectRows(u"SELECT [X_I], [Typ_umowy], [Rodzaj_umowy], [Status], [X_IStanowiska], [X_ZmianaDoI], "
                   u"[Data_zawarcia_umowy], "
                   u"[Data_zmiany_warunkow], [Data_wypow_war], [Data_wypow_um], [Data_rozpoczecia_pracy], "
                   u"[Data_zakonczenia_pracy], [OkresOd], [OkresDo] FROM UMPRACA WITH (NOLOCK) WHERE "_s +
                       conditionAndOrder,
                   parameters);
    return readAll(rows, contractRowOf);
}

ContractRow ContractState::contractRowOf(const TDataSet &contract) {
    const TField *opened = openingDateOf(contract);
    return {.ide = contract[u"X_I"].AsInteger(),
            .rowKind = contract[u"Typ_umowy"].AsInteger(),
            .contractKind = contract[u"Rodzaj_umowy"].AsInteger(),
            .status = contract[u"Status"].AsInteger(),
            .position = contract[u"X_IStanowiska"].AsInteger(),
            .contract = contract[u"X_ZmianaDoI"].AsInteger(),
            .concluded = contract[u"Data_zawarcia_umowy"].AsDateTime(),
            .opened = opened ? opened->AsDateTime() : 0,
            .work = {contract[u"Data_rozpoczecia_pracy"].AsDateTime(),
                     contract[u"Data_zakonczenia_pracy"].AsDateTime()},
            .period = {contract[u"OkresOd"].AsDateTime(), contract[u"OkresDo"].AsDateTime()}};
}

// Callers must be ready for nullptr; contractRowOf turns it into a day of 0.
const TField *ContractState::openingDateOf(const TDataSet &contract) {
    switch (contract[u"Typ_umowy"].AsInteger()) {
    case tuUmowa:
        return &contract[u"Data_zawarcia_umowy"];
    case tuZmiana:
        return &contract[u"Data_zmiany_warunkow"];
    case tuWypowiedzenie:
        return &contract[u"Data_wypow_war"];
    case tuZakonczenie:
        return &contract[u"Data_wypow_um"];
    default:
        return nullptr;
    }
}

Variant ContractState::dayAfter(const TField &date) {
    // 31 January gives 1 February. An empty date is tested first, as adding 1 to it would make a
    // real day out of nothing.
    return date.IsNull() ? Variant() : Variant::dateTime(date.AsDateTime() + 1);
}

void ContractState::changeContract(int ide, const std::function<void()> &assign) {
    const TableWalk walk(*UmPracaT);
    // The rollbacks put back the former values, also after an exception, so a call made while a
    // flag is already set doesn't switch the rules on too early.
    const QScopedValueRollback nothingComputed(umpracaDisableZadanyChange, true),
        sameItems(DisableAngazChange, true);
    // Otherwise each assignment would compute the calculated fields anew.
    const QScopedValueRollback onlyAtThePost(UmPracaT->AutoCalcFields, false);
    // If the row can't be located in UmPracaT, nothing is assigned and no error is raised.
    if (UmPracaT->Locate(u"X_I"_s, ide, {}, true))
        changeQuietly(*UmPracaT, assign);
}

void ContractState::storePeriods(const ContractChain &before, const ContractChain &after) {
    // Rows are paired by index, so both chains must hold the same rows in the same order. If only
    // the second of three periods differs, only that row is edited.
    for (size_t i = 0; i < after.size(); ++i)
        if (const ContractSpan period = after[i].period; period != before[i].period)
            changeContract(after[i].ide, [&] {
                UmPracaT[u"OkresOd"].SetValue(dateOrNull(period.from));
                UmPracaT[u"OkresDo"].SetValue(dateOrNull(period.to));
            });
}

void ContractState::renewSlotBy(const ContractChain &chain) {
    // The old slot goes in any case. A new one is made only if a row is left and the last one
    // isn't the end of the contract, so an employee who has left holds no post.
    PDM->DeleteHRStanowiska();
    if (!chain.empty() && chain.back().rowKind != tuZakonczenie)
        PDM->InsertHRStanowiska(chain.back().position);
}

void ContractState::passDatesOn() {
    LDM->TmpUmPracaT->_Requery(false, true, false); // by which others ask for the terms of a day
    PDM->contractDatesChanged();
}

void ContractState::endContractChange() {
    UmPracaTOryginal = {};
    preparedEmployment = checkedEmployment = 0;
    umpracaMinDate = umpracaMaxDate = umpracaDataZawarciaPierwszejUmowy = 0;
    umpracaDisableZadanyChange = false;
}

void ContractState::tellContractWindow(SubjectMessage message) const {
    sendWindowMessage(UmPracaT->_LFormHandle, message);
}

bool ContractState::registersAutomatically() {
    // The inner setting is read first and serves as the default of the outer one; its own default
    // is false.
    return DM->ReadLocalDefProgramIniBool(u"Zaawansowane"_s, u"ZUSAuto"_s,
                                          DM->ReadUserIniBool(u"Inne"_s, u"Rejestr"_s, false));
}
