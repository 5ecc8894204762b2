#include "benefits/sickness/typed_terms.h"

#include "benefits/benefits_module.h"
#include "tables/typed_in.h"

#include <QScopedValueRollback>

#include <map>

using namespace Qt::StringLiterals;

namespace {

// The base comes last, as it follows from the others.
constexpr QStringView terms[] = {u"ETAT", u"NR_OKRESU", u"KONTYNUACJA", u"PODST_WYM_ZAS"};

struct TypedTerms {
    std::map<const TField *, Variant> values;
};

} // namespace

void noteTypedTerm(const TField &term) {
    if (isTypedIn(*ZDM->KartZasT))
        noteOfEdit<TypedTerms>(*ZDM->KartZasT).values[&term] = term.Value();
}

void proposeAgain(const std::function<void()> &propose) {
    const auto typed = noteOfEdit<TypedTerms>(*ZDM->KartZasT).values;
    std::vector<std::pair<TField *, Variant>> standing; // a rule may have replaced some since
    for (const QStringView name : terms) {
        TField &term = ZDM->KartZasT->FieldByName(name);
        if (const auto found = typed.find(&term); found != typed.end() && term.Value() == found->second)
            standing.emplace_back(&term, found->second);
    }
    propose();
    const QScopedValueRollback asBefore(TDataSet::RulesAtWork, 0); // they are typed in again
    for (const auto &[term, value] : standing)
        term->SetValue(value);
}
