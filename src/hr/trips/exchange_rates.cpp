/*
 * Finds average exchange rates in WALPOZ, keeps them in memory and lists those that a trip uses.
 * PobierzKursWaluty settles the working day first, then tries the rates it knows, the table and at
 * last the bank. The known rates are dropped when the company's write log shows a change to
 * WALPOZ, so forgetChangedRates has to run before each look at them. ListaWalut goes to the table
 * directly: it neither asks the bank nor reports what is missing.
 */
#include "hr/trips/exchange_rates.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/tables/hr_codes.h"
#include "hr/trips/rate_list.h"
#include "hr/trips/trip_prices.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/holidays.h"

using namespace Qt::StringLiterals;

namespace {

// The day before is taken first and the working day looked for from there. A Monday with wczoraj
// becomes Sunday, and so gives Friday if that is a working day.
TDateTime dayOfRate(TDateTime day, bool wczoraj) { return workingDayUpTo(dateOf(wczoraj ? day - 1 : day)); }

} // namespace

std::optional<ExchangeRates::StoredRate> ExchangeRates::storedRate(int currency, TDateTime day) const {
    // A day may have several rows for a currency, and the one with the highest X_I counts.
    const auto row = selectRows(u"SELECT TOP 1 [KURS], [TABELA] FROM WALPOZ "
                                u"WHERE [X_I_WALUTY]=:Currency AND [DATA]=:Day ORDER BY [X_I] DESC"_s,
                                {{u"Currency"_s, currency}, {u"Day"_s, Variant::dateTime(day)}});
    if (row->IsEmpty())
        return std::nullopt;
    return StoredRate{.KURS = (*row)[u"KURS"].AsFloat(), .TABELA = (*row)[u"TABELA"].AsString()};
}

QString ExchangeRates::codeOfCurrency(int currency) const {
    // NAZWA_NUM holds a place in the list of codes, not the code itself. An unknown currency or an
    // empty column gives an empty text.
    const auto place =
        findValue(databaseOf(*WalutyT), u"SELECT [NAZWA_NUM] FROM WALUTY WHERE [X_I]=:Currency"_s,
                  {{u"Currency"_s, currency}});
    return place && !place->isNull() ? tables::currencyCode(place->toInt()).toString() : QString();
}

void ExchangeRates::forgetExchangeRates() {
    *known = {};
    if (!bankHasToWait) // else the transaction would be repeated for ever
        askedOutside.clear();
}

// What this program has written since shows at once; what others have, when rates are asked anew.
void ExchangeRates::forgetChangedRates() {
    TADOConnection *company = sqlConnection(WalpozT->_Bin);
    if (!company)
        return;
    const ado::WriteLog &log = company->Writes();
    // The mark moves on even when nothing changed, so the next call looks only at later writes. A
    // log that no longer reaches back to the old mark counts as a change.
    if (const quint64 since = std::exchange(known->logMark, log.mark());
        !log.knowsAllSince(since) || log.tablesSince(since).contains(WalpozT->TableName))
        known->lista_kursow.clear();
}

double ExchangeRates::PobierzKursWaluty(TDateTime dat, bool wczoraj, int x_i_waluty, const QString &info) {
    if (x_i_waluty == 0)
        return 1;
    if (dat == 0)
        return 0;
    const TDateTime day = dayOfRate(dat, wczoraj);
    forgetChangedRates();
    if (const auto found = known->lista_kursow.find({x_i_waluty, day}); found != known->lista_kursow.end())
        return found->second;
    auto rate = storedRate(x_i_waluty, day);
    // Without a newly stored table a second look could find nothing more.
    if (!rate && OdczytArchiwalnyNBP(day, day, true) > 0) {
        // The fetch may have written rates of other currencies that are known as 0 here. This also
        // moves the mark past those writes, so that they don't drop the entry made below.
        forgetChangedRates();
        rate = storedRate(x_i_waluty, day);
    }
    // The capital letter depends on info: without it the text starts with "Uzupełnij", with it
    // "info: Uzupełnij".
    if (!rate)
        ErrorMsg(u"%1zupełnij kurs waluty %2 na dzień %3"_s.arg(info.isEmpty() ? u"U"_s : info + u": U"_s,
                                                                codeOfCurrency(x_i_waluty), dateToStr(day)));
    // A missing rate is kept as 0 too, which spares later calls the bank and the message.
    return known->lista_kursow[{x_i_waluty, day}] = rate ? rate->KURS : 0;
}

int ExchangeRates::CurrencyId(int curCountry) const {
    // Of several rows with the same code the one with the lowest X_I counts.
    return findValue(databaseOf(*WalutyT),
                     u"SELECT TOP 1 [X_I] FROM WALUTY WHERE [NAZWA_NUM]=:Place ORDER BY [X_I]"_s,
                     {{u"Place"_s, curCountry}})
        .value_or(-1)
        .toInt();
}

// --- The list of a trip

namespace {

// Where a rate is used, and on which day.
struct UsedRate {
    int currency;
    TDateTime day;
    bool ofAdvance = false;
};

std::vector<UsedRate> ratesUsedBy(const TDataSet &trip) {
    std::vector<UsedRate> used;
    // Columns are read by their position, so each select has to name the currency first and the
    // day second.
    const auto addRows = [&](const QString &select) {
        for (const TDataSet &row : selectRows(select, {{u"Trip"_s, trip[u"X_I"].AsInteger()}}))
            used.push_back({row.Fields()[0]->AsInteger(), row.Fields()[1]->AsDateTime()});
    };
    if (!trip[u"ZALACZNIK"].AsBoolean())
        addRows(u"SELECT [X_I_WALUTY], [DATA_WYJAZDU] FROM POZ_DELEG "
                u"WHERE [X_I_DELEGACJE]=:Trip AND [ZAGRANICA]=1"_s);
    const TDateTime ordered = trip[u"DATA_ZLECENIA"].AsDateTime(), bill = trip[u"DATA_RACH"].AsDateTime();
    // Without a bill yet, the day of the order stands in for its day.
    used.push_back({trip[u"X_I_WALUTY"].AsInteger(), bill != 0 ? bill : ordered});
    used.push_back({trip[u"X_I_WALUTY_ZAL"].AsInteger(), ordered, true});
    addRows(u"SELECT [X_I_WALUTY], [DATA] FROM WYD_DELEG "
            u"WHERE [X_I_DELEGACJE]=:Trip AND [RODZAJ]=%1 AND [KWOTA_WYDATKU]>0"_s.arg(otherForeignExpense));
    // Currency 0 means that none was chosen, and there is no rate to list.
    std::erase_if(used, [](const UsedRate &rate) { return rate.currency == 0; });
    return used;
}

// One day can hold for all rates of a trip. With byDayOfBillExceptAdvance a leg takes the day of
// the bill, while the advance keeps the day of the order. The result is 0 when the chosen column
// is empty.
TDateTime commonDay(const TDataSet &trip, const UsedRate &rate) {
    const int mode = trip[u"KURSY_WG"].AsInteger();
    if (mode == byAdvance)
        return trip[u"DATA_ZALICZKI"].AsDateTime();
    return mode == byDayOfBill || (mode == byDayOfBillExceptAdvance && !rate.ofAdvance)
               ? trip[u"DATA_RACH"].AsDateTime()
               : rate.day;
}

} // namespace

QString ExchangeRates::ListaWalut() const {
    std::vector<ListedRate> list;
    for (const UsedRate &used : ratesUsedBy(*DelegacjeT)) {
        ListedRate &row = list.emplace_back(ListedRate{.code = codeOfCurrency(used.currency)});
        const TDateTime wanted = commonDay(*DelegacjeT, used);
        // The currency stays in the list with its other cells empty, so the document still shows
        // that it was used.
        if (wanted == 0)
            continue;
        const TDateTime day = dayOfRate(wanted, DelegacjeT[u"KURSY_WCZORAJ"].AsBoolean());
        row.day = dateToStr(day);
        if (const auto rate = storedRate(used.currency, day)) {
            row.rate = floatToStr(rate->KURS);
            row.table = rate->TABELA;
        }
    }
    return rateListAsHtml(std::move(list));
}
