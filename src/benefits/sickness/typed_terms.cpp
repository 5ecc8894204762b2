#include "benefits/sickness/typed_terms.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "benefits/sickness/usual_amounts.h"
#include "foundation/rounding.h"
#include "tables/description/field_rules.h"
#include "tables/typed_in.h"

#include <QScopedValueRollback>

#include <map>

namespace {

struct TypedTerms {
    std::map<QString, Variant> values;
};

} // namespace

void noteTypedTerm(const TField &term) {
    if (isTypedIn(*ZDM->KartZasT))
        noteOfEdit<TypedTerms>(*ZDM->KartZasT).values[term.FieldName] = term.Value();
}

void proposeAgain(const std::function<void()> &propose) {
    RADOTable &card = *ZDM->KartZasT;
    auto typed = noteOfEdit<TypedTerms>(card).values;
    std::erase_if(typed, [&card](const auto &term) { // a rule has replaced it since
        return card.FieldByName(term.first).Value() != term.second;
    });
    keepTypedAmounts([&] {
        propose();
        const QScopedValueRollback asBefore(TDataSet::RulesAtWork, 0); // they are typed in again
        for (const auto &[name, value] : typed)
            card.FieldByName(name).SetValue(value);
    });
}

TypedAmounts TypedAmounts::ofCurrentCard() {
    const TDataSet &card = *ZDM->KartZasT;
    TypedAmounts typed = {.own = {.benefit = card[u"RIP_ZASILKU"].AsInteger()}};
    if (const TField &percent = card[u"PROC_ZAS"];
        !percent.IsNull() && percent.AsFloat() != usualPercent(card))
        typed.own.percent = percent.AsFloat();
    if (card[u"X_PODST_WPISANA"].AsBoolean()) {
        const QScopedValueRollback known(ZDM->HideKartZasInfoMsg, true);
        // 0 is what the firm had to pay while the insurer paid all benefits himself.
        if (const Money daily = card[u"ZAS_DZ"].AsCurrency();
            daily != Money() && daily != usualDailyBenefit(card))
            typed.own.daily = daily;
        if (const Money gross = card[u"ZAS_BRUTTO"].AsCurrency(); gross != ZDM->LiczZasilekBrutto())
            typed.own.gross = gross;
    }
    if (const TField &days = card[u"IL_DNI_ZAS"];
        !days.IsNull() && card[u"X_DNI_WPISANE"].AsBoolean() &&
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
    type(card[u"PROC_ZAS"], own.percent);
    type(card[u"ZAS_DZ"], own.daily);
    type(card[u"IL_DNI_ZAS"], days ? Variant(*days) : Variant());
    type(card[u"ZAS_BRUTTO"], own.gross);
}

TypedAmounts TypedAmounts::ofAnyPayer() {
    const TDataSet &card = *ZDM->KartZasT;
    TypedAmounts typed = ofCurrentCard();
    if (const TField &benefit = card[u"X_WPISANE_RIP"];
        !benefit.IsNull() && benefit.AsInteger() != typed.own.benefit)
        typed.waiting = {benefit.AsInteger(), card[u"X_WPISANE_PROC"].Value(),
                         card[u"X_WPISANE_ZAS_DZ"].Value(), card[u"X_WPISANE_BRUTTO"].Value()};
    return typed;
}

void TypedAmounts::typeForPayer() const {
    RADOTable &card = *ZDM->KartZasT;
    const int paid = card[u"RIP_ZASILKU"].AsInteger();
    TypedAmounts now = *this;
    if (stageOf(paid) != stageOf(own.benefit)) {
        now.own = waiting.value_or(ForBenefit());
        now.waiting = own;
        if (isPaidHere(paid) && isPaidHere(own.benefit)) {
            std::swap(now.own.daily, now.waiting->daily);
            std::swap(now.own.gross, now.waiting->gross);
        }
        if (const ForBenefit &left = *now.waiting;
            waiting && left.percent.isNull() && left.daily.isNull() && left.gross.isNull())
            now.waiting.reset();
    }
    if (now.own.benefit != paid)
        now.own.percent = {};
    setWhenOther(card[u"X_WPISANE_RIP"], now.waiting ? Variant(now.waiting->benefit) : Variant());
    const ForBenefit waits = now.waiting.value_or(ForBenefit());
    setWhenOther(card[u"X_WPISANE_PROC"], waits.percent);
    setWhenOther(card[u"X_WPISANE_ZAS_DZ"], waits.daily);
    setWhenOther(card[u"X_WPISANE_BRUTTO"], waits.gross);
    now.typeAgain();
}

TypedAmounts TypedAmounts::takeShare(int ofDays, int left) {
    TypedAmounts share = *this;
    if (days)
        *days -= *(share.days = std::min(*days, ofDays));
    const auto divide = [=](Variant &gross, Variant &part) {
        if (ofDays == 0) {
            part = {};
        } else if (!gross.isNull() && ofDays < left) {
            part = Money::fromDouble(MyRound(gross.toDouble() * ofDays / left, -2));
            gross = gross.toMoney() - part.toMoney();
        }
    };
    divide(own.gross, share.own.gross);
    if (waiting)
        divide(waiting->gross, share.waiting->gross);
    return share;
}

void keepTypedAmounts(const std::function<void()> &change) {
    RADOTable &card = *ZDM->KartZasT;
    const TypedAmounts amounts = TypedAmounts::ofCurrentCard();
    const bool isTyped =
        card[u"X_PODST_WPISANA"].AsBoolean() && amounts.own.daily.isNull() && amounts.own.gross.isNull();
    const Money base = card[u"PODST_WYM_ZAS"].AsCurrency();
    change();
    if (isTyped) {
        const QScopedValueRollback asBefore(TDataSet::RulesAtWork, 0);
        card[u"PODST_WYM_ZAS"].SetAsCurrency(base);
    }
    amounts.typeAgain(); // other days work them out anew afterwards
}
