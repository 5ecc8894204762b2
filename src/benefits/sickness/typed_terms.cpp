#include "benefits/sickness/typed_terms.h"

#include "benefits/benefits_module.h"
#include "tables/description/field_rules.h"
#include "tables/typed_in.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

// The base comes last, as it follows from the others.
constexpr QStringView terms[] = {u"ETAT", u"NR_OKRESU", u"KONTYNUACJA", u"PODST_WYM_ZAS"};

struct TypedTerms {
    ComponentPointer<RADOTable> cards; // another session has its own
    int change = 0;                    // ChangesBegun of the card
    std::map<QString, Variant> values;
} typed;

} // namespace

void noteTypedTerm(const TField &term) {
    RADOTable &card = *ZDM->KartZasT;
    if (!isTypedIn(card))
        return;
    if (!typed.cards || typed.change != card.ChangesBegun)
        typed = {&card, card.ChangesBegun, {}};
    typed.values[term.FieldName] = term.Value();
}

void proposeAgain(const std::function<void()> &propose) {
    const ModuleTable &card = ZDM->KartZasT;
    std::vector<std::pair<QStringView, Variant>> standing; // a rule may have replaced some since
    if (typed.cards && typed.change == card->ChangesBegun)
        for (const QStringView term : terms)
            if (const auto found = typed.values.find(term.toString());
                found != typed.values.end() && card->FieldByName(term).Value() == found->second)
                standing.emplace_back(*found);
    propose();
    for (const auto &[term, value] : standing)
        setWhenOther(card->FieldByName(term), value);
}
