#include "hr/trips/exchange_rates.h"

#include "foundation/messages.h"
#include "platform/system/format_date.h"
#include "tables/rado_statements.h"
#include "worktime/calendars/calendars.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime lastWorkingDay(TDateTime day) {
    constexpr int working = 1;
    for (;; --day)
        if (const DateParts date = decodeDate(day);
            Calendars::GetWolne(date.year, date.month, date.day, false) == working)
            return day;
}

} // namespace

double ExchangeRates::PobierzKursWaluty(TDateTime Dat, bool wczoraj, int X_I_Waluty, const QString &info) {
    if (X_I_Waluty == 0)
        return 1;
    if (Dat == 0)
        return 0;
    const TDateTime day = lastWorkingDay(dateOf(wczoraj ? Dat - 1 : Dat));
    const auto [known, isNew] = lista_kursow.try_emplace({X_I_Waluty, day}, 0);
    if (!isNew)
        return known->second;
    const auto rate = rado::firstValue(
        u"SELECT TOP 1 [KURS] FROM WALPOZ WHERE [X_I_WALUTY]=:Currency AND [DATA]=:Day ORDER BY [X_I] DESC"_s,
        {{u"Currency"_s, X_I_Waluty}, {u"Day"_s, Variant::dateTime(day)}}, WalpozT->_Bin);
    if (rate)
        return known->second = rate->toDouble();
    const Variant name = rado::firstValue(u"SELECT [NAZWA] FROM WALUTY WHERE [X_I]=:Currency"_s,
                                          {{u"Currency"_s, X_I_Waluty}}, WalutyT->_Bin)
                             .value_or(Variant());
    ErrorMsg(u"%1zupełnij kurs waluty %2 na dzień %3"_s.arg(info.isEmpty() ? u"U"_s : info + u": U"_s,
                                                            name.toString(), dateToStr(day)),
             u"Błąd"_s);
    return 0;
}
