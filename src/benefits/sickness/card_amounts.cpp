#include "benefits/sickness/card_amounts.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_amounts.h"
#include "benefits/sickness/benefit_codes.h"
#include "benefits/sickness/maternity_month.h"
#include "benefits/sickness/typed_terms.h"
#include "benefits/sickness/usual_amounts.h"
#include "foundation/messages.h"
#include "foundation/rounding.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/tax/youth_relief.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/notes_of_edit.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"
#include "worktime/work_context.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

struct PaidForCorrected {
    std::optional<Money> amount; // when that of the correction was computed
};

// Nobody knows yet what the year brings, so its limit is left to the pay list.
bool isExempt(const TDataSet &card) {
    if (!isMaternityBenefit(card[u"RIP_ZASILKU"].AsInteger()))
        return false;
    TSourceData payment;
    payment.IPracownik = PDM->ZatrT[u"X_IPracownik"].AsInteger();
    payment.DataOd = card[u"OKRES_OD"].AsDateTime();
    payment.DataDo = payment.DataW = card[u"OKRES_DO"].AsDateTime();
    return isMaternityExempt(payment);
}

} // namespace

double usualPercent(const TDataSet &card) {
    return benefitPercent(card[u"RIP_ZASILKU"].AsInteger(), currentFirmValue(u"Proc_chor").toInt());
}

Money usualDailyBenefit(const TDataSet &card) {
    return isPaidHere(card[u"RIP_ZASILKU"].AsInteger())
               ? dailyBenefit(card[u"PODST_WYM_ZAS"].AsCurrency(), card[u"WSP_WALOR"].AsFloat(),
                              card[u"PROC_ZAS"].AsFloat())
               : Money();
}

bool isPaidHere(int benefitKind) {
    return isPaidByEmployer(benefitKind) || currentFirmValue(u"UprWypZas").toBool();
}

double adjustmentIndex(TDateTime day) {
    const CardMonth month = CardMonth::of(day);
    return MmDM->PobierzWartParametruOd(u"Wskaznik_waloryzacji", month.year, month.month, false).toDouble();
}

CardAmounts::CardAmounts() {
    KartZasT[u"RIP_ZASILKU"].OnChange = [this](TField &) { benefitOrBaseChanged(); };
    KartZasT[u"PODST_WYM_ZAS"].OnChange = [this](TField &base) {
        const Money before = std::exchange(ZDM->PODST_WYM_ZAS, base.AsCurrency());
        if (const bool isTyped = isTypedIn(*KartZasT); !isTyped || base.AsCurrency() != before)
            KartZasT[u"X_PODST_WPISANA"].SetAsBoolean(isTyped);
        benefitOrBaseChanged();
    };
    KartZasT[u"PROC_ZAS"].OnChange = KartZasT[u"WSP_WALOR"].OnChange =
        withEventsOn([this](TField &) { percentChanged(); });
    const auto keepWhenTyped = [this](const TField &amount, Money usual) { // another base would replace it
        if (isTypedIn(*KartZasT) && amount.AsCurrency() != usual)
            KartZasT[u"X_PODST_WPISANA"].SetAsBoolean(true);
    };
    KartZasT[u"ZAS_DZ"].OnChange = withEventsOn([this, keepWhenTyped](TField &daily) {
        keepWhenTyped(daily, usualDailyBenefit(*KartZasT));
        updateGross();
    });
    KartZasT[u"DATA_WPLYWU"].OnChange = KartZasT[u"DATA_WYST"].OnChange =
        withEventsOn([this](TField &) { updateGross(); });
    KartZasT[u"IL_DNI_ZAS"].OnChange = withEventsOn([this](TField &) { daysChanged(); });
    KartZasT[u"ZAS_BRUTTO"].OnChange = withEventsOn([this, keepWhenTyped](TField &gross) {
        {
            const QScopedValueRollback known(ZDM->HideKartZasInfoMsg, true);
            keepWhenTyped(gross, LiczZasilekBrutto());
        }
        grossChanged();
    });
    KartZasT[u"MAC_INNE"].OnChange = [this](TField &) { PodwMacierz(); };
    KartZasT[u"WYR_MAC"].OnChange = withEventsOn([](TField &topUp) {
        // Null, as 0 is also on cards that were entered while none were raised (BenefitBuffer).
        if (PDM->ZatrT[u"Podw_macierz"].AsBoolean() && !topUp.IsNull() && topUp.AsCurrency() == Money())
            topUp.Clear();
    });
    KartZasT[u"NAJN_KRAJ"].OnChange = [this](TField &) { leastBaseChanged(); };
    KartZasT->OnCalcFields = [this](TDataSet &) { KartZasTCalcFields(); };
    TmpKartZasT->OnCalcFields = [this](TDataSet &) {
        const TField &from = TmpKartZasT[u"OKRES_OD"], &to = TmpKartZasT[u"OKRES_DO"];
        TmpKartZasT[u"OPIS"].SetAsString(u"%1 %2 od:%3 do:%4"_s.arg(TmpKartZasT[u"SERIA"].AsString(),
                                                                    TmpKartZasT[u"NR"].AsString(),
                                                                    from.DisplayText(), to.DisplayText()));
        TmpKartZasT[u"IL_DNI_ZWOL"].SetAsInteger(int(to.AsDateTime() - from.AsDateTime()) + 1);
    };
}

// --- From the base to the gross amount

// The percentage is written even when it stays, as what follows depends on the kind too.
void CardAmounts::benefitOrBaseChanged() {
    KartZasT[u"PROC_ZAS"].SetAsFloat(usualPercent(*KartZasT));
    KartZasT[u"X_DZIEN_NIEPLATNY"].SetAsBoolean(false);
}

void CardAmounts::percentChanged() {
    setWhenOther(KartZasT[u"ZAS_DZ"], usualDailyBenefit(*KartZasT));
    if (KartZasT[u"X_KORZAS"].AsBoolean())
        updateGross();
}

void CardAmounts::updateGross() {
    Money gross = LiczZasilekBrutto();
    if (KartZasT[u"X_KORZAS"].AsBoolean()) {
        const Money paid = GetKorZasBrutto();
        noteOfEdit<PaidForCorrected>(*KartZasT).amount = paid;
        gross = Money::fromDouble(MyRound((gross - paid).toDouble(), -2));
    }
    setWhenOther(KartZasT[u"ZAS_BRUTTO"], gross);
}

void CardAmounts::followOtherCorrections() {
    std::optional<Money> &paid = noteOfEdit<PaidForCorrected>(*KartZasT).amount;
    if (!paid)
        return;
    const Money before = *std::exchange(paid, GetKorZasBrutto());
    setWhenOther(KartZasT[u"ZAS_BRUTTO"], KartZasT[u"ZAS_BRUTTO"].AsCurrency() - (*paid - before));
}

void CardAmounts::daysChanged() {
    if (KartZasT[u"X_KORZAS"].AsBoolean())
        return updateGross();
    KartZasT[u"X_DNI_WPISANE"].SetAsBoolean(
        KartZasT[u"IL_DNI_ZAS"].AsInteger() !=
        ZDM->paidDays(KartZasT[u"OKRES_OD"].AsDateTime(), KartZasT[u"OKRES_DO"].AsDateTime()));
    KartZasT[u"ZAS_BRUTTO"].SetAsCurrency(LiczZasilekBrutto()); // the top-up depends on the days as well
}

void CardAmounts::leastBaseChanged() {
    const Money base = std::max(KartZasT[u"NAJN_KRAJ"].AsCurrency(), ZDM->PODST_WYM_ZAS);
    setWhenOther(KartZasT[u"PODST_WYM_ZAS"], Money::fromDouble(MyRound(base.toDouble(), -2)));
    ZDM->PODST_WYM_ZAS = KartZasT[u"PODST_WYM_ZAS"].AsCurrency();
}

// A card that was split from another one goes on with the days of grace of that one.
TDateTime CardAmounts::startOfIncapacity() const {
    const TDateTime own = KartZasT[u"OKRES_OD"].AsDateTime();
    const int origin = KartZasT[u"X_IL4"].AsInteger();
    if (origin <= 0 || origin == KartZasT[u"X_I"].AsInteger())
        return own;
    const Variant earlier =
        selectValue(u"SELECT [OKRES_OD] FROM KART_ZAS WITH (NOLOCK) WHERE [X_I]=:Card AND [RIP_ZASILKU]>2"_s,
                    {{u"Card"_s, origin}});
    return earlier.isNull() ? own : std::min(own, earlier.toDateTime());
}

int CardAmounts::countLateDays() const {
    if (KartZasT[u"RIP_ZASILKU"].AsInteger() <= BenefitKind::sickPayForAccident)
        return 0;
    SickNoteWay note{.issued = KartZasT[u"DATA_WYST"].AsDateTime(),
                     .received = KartZasT[u"DATA_WPLYWU"].AsDateTime(),
                     .cardFrom = KartZasT[u"OKRES_OD"].AsDateTime()};
    if (note.issued == 0 || note.received == 0)
        return 0;
    note.incapacityFrom = startOfIncapacity();
    // The employment may end before the card does.
    const int unpaidDays = KartZasT[u"X_DZIEN_NIEPLATNY"].AsBoolean();
    note.lastPaidDay = std::min(KartZasT[u"OKRES_DO"].AsDateTime(),
                                note.cardFrom + KartZasT[u"IL_DNI_ZAS"].AsInteger() + unpaidDays - 1);
    return lateDays(note);
}

Money CardAmounts::LiczZasilekBrutto() {
    const Money daily = KartZasT[u"ZAS_DZ"].AsCurrency();
    const int late = daily > Money() ? countLateDays() : 0;
    if (late > 0 && !ZDM->HideKartZasInfoMsg &&
        (KartZasT->State() == TDataSetState::Edit || ShowObnizenieInfo))
        InfoMsg(
            u"Kwota zasiłku zostanie obniżona o %1 ze względu na za późne wpłynięcie zwolnienia (o %2 %3)"_s
                .arg(MyCurrToStr(lateReduction(daily, late), false), QString::number(late),
                     late == 1 ? u"dzień"_s : u"dni"_s));
    return grossBenefit(daily, KartZasT[u"IL_DNI_ZAS"].AsInteger(), late);
}

// With the corrections that were entered before this one.
Money CardAmounts::GetKorZasBrutto() {
    const bool isStored = KartZasT->State() != TDataSetState::Insert;
    return selectValue(
               u"SELECT SUM([ZAS_BRUTTO]) FROM KART_ZAS WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND "
               u"([X_I]=:Corrected OR ([X_KORZAS]=1 AND [X_I_KOR]=:Corrected AND [X_I]<:Before))"_s,
               {{u"Employment"_s, worktime::employment()},
                {u"Corrected"_s, KartZasT[u"X_I_KOR"].AsInteger()},
                {u"Before"_s, isStored ? KartZasT[u"X_I"].AsInteger() : std::numeric_limits<int>::max()}})
        .toMoney();
}

// --- Tax

double CardAmounts::GetFirstProgPodat() const {
    return firstTaxRateOfEmployment(KartZasT[u"OKRES_OD"].AsDateTime());
}

void CardAmounts::grossChanged() {
    setWhenOther(KartZasT[u"PRZYP_POD"],
                 isExempt(*KartZasT)
                     ? Money()
                     : assessedTax(KartZasT[u"OKRES_OD"].AsDateTime(), KartZasT[u"R_NIEOB"].AsInteger(),
                                   KartZasT[u"ZAS_BRUTTO"].AsCurrency(), GetFirstProgPodat()));
    PodwMacierz();
}

void CardAmounts::KartZasTCalcFields() {
    constexpr int unknownBracket = -1;
    const Money gross = KartZasT[u"ZAS_BRUTTO"].AsCurrency();
    int bracket = 0;
    if (KartZasT[u"X_I_POZ_L_WD"].AsInteger() > 0) {
        bracket = KartZasT[u"LK_PROG_PODAT"].AsInteger();
        if (bracket == 0)
            bracket = unknownBracket;
    }
    const auto advance =
        isExempt(*KartZasT) ? Money()
                            : taxAdvance(KartZasT[u"OKRES_OD"].AsDateTime(), KartZasT[u"R_NIEOB"].AsInteger(),
                                         gross, GetFirstProgPodat(), bracket);
    KartZasT[u"ZAL_NA_POD"].SetValue(advance ? Variant(*advance) : Variant());
    KartZasT[u"ZAS_NETTO"].SetAsCurrency(
        Money::fromDouble(MyRound((gross - advance.value_or(Money())).toDouble(), -2)));
}

Money CardAmounts::GetUlgaPodatkowa(int Rok, int Mc) {
    const CardMonth month{Rok, Mc};
    return reliefOfMonth(month, DM->GetSmallIntValueFromHistDef(taxSettings()[u"Ulga_podatkowa"],
                                                                month.first(), month.last(), 1));
}

// --- Maternity

void CardAmounts::PodwMacierz() {
    TField &topUp = KartZasT[u"WYR_MAC"];
    const QScopedValueRollback<decltype(topUp.OnChange)> reckoned(topUp.OnChange, nullptr);
    if (!PDM->ZatrT[u"Podw_macierz"].AsBoolean())
        return setWhenOther(topUp, Money());
    if (!isMaternityOrParental(KartZasT[u"R_NIEOB"].AsInteger()))
        return;
    const CardMonth month = CardMonth::of(KartZasT[u"OKRES_OD"].AsDateTime());
    MaternityPay pay = MaternityPay::stored(month, KartZasT[u"X_I"].AsInteger());
    pay.add(*KartZasT);
    const auto relief =
        isExempt(*KartZasT) ? std::nullopt : std::optional(GetUlgaPodatkowa(month.year, month.month));
    if (const auto missing = pay.missing(relief))
        setWhenOther(topUp, *missing);
}
