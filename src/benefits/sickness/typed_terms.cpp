#include "benefits/sickness/typed_terms.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/usual_amounts.h"
#include "foundation/rounding.h"
#include "tables/description/field_rules.h"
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
    const TypedAmounts amounts = TypedAmounts::ofCurrentCard();
    propose();
    {
        const QScopedValueRollback asBefore(TDataSet::RulesAtWork, 0); // they are typed in again
        for (const auto &[term, value] : standing)
            term->SetValue(value);
    }
    amounts.typeAgain();
}

// Cards of older versions don't tell whether their days were typed in.
TypedAmounts TypedAmounts::ofCurrentCard() {
    const TDataSet &card = *ZDM->KartZasT;
    TypedAmounts typed = {.benefit = card[u"RIP_ZASILKU"].AsInteger()};
    if (const TField &percent = card[u"PROC_ZAS"];
        !percent.IsNull() && percent.AsFloat() != usualPercent(card))
        typed.percent = percent.AsFloat();
    if (card[u"X_PODST_WPISANA"].AsBoolean()) {
        const QScopedValueRollback known(ZDM->HideKartZasInfoMsg, true);
        // 0 is what the firm had to pay while the insurer paid all benefits himself.
        if (const Money daily = card[u"ZAS_DZ"].AsCurrency();
            daily != Money() && daily != usualDailyBenefit(card))
            typed.daily = daily;
        if (const Money gross = card[u"ZAS_BRUTTO"].AsCurrency(); gross != ZDM->LiczZasilekBrutto())
            typed.gross = gross;
    }
    const TField &days = card[u"IL_DNI_ZAS"], &areTyped = card[u"X_DNI_WPISANE"];
    if (!days.IsNull() && (areTyped.IsNull() || areTyped.AsBoolean()) &&
        days.AsInteger() < ZDM->paidDays(card[u"OKRES_OD"].AsDateTime(), card[u"OKRES_DO"].AsDateTime()))
        typed.days = days.AsInteger();
    return typed;
}

void TypedAmounts::typeAgain() const {
    const QScopedValueRollback asBefore(TDataSet::RulesAtWork, 0);
    const auto type = [](TField &term, const Variant &value) {
        if (!value.isNull())
            term.SetValue(value);
    };
    RADOTable &card = *ZDM->KartZasT;
    type(card[u"PROC_ZAS"], percent);
    type(card[u"ZAS_DZ"], daily);
    type(card[u"IL_DNI_ZAS"], days ? Variant(*days) : Variant());
    type(card[u"ZAS_BRUTTO"], gross);
}

TypedAmounts TypedAmounts::ofAnyPayer() {
    const TDataSet &card = *ZDM->KartZasT;
    TypedAmounts typed = ofCurrentCard();
    const TField &waiting = card[u"X_WPISANE_RIP"];
    if (waiting.IsNull() || waiting.AsInteger() == typed.benefit || !typed.percent.isNull())
        return typed;
    typed.benefit = waiting.AsInteger();
    typed.percent = card[u"X_WPISANE_PROC"].Value();
    if (typed.daily.isNull())
        typed.daily = card[u"X_WPISANE_ZAS_DZ"].Value();
    if (typed.gross.isNull())
        typed.gross = card[u"X_WPISANE_BRUTTO"].Value();
    return typed;
}

void TypedAmounts::typeForPayer() const {
    RADOTable &card = *ZDM->KartZasT;
    const int paid = card[u"RIP_ZASILKU"].AsInteger();
    const bool isOther = paid != benefit, // some benefits have no kind of their own, only their percentage
        isPaidElsewhere = isPaidHere(benefit) && !isPaidHere(paid);
    TypedAmounts holding = *this;
    const auto waitWhen = [](bool waits, Variant &value, TField &column) {
        setWhenOther(column, waits ? std::exchange(value, {}) : Variant());
    };
    setWhenOther(card[u"X_WPISANE_RIP"], isOther ? Variant(benefit) : Variant());
    waitWhen(isOther, holding.percent, card[u"X_WPISANE_PROC"]);
    waitWhen(isPaidElsewhere, holding.daily, card[u"X_WPISANE_ZAS_DZ"]);
    waitWhen(isPaidElsewhere, holding.gross, card[u"X_WPISANE_BRUTTO"]);
    holding.typeAgain();
}

TypedAmounts TypedAmounts::takeShare(int ofDays, int left) {
    TypedAmounts share = *this;
    if (days)
        *days -= *(share.days = std::min(*days, ofDays));
    if (ofDays == 0) {
        share.gross = {};
    } else if (!gross.isNull() && ofDays < left) {
        const Money part = Money::fromDouble(MyRound(gross.toDouble() * ofDays / left, -2));
        gross = gross.toMoney() - part;
        share.gross = part;
    }
    return share;
}

void keepTypedAmounts(const std::function<void()> &change) {
    RADOTable &card = *ZDM->KartZasT;
    const TypedAmounts amounts = TypedAmounts::ofCurrentCard();
    const bool isTyped =
        card[u"X_PODST_WPISANA"].AsBoolean() && amounts.daily.isNull() && amounts.gross.isNull();
    const Money base = card[u"PODST_WYM_ZAS"].AsCurrency();
    change();
    if (isTyped) {
        const QScopedValueRollback asBefore(TDataSet::RulesAtWork, 0);
        card[u"PODST_WYM_ZAS"].SetAsCurrency(base);
    }
    amounts.typeAgain(); // other days work them out anew afterwards
}
