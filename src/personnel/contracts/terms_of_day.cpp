#include "personnel/contracts/terms_of_day.h"

#include "foundation/sql_helpers.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/select/rado_statements.h"

#include <QScopedValueRollback>

#include <map>

using namespace Qt::StringLiterals;

namespace {

// In the order in which they are set: the agreement decides on the items, and the items on their values.
std::vector<TField *> termsOf(const TDataSet &contract) {
    std::vector<TField *> terms = {&contract[u"X_IAngaz"],     &contract[u"X_SkladnikCount"],
                                   &contract[u"X_IZawod"],     &contract[u"X_IStanowiska"],
                                   &contract[u"Etat_licznik"], &contract[u"Etat_mianownik"],
                                   &contract[u"Etat_okres"],   &contract[u"Miejsce_wykonywania_pracy"]};
    for (int number = 1; number <= mostPayItems; ++number) {
        const PayItem item = payItem(contract, number);
        terms.insert(terms.end(), {&item.component, &item.given});
    }
    return terms;
}

std::unique_ptr<TADOQuery> termsInForce(TDateTime day) {
    return ParseSQL(u"SELECT TOP 1 *, (SELECT COUNT(*) FROM UMPRACA L WITH (NOLOCK) WHERE "
                    u"L.[X_IAktZatrudnienie]=:Employment AND %1 AND L.[OkresOd]>:Day) AS LaterRows "
                    u"FROM UMPRACA WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment AND %1 AND "
                    u"[OkresOd]<=:Day AND [Typ_umowy]<>%2 ORDER BY [OkresOd] DESC, [X_I] DESC"_s.arg(
                        approvedContracts, QString::number(tuZakonczenie)),
                    {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}, {u"Day"_s, Variant::dateTime(day)}},
                    false, rado::statementTimeout);
}

struct Proposal {
    int change = 0; // the insert that it belongs to
    bool isLate = false;
    std::map<const TField *, Variant> values;
};

} // namespace

void followTermsOfDay(RADOTable &contracts) {
    static Proposal proposal;
    if (contracts.State() != TDataSetState::Insert || contracts[u"Typ_umowy"].AsInteger() != tuZmiana)
        return;
    const std::vector<TField *> terms = termsOf(contracts);
    if (std::exchange(proposal.change, contracts.ChangesBegun) != contracts.ChangesBegun) {
        proposal = {.change = contracts.ChangesBegun};
        for (const TField *term : terms)
            proposal.values[term] = term->Value();
    }
    const auto rows = termsInForce(contracts[u"OkresOd"].AsDateTime());
    const TDataSet &inForce = *rows;
    if (inForce.IsEmpty() || (inForce.FieldByName(u"LaterRows").AsInteger() == 0 && !proposal.isLate))
        return;
    proposal.isLate = true;
    const QScopedValueRollback sameItems(PDM->DisableAngazChange, true);
    for (TField *term : terms) {
        const Variant wanted = inForce.FieldByName(term->FieldName).Value();
        Variant &proposed = proposal.values[term];
        if (term->Value() == proposed && wanted != proposed)
            term->SetValue(wanted);
        proposed = wanted;
    }
}
