#include "benefits/benefit_base/benefit_base.h"

#include "benefits/benefit_base/base_average.h"
#include "benefits/benefit_base/counted_months.h"
#include "benefits/benefit_base/new_base.h"
#include "benefits/benefits_module.h"
#include "benefits/person_label.h"
#include "benefits/sickness/benefit_codes.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/rounding.h"
#include "foundation/window_message_numbers.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Pay for longer periods: the card's columns for it, and how the card before counted its months.
struct PeriodColumns {
    PayPeriod period;
    QStringView months, amount, divisor;
    int LastCard::*lastMonths;
};
constexpr PeriodColumns periodColumns[] = {
    {quarter, u"IL_M3", u"P3", u"WSP3", &LastCard::LastIL_M3},
    {halfYear, u"IL_M6", u"P6", u"WSP6", &LastCard::LastIL_M6},
    {wholeYear, u"IL_M12", u"P12", u"WSP12", &LastCard::LastIL_M12},
};

void setQuietly(TField &field, const Variant &value) {
    const QScopedValueRollback<decltype(field.OnChange)> noRule(field.OnChange, nullptr);
    field.SetValue(value);
}

// Users may have these filled in where the periods before had such pay.
void fillMissingPay() {
    if (!currentFirmValue(u"Brak36").toBool())
        return;
    BaseMonths months = currentBaseMonths();
    for (const auto &[period, name] : {std::pair(quarter, u"kwartalnej"), std::pair(halfYear, u"półrocznej")})
        findMissingPay(months, period, [&](const MissingPay &missing) {
            BaseMonth &month = months[missing.row];
            if (Confirm(u"Brak podstawy %1 za %2-%3\r\nUzupełnić ?"_s.arg(QStringView(name))
                            .arg(month.month.month)
                            .arg(month.month.year),
                        buttonsYesNo | defaultNo) != answerYes)
                return false;
            month.*period.pay = missing.amount;
            month.KOREKTA = true;
            storeBaseMonths({month});
            return true;
        });
}

// The last row with yearly pay says which year is meant.
CardMonth monthOfPeriodPay(const BaseMonths &months, PayPeriod period) {
    CardMonth month = months.front().month;
    if (period.months == wholeYear.months)
        for (const BaseMonth &each : months)
            if (each.PODST_CHOR12 > Money())
                month = each.month;
    return month;
}

std::vector<MonthByDays> readMonthsByDays(CardMonth latest) {
    const auto contracts = dtmTabele->contractsOf(worktime::employment());
    std::vector<MonthByDays> months;
    for (size_t back = 0; latest.exists() && back < monthsByDays; ++back) {
        MonthByDays month{.month = latest.plus(-int(back)), .fractions = {}};
        for (int day = 1; day <= month.month.days(); ++day)
            month.fractions.push_back(fractionOn(contracts, month.month.day(day)));
        months.push_back(month);
    }
    return months;
}

} // namespace

CardOfBase currentCardOfBase() {
    const ModuleTable &card = ZDM->KartZasT;
    const auto monthOf = [](const TField &date) {
        return date.IsNull() ? CardMonth() : CardMonth::of(date.AsDateTime());
    };
    return {.ETAT = card[u"ETAT"].AsFloat(),
            .begins = monthOf(card[u"OKRES_OD"]),
            .KONT_OD = monthOf(card[u"KONT_OD"]),
            .hasContracts = !DetailRows(*LDM->TmpUmPracaT, byConclusion).empty()};
}

bool worksOnMaternityLeave() {
    constexpr int workOnMaternityLeave = 1;
    return PDM->ZatrT[u"X_Default"].AsBoolean() && PDM->ZatrT[u"X_IZatrPol"].AsInteger() > 0 &&
           PDM->ZatrT[u"PrzyczynaPol"].AsInteger() == workOnMaternityLeave &&
           isMaternityOrParental(ZDM->KartZasT[u"R_NIEOB"].AsInteger());
}

bool BenefitBase::keepsLastCounts() const {
    return KartZasT[u"KONTYNUACJA"].AsBoolean() && !KartZasT[u"X_KORZAS"].AsBoolean();
}

// What pay for longer periods adds to the base.
double BenefitBase::periodicPay(const BaseMonths &months) {
    const bool byDays = currentFirmValue(u"Etat3612").toBool();
    const auto days = byDays ? readMonthsByDays(months.front().month) : std::vector<MonthByDays>();
    double inBase = 0, all = 0;
    for (const PeriodColumns &columns : periodColumns) {
        TField &counted = KartZasT->FieldByName(columns.months);
        int count = keepsLastCounts() ? (*ZDM).*columns.lastMonths : -1;
        if (count == -1 && !counted.IsNull())
            count = counted.AsInteger();
        else if (count == -1) {
            const CardMonth month = monthOfPeriodPay(months, columns.period);
            count = IlMiesZatr(month.year, month.month, columns.period.months);
        }
        setQuietly(counted, count);

        if (byDays) {
            const SharedPay share = shareByDays(months, days, columns.period, KartZasT[u"ETAT"].AsFloat());
            KartZasT->FieldByName(columns.amount).SetAsCurrency(Money::fromDouble(share.amount));
            KartZasT->FieldByName(columns.divisor).SetAsFloat(share.divisor);
            inBase += share.inBase;
            all += share.inBase;
        } else if (count > 0) {
            const double pay = sumOf(months, columns.period).toDouble() / count;
            all += pay;
            if (columns.period.months != wholeYear.months || KartZasT[u"ZAL_13"].AsBoolean())
                inBase += pay;
        }
    }
    KartZasT[u"JD"].SetAsCurrency(Money::fromDouble(all));
    return inBase;
}

void BenefitBase::LiczPodstawe() {
    if (ZDM->NewRecordFlag)
        return;
    fillMissingPay();
    const BaseMonths months = currentBaseMonths();
    if (months.empty())
        return;
    const MonthlyPay monthly = monthlyPayOf(months, currentCardOfBase());
    double base = monthly.average();
    if (monthly.LM == 0 && !KartZasT[u"KONTYNUACJA"].AsBoolean() && !MainVar::mainDontCountKZ) {
        warnOfCard(u": Podstawa z angażu, ponieważ w żadnym z 12 m-cy nie można ustalić podstawy"_s);
        base = payOfIncapacity().toDouble();
    }
    base = MyRound(std::max(KartZasT[u"NAJN_KRAJ"].AsCurrency().toDouble(), base + periodicPay(months)), -2);

    const int kind = KartZasT[u"R_NIEOB"].AsInteger();
    if (worksOnMaternityLeave()) {
        const TDateTime from = KartZasT[u"OKRES_OD"].AsDateTime(), to = KartZasT[u"OKRES_DO"].AsDateTime();
        const double left = contractTerm(ContractItem::fraction, from, to) -
                            ZDM->GetEtatPol(PDM->ZatrT[u"X_IZatrPol"].AsInteger(), from, to);
        if (left > 0)
            base *= left;
    }
    if (isAbroad(kind))
        base = 0;
    KartZasT[u"LM"].SetAsInteger(monthly.LM);
    KartZasT[u"SP"].SetAsCurrency(monthly.SP);
    KartZasT[u"SSP"].SetAsCurrency(Money::fromDouble(monthly.average()));
    KartZasT[u"PODST_WYM_ZAS"].SetAsCurrency(Money::fromDouble(base));
    ZDM->PODST_WYM_ZAS = KartZasT[u"PODST_WYM_ZAS"].AsCurrency();

    worktime::tellWindow(*KartZasT, benefitBaseMessage);
}
