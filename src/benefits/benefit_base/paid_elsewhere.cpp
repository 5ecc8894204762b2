#include "benefits/benefit_base/paid_elsewhere.h"

#include "benefits/benefit_base/base_codes.h"
#include "benefits/person_label.h"
#include "foundation/messages.h"
#include "payroll/lists/wage_month.h"
#include "payroll/pay_component_module.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Where all pay goes on during leave, a list pays nothing for it.
bool isLeavePaidApart() {
    return std::ranges::any_of(MmDM->components(),
                               [](const ComponentDefinition &component) { return component.Kod_WPU > 0; });
}

// The contract tells the rest.
bool isBaseOfVaryingPay() {
    const BaseCodes codes = GetWPC();
    return std::ranges::any_of(std::initializer_list<int>{BaseShare::asPaid, BaseShare::perDayWorked,
                                                          BaseShare::perDayWorkedOrOnLeave,
                                                          BaseShare::nominal, BaseShare::nominalLessLeave},
                               [&](int code) { return codes.has(code); });
}

TDateTime firstPaidTwice(const QString &firstDay, const QString &absences, TDateTime until) {
    return selectValue(u"SELECT MIN([%1]) FROM %2 AND [X_I_HISTORII]=:Employment AND [WYPL_NA_KOL_L]=1 AND "
                       u"[%1]<=:Until"_s.arg(firstDay, absences),
                       {{u"Employment"_s, worktime::employment()}, {u"Until"_s, Variant::dateTime(until)}})
        .toDateTime();
}

} // namespace

TDateTime paidElsewhereUntil(int employment) {
    return selectValue(u"SELECT MAX([DOCHODY_DO]) FROM Bo WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND "
                       u"[BZ]=0"_s,
                       {{u"Employment"_s, employment}})
        .toDateTime();
}

void warnOfAbsencesPaidTwice(TDateTime since) {
    const TDateTime lastPayment = paidElsewhereUntil(worktime::employment());
    if (lastPayment == 0 || since > lastPayment)
        return;
    const TDateTime until = wageMonth(lastPayment).last();
    const auto warn = [since](TDateTime first, const QString &text) {
        if (first != 0 && first >= since)
            WarningMsg(GetName() + text.arg(formatDateTime(u"dd-mm-yyyy", first)));
    };
    if (isLeavePaidApart())
        warn(firstPaidTwice(u"OD"_s,
                            u"KART_URL WITH (NOLOCK) WHERE [L]=0 AND [ANULUJ]=0 AND [STATUS]=0 AND "
                            u"ISNULL([X_I_POZ_LISTY],0)=0"_s,
                            until),
             u": Urlop od %1 jest sprzed końca bilansu otwarcia, a kolejna lista wypłaci go ponownie"_s);
    warn(firstPaidTwice(u"OKRES_OD"_s,
                        u"KART_ZAS WITH (NOLOCK) WHERE [X_KORZAS]=0 AND [X_ZAMIEN_NA_URLOP]=0 AND "
                        u"ISNULL([X_I_POZ_L_WD],0)=0"_s,
                        until),
         u": Zwolnienie od %1 jest sprzed końca bilansu otwarcia, a kolejna lista wypłaci je ponownie"_s);
}

void warnOfUnknownBaseMonths(TDateTime since) {
    const TDateTime first =
        selectValue(u"SELECT MIN(N.[OKRES_OD]) FROM Bo B WITH (NOLOCK) JOIN KART_ZAS N WITH (NOLOCK) ON "
                    u"N.[X_I_HISTORII]=B.[X_I_HISTORII] AND N.[OKRES_OD]>B.[DOCHODY_DO] WHERE "
                    u"B.[X_I_HISTORII]=:Employment AND B.[BZ]=0 AND B.[KARTA_ZAS_DO] IS NULL AND "
                    u"N.[OKRES_OD]<=DATEADD(year, 1, B.[DOCHODY_DO])"_s,
                    {{u"Employment"_s, worktime::employment()}})
            .toDateTime();
    if (first != 0 && first >= since && isBaseOfVaryingPay())
        WarningMsg(GetName() + u": Bilans otwarcia nie ma miesięcy do podstawy zasiłku, więc zna ona tylko "
                               u"płacę z umowy"_s);
}
