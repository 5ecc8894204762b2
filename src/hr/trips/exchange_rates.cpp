#include "hr/trips/exchange_rates.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/working_days.h"
#include "hr/tables/hr_codes.h"
#include "platform/system/format_date.h"
#include "tables/rado_statements.h"
#include "worktime/calendars/calendars.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime lastWorkingDay(TDateTime day) {
    for (;; --day)
        if (const DateParts date = decodeDate(day);
            Calendars::GetWolne(date.year, date.month, date.day, false) == workingDay)
            return day;
}

} // namespace

std::optional<double> ExchangeRates::storedRate(int currency, TDateTime day) const {
    const auto rate = rado::firstValue(
        u"SELECT TOP 1 [KURS] FROM WALPOZ WHERE [X_I_WALUTY]=:Currency AND [DATA]=:Day ORDER BY [X_I] DESC"_s,
        {{u"Currency"_s, currency}, {u"Day"_s, Variant::dateTime(day)}}, WalpozT->_Bin);
    return rate ? std::optional(rate->toDouble()) : std::nullopt;
}

QString ExchangeRates::codeOfCurrency(int currency) const {
    const auto place = rado::firstValue(u"SELECT [NAZWA_NUM] FROM WALUTY WHERE [X_I]=:Currency"_s,
                                        {{u"Currency"_s, currency}}, WalutyT->_Bin);
    return place && !place->isNull() ? tables::currencyCode(place->toInt()).toString() : QString();
}

void ExchangeRates::forgetExchangeRates() { *known = {}; }

// What this program has written since shows at once; what others have, when rates are asked anew.
void ExchangeRates::forgetChangedRates() {
    TADOConnection *company = sqlConnection(WalpozT->_Bin);
    if (!company)
        return;
    const ado::WriteLog &log = company->Writes();
    if (const quint64 since = std::exchange(known->logMark, log.mark());
        !log.knowsAllSince(since) || log.tablesSince(since).contains(WalpozT->TableName))
        known->lista_kursow.clear();
}

double ExchangeRates::PobierzKursWaluty(TDateTime dat, bool wczoraj, int x_i_waluty, const QString &info) {
    if (x_i_waluty == 0)
        return 1;
    if (dat == 0)
        return 0;
    const TDateTime day = lastWorkingDay(dateOf(wczoraj ? dat - 1 : dat));
    forgetChangedRates();
    if (const auto found = known->lista_kursow.find({x_i_waluty, day}); found != known->lista_kursow.end())
        return found->second;
    auto rate = storedRate(x_i_waluty, day);
    if (!rate && OdczytArchiwalnyNBP(day, day, true) > 0) {
        forgetChangedRates();
        rate = storedRate(x_i_waluty, day);
    }
    if (!rate)
        ErrorMsg(u"%1zupełnij kurs waluty %2 na dzień %3"_s.arg(info.isEmpty() ? u"U"_s : info + u": U"_s,
                                                                codeOfCurrency(x_i_waluty), dateToStr(day)));
    return known->lista_kursow[{x_i_waluty, day}] = rate.value_or(0);
}

int ExchangeRates::CurrencyId(int curCountry) const {
    return rado::firstValue(u"SELECT TOP 1 [X_I] FROM WALUTY WHERE [NAZWA_NUM]=:Place ORDER BY [X_I]"_s,
                            {{u"Place"_s, curCountry}}, WalutyT->_Bin)
        .value_or(-1)
        .toInt();
}
