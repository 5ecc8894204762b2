#include "benefits/benefit_base/benefit_base.h"

#include "benefits/benefit_base/base_average.h"
#include "benefits/benefit_base/base_codes.h"
#include "benefits/benefit_base/counted_employments.h"
#include "benefits/benefit_base/new_base.h"
#include "benefits/benefit_base/pay_before_incapacity.h"
#include "benefits/benefit_base/time_on_cards.h"
#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "benefits/sickness/late_terms.h"
#include "foundation/rounding.h"
#include "payroll/interpreter/compiler.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

// --- Which base

void BenefitBase::CountPodstawa() {
    ZDM->ClearIlMies();
    const bool isCorrection = KartZasT[u"X_KORZAS"].AsBoolean();
    if (!KartZasT[u"KONTYNUACJA"].AsBoolean()) {
        const QScopedValueRollback tells(ZDM->ShowObnizenieInfo, true);
        setWhenOther(KartZasT[u"KONT_OD"], Variant());
        NowaPodstawa();
        if (!isCorrection)
            ZDM->GetActEtat();
        return;
    }
    const TDateTime began = ZDM->LastDateKontOd;
    if (began > 0)
        KartZasT[u"KONT_OD"].SetAsDateTime(began);
    const int kind = KartZasT[u"R_NIEOB"].AsInteger(), lastKind = ZDM->LastR_NIEOB;
    const bool changesToBirth =
        isPublicBody() && kind != lastKind && (isForBirth(kind) || isForBirth(lastKind));
    const BaseMonths &last = ZDM->arrLastPodstawa;
    if (changesToBirth && !last.empty() && last.front().month.exists() && began > 0) {
        NowaPodstawa(began);
        PoprzedniaPodstawaKorekty();
        return;
    }
    BaseMonths months = last;
    const Money ended = takeOffEnded(months);
    PoprzedniaPodstawa(months);
    if (!isCorrection)
        takeLastBase(ended);
}

namespace {

// What the base of the card before has, and this one no more.
PassingPay endedBefore(const DayRange &card, const BaseCodes &codes) {
    PassingPay ended =
        PassingPay::in({ZDM->LastDateOd, ZDM->LastDateDo}, codes).without(PassingPay::in(card, codes));
    if (ended.isNothing())
        return ended;
    // What came back has left the base with the card that lacked it, and doesn't leave it again.
    for (const TDataSet &earlier : selectRows(
             u"SELECT [OKRES_OD],[OKRES_DO] FROM KART_ZAS WITH (NOLOCK) WHERE %1 AND [OKRES_OD]>=:Began AND "
             u"[OKRES_OD]<:Last"_s.arg(countedNotes),
             {{u"Employment"_s, worktime::employment()},
              {u"Began"_s, Variant::dateTime(ZDM->LastDateKontOd)},
              {u"Last"_s, Variant::dateTime(ZDM->LastDateOd)}})) {
        const DayRange days = {earlier[u"OKRES_OD"].AsDateTime(), earlier[u"OKRES_DO"].AsDateTime()};
        ended = ended.without(ended.without(PassingPay::in(days, codes)));
    }
    return ended;
}

} // namespace

// The base goes on as it was, typed or not, but for what has ended since the card before (art. 41 (2) and
// 43).
Money BenefitBase::takeOffEnded(BaseMonths &months) const {
    const DayRange card = {KartZasT[u"OKRES_OD"].AsDateTime(), KartZasT[u"OKRES_DO"].AsDateTime()};
    const TDateTime began = ZDM->LastDateKontOd;
    if (!IsUmPraca(card.from) || began == 0) // the pay of contractors is their mandates
        return {};
    const QScopedValueRollback notOnList(Compiler.CompilingLista, false);
    BaseQuestion question{.employments = continuedEmployments().withCurrent(), .card = {began, began}};
    question.passing = endedBefore(card, question.codes);
    if (question.passing.isNothing())
        return {};
    constexpr int year = 12; // by whose days a month averages several amounts
    dtmTabele->besideCardMonth([began] { readWorkCards(CardMonth::of(began), year); });
    const auto endedIn = [&](CardMonth month) {
        return readPassingPay(question, {.month = month, .ofIncapacity = month == CardMonth::of(began)});
    };
    const MonthlyPay before = monthlyPayOf(months, currentCardOfBase());
    if (before.LM == 0) // another program has paid them
        return endedIn(CardMonth::of(began));
    for (BaseMonth &month : months)
        if (month.month.exists() && month.PODST_CHOR > Money())
            month.PODST_CHOR -= endedIn(month.month);
    const MonthlyPay now = monthlyPayOf(months, currentCardOfBase());
    return Money::fromDouble(MyRound(before.average(), -2) - MyRound(now.average(), -2));
}

void BenefitBase::takeLastBase(Money ended) {
    if (!worksOnMaternityLeave()) {
        const QScopedValueRollback tells(ZDM->ShowObnizenieInfo, true);
        const Money base = std::max(KartZasT[u"NAJN_KRAJ"].AsCurrency(), ZDM->LastPODST_WYM_ZAS - ended);
        KartZasT[u"PODST_WYM_ZAS"].SetAsCurrency(isAbroad(KartZasT[u"R_NIEOB"].AsInteger())
                                                     ? Money()
                                                     : Money::fromDouble(MyRound(base.toDouble(), -2)));
    }
    ZDM->PODST_WYM_ZAS = KartZasT[u"PODST_WYM_ZAS"].AsCurrency();
}

void BenefitBase::CheckLastPodstawa() {
    ZDM->arrLastPodstawa.clear();
    const auto last =
        selectRows(u"SELECT TOP 1 [X_I], [PODST_WYM_ZAS], [ETAT] FROM KART_ZAS WITH (NOLOCK) WHERE %1 AND "
                   u"[OKRES_OD]<:Start ORDER BY [OKRES_OD] DESC, [X_I] DESC"_s.arg(countedNotes),
                   {{u"Employment"_s, worktime::employment()},
                    {u"Start"_s, Variant::dateTime(KartZasT[u"OKRES_OD"].AsDateTime())}});
    if (last->Eof())
        return;
    ZDM->LastPODST_WYM_ZAS = (*last)[u"PODST_WYM_ZAS"].AsCurrency();
    ZDM->LastETAT = (*last)[u"ETAT"].AsFloat();
    ZDM->takeBaseOf((*last)[u"X_I"].AsInteger());
}

// --- The months of the card before

namespace {

void takeOver(const BaseMonth &last, BaseMonth &month) {
    month.NDP = last.NDP;
    month.DPU = last.DPU;
    month.PODST_CHOR = last.PODST_CHOR;
    month.PODST_CHOR3 = last.PODST_CHOR3;
    month.PODST_CHOR6 = last.PODST_CHOR6;
    month.PODST_CHOR12 = last.PODST_CHOR12;
    month.NIEOB = last.NIEOB;
    if (last.ETAT != 0)
        month.ETAT = last.ETAT;
}

} // namespace

void BenefitBase::PoprzedniaPodstawa(const BaseMonths &last) {
    if (ZDM->NewRecordFlag)
        return;
    if (selectValue(u"SELECT TOP 1 [X_I] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment"_s,
                    {{u"Employment"_s, worktime::employment()}})
            .isNull())
        return NowaPodstawa();
    BaseMonths months = currentBaseMonths();
    for (size_t i = 0; i < months.size(); ++i)
        if (!months[i].KOREKTA) {
            const int key = months[i].X_I;
            months[i] = i < last.size() ? last[i] : BaseMonth();
            months[i].X_I = key;
            months[i].KOREKTA = false;
        }
    storeBaseMonths(months);
    LiczPodstawe();
}

void BenefitBase::PoprzedniaPodstawaKorekty() {
    if (ZDM->NewRecordFlag)
        return;
    BaseMonths months = currentBaseMonths();
    const BaseMonths &last = ZDM->arrLastPodstawa;
    for (size_t i = 0; i < std::min(months.size(), last.size()); ++i) {
        if (!last[i].KOREKTA)
            continue;
        // Rows without a month may lie between the others, but are the last ones of the card before.
        const auto same = std::ranges::find_if(
            months, [&](const BaseMonth &each) { return !each.KOREKTA && each.month == last[i].month; });
        BaseMonth &month = same != months.end() ? *same : months[i];
        if (!month.KOREKTA) {
            takeOver(last[i], month);
            month.KOREKTA = true;
        }
    }
    storeBaseMonths(months);
    LiczPodstawe();
}
