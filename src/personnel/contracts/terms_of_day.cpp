/*
 * Gives a new contract row the terms in force again when its day or the source row has changed,
 * and leaves alone what the user typed. watchTypedTerms hooks into the fields first,
 * noteCopiedTerms records what the row was filled with, and followTermsOfDay and
 * followTermsChangedMeanwhile then decide whether takeTerms must run. They share one Entry for the
 * edit, got from noteOfEdit, which holds the source row, the values proposed and the fields typed
 * in.
 */
#include "personnel/contracts/terms_of_day.h"

#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/contract_terms.h"
#include "personnel/contracts/pay_item_fields.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"
#include "worktime/cards/contract_days.h"

#include <QScopedValueRollback>

#include <map>
#include <set>

using namespace Qt::StringLiterals;

namespace {

// Which items there are is decided by the pay agreement, so these fields follow or stay together.
std::vector<TField *> agreementOf(const TDataSet &contract) {
    std::vector<TField *> fields = {&contract[u"X_IAngaz"], &contract[u"X_SkladnikCount"]};
    for (int number = 1; number <= mostPayItems; ++number)
        fields.push_back(&payItem(contract, number).component);
    return fields;
}

// Component, and which of its items where it has several: the numbers of the items depend on the agreement.
using ItemName = std::pair<int, int>;

// The list is in the order of the item numbers, which watchTypedTerms relies on. Component 7 in
// items 2 and 5 is named (7, 1) and (7, 2).
std::vector<std::pair<ItemName, TField *>> givenValuesOf(const TDataSet &contract) {
    std::vector<std::pair<ItemName, TField *>> values;
    std::map<int, int> met;
    for (int number = 1; number <= mostPayItems; ++number) {
        const PayItem item = payItem(contract, number);
        const int component = item.component.AsInteger();
        values.emplace_back(ItemName(component, ++met[component]), &item.given);
    }
    return values;
}

// A change of terms takes over those of its first day, a notice and a termination the last ones.
TDateTime dayOfTerms(const TDataSet &contract) {
    return contract[u"Typ_umowy"].AsInteger() == tuZmiana ? contract[u"OkresOd"].AsDateTime() : MAX_DATE;
}

// The row whose terms a new one takes over. Row 0: there is none.
struct CopiedTerms {
    TDateTime day = 0;
    int row = 0;
    Variant changed; // when somebody did so last

    static CopiedTerms of(const TDataSet &contract, const TDataSet &inForce) {
        if (inForce.IsEmpty())
            return {};
        return {dayOfTerms(contract), inForce[u"X_I"].AsInteger(), inForce[u"X_F6DataCzas"].Value()};
    }
    // The time of change counts too: the same row, corrected meanwhile, is a different source.
    friend bool operator==(const CopiedTerms &, const CopiedTerms &) = default;
};

// The new row that is being entered.
struct Entry {
    // Stays set once terms that a later contract follows were taken, so that a move to a later day
    // brings the newer terms.
    bool isLate = false;
    CopiedTerms source;
    std::map<const TField *, Variant> proposed;
    std::map<ItemName, Variant> proposedPay;
    std::set<const TField *> typed;
    std::set<ItemName> typedPay;

    // What a user's own rules have changed counts as typed.
    void noteOtherValues(const TDataSet &contract) {
        // Has to run before new terms are written, or these would differ from the proposal and
        // pass for typed.
        for (const auto &[term, value] : proposed)
            if (term->Value() != value)
                typed.insert(term);
        for (const auto &[item, value] : givenValuesOf(contract))
            if (const auto found = proposedPay.find(item);
                found != proposedPay.end() && value->Value() != found->second)
                typedPay.insert(item);
    }

    void propose(const TDataSet &contract) {
        for (const auto &fields : {agreementOf(contract), termsOf(contract)})
            for (const TField *term : fields)
                proposed[term] = term->Value();
        // Item names depend on the agreement, so those of a former one must go; the fields in
        // proposed stay the same and are overwritten.
        proposedPay.clear();
        for (const auto &[item, value] : givenValuesOf(contract))
            proposedPay[item] = value->Value();
    }
};

// Finds the approved row with the latest first day up to the day of terms, the higher X_I winning
// on one day. With rows from 1 January and 1 June, 1 March gives the one of January and LaterRows
// 1.
std::unique_ptr<TADOQuery> termsFor(const TDataSet &contract) {
    return selectRows(u"SELECT TOP 1 *, (SELECT COUNT(*) FROM UMPRACA L WITH (NOLOCK) WHERE "
                      u"L.[X_IAktZatrudnienie]=:Employment AND %1 AND L.[OkresOd]>:Day) AS LaterRows "
                      u"FROM UMPRACA WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment AND %1 AND "
                      u"[OkresOd]<=:Day AND [Typ_umowy]<>%2 ORDER BY [OkresOd] DESC, [X_I] DESC"_s.arg(
                          approvedContracts, QString::number(tuZakonczenie)),
                      {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                       {u"Day"_s, Variant::dateTime(dayOfTerms(contract))}});
}

// The agreement stays where it was typed in, and where that of then has no place for a value that was.
bool keepsAgreement(const TDataSet &contract, const Entry &entry,
                    const std::map<ItemName, Variant> &payOfThen) {
    const auto isTyped = [&](const TField *field) { return entry.typed.contains(field); };
    const auto isMissing = [&](const ItemName &item) { return !payOfThen.contains(item); };
    return std::ranges::any_of(agreementOf(contract), isTyped) ||
           std::ranges::any_of(entry.typedPay, isMissing);
}

void takePay(const RADOTable &contracts, const Entry &entry, const TDataSet &inForce) {
    std::map<ItemName, Variant> values;
    for (const auto &[item, value] : givenValuesOf(inForce))
        values[item] = value->Value();
    const bool keeps = keepsAgreement(contracts, entry, values);
    // Typed pay wins over that of the source. It is read before the agreement is changed, since
    // afterwards an item number may belong to another component.
    for (const auto &[item, value] : givenValuesOf(contracts))
        if (entry.typedPay.contains(item))
            values[item] = value->Value();
    if (!keeps) {
        for (TField *field : agreementOf(contracts))
            setWhenOther(*field, inForce.FieldByName(field->FieldName).Value());
        PDM->SetWynagrodzenieItems(swiKeepValues); // with the components that were added since
    }
    // Written by component and not by number: pay that was in item 2 of the source lands in item 3
    // if its component is there now. What has no value gets 0.
    for (const auto &[item, value] : givenValuesOf(contracts))
        setWhenOther(*value, values.contains(item) ? values[item] : Variant(0));
}

void takeTerms(RADOTable &contracts, Entry &entry, const TDataSet &inForce) {
    entry.noteOtherValues(contracts);
    {
        // The agreement must not rebuild the items while it is copied with them, and the copied
        // values must not be noted as typed.
        const QScopedValueRollback sameItems(PDM->DisableAngazChange, true),
            computedBelow(PDM->umpracaDisableZadanyChange, true);
        for (TField *term : termsOf(contracts))
            if (!entry.typed.contains(term))
                setWhenOther(*term, valueOfTerm(inForce.FieldByName(term->FieldName)));
        takePay(contracts, entry, inForce);
    }
    // After the block, with both switches back. Whatever it changes is part of the proposal
    // recorded next, not something typed.
    PDM->CompileAngaz();
    entry.propose(contracts);
}

} // namespace

void watchTypedTerms(RADOTable &contracts) {
    const auto watch = [&contracts](TField &term, const auto &note) {
        runFirst(term.OnChange, [&contracts, note](const TField &field) {
            if (isTypedIn(contracts) && !PDM->umpracaDisableZadanyChange)
                note(noteOfEdit<Entry>(contracts), field);
        });
    };
    for (const auto &fields : {agreementOf(contracts), termsOf(contracts)})
        for (TField *term : fields)
            watch(*term, [](Entry &entry, const TField &field) { entry.typed.insert(&field); });
    for (int number = 1; number <= mostPayItems; ++number)
        watch(payItem(contracts, number).given, [&contracts, number](Entry &entry, const TField &) {
            // The component is looked up at the moment of typing, as the item may have got another
            // one since the watch was set.
            entry.typedPay.insert(givenValuesOf(contracts)[size_t(number - 1)].first);
        });
}

void followTermsOfDay(RADOTable &contracts) {
    if (contracts.State() != TDataSetState::Insert || contracts[u"Typ_umowy"].AsInteger() != tuZmiana)
        return;
    Entry &entry = noteOfEdit<Entry>(contracts);
    if (entry.proposed.empty())
        entry.propose(contracts);
    const auto rows = termsFor(contracts);
    const TDataSet &inForce = *rows;
    entry.source = CopiedTerms::of(contracts, inForce);
    // No later contract and none taken over before: the row keeps the terms it has. The source is
    // noted all the same for followTermsChangedMeanwhile.
    if (inForce.IsEmpty() || (inForce.FieldByName(u"LaterRows").AsInteger() == 0 && !entry.isLate))
        return;
    entry.isLate = true;
    takeTerms(contracts, entry, inForce);
}

// To be called when the row has just been filled, as the values it finds are taken for proposed
// ones and not for typed.
void noteCopiedTerms(RADOTable &contracts) {
    Entry &entry = noteOfEdit<Entry>(contracts);
    entry.propose(contracts);
    entry.source = CopiedTerms::of(contracts, *termsFor(contracts));
}

void followTermsChangedMeanwhile(RADOTable &contracts) {
    if (contracts.State() != TDataSetState::Insert)
        return;
    Entry &entry = noteOfEdit<Entry>(contracts);
    if (entry.source.row == 0 || entry.source.day != dayOfTerms(contracts))
        return;
    const auto rows = termsFor(contracts);
    const CopiedTerms now = CopiedTerms::of(contracts, *rows);
    // std::exchange stores the new source and returns the former; equal ones mean that there is
    // nothing new to take over.
    if (now.row == 0 || std::exchange(entry.source, now) == now)
        return;
    takeTerms(contracts, entry, *rows);
}
