#include "personnel/civil_contracts/instalments_by_terms.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "platform/system/joined_numbers.h"
#include "tables/rows_by_sql.h"
#include "worktime/calendars/holidays.h"
#include "worktime/cards/contract_days.h"

using namespace Qt::StringLiterals;

namespace {

using Row = DetailRows::Row;

bool isByAmount(const Row &contract) { return contract[u"Wg_kwoty"].toBool(); }
TDateTime startOf(const Row &contract) { return contract[u"Data_rozpoczecia_pracy"].toDateTime(); }
TDateTime endOf(const Row &contract) { return contract[u"Data_zakonczenia_pracy"].toDateTime(); }

// Nobody works under an annex before its first day.
TDateTime firstDayUnder(const Row &mandate) {
    return isByAmount(mandate) ? startOf(mandate)
                               : std::max(startOf(mandate), mandate[u"Data_aneksu"].toDateTime());
}

// Those under the mandate and under the terms before it: a row begins where the one before it has ended.
std::vector<TDateTime> daysOfEntry(const DetailRows &mandates, const Row &mandate) {
    return readAll<TDateTime>(
        selectRows(u"SELECT [X_F7DataCzas] FROM RatyUm WITH (NOLOCK) WHERE [X_IUmowa] IN (%1)"_s.arg(
            joinedNumbers(termsUntil(mandates, mandate)))),
        [](const TDataSet &hours) { return dateOf(hours[u"X_F7DataCzas"].AsDateTime()); });
}

TDateTime firstDayOf(const Row &hours, const std::vector<TDateTime> &entries, const Row &mandate,
                     const WagePeriod &period) {
    TDateTime first = std::max(period.from, firstDayUnder(mandate));
    for (const TDateTime day : entries)
        if (day < dateOf(momentEntered(hours)) && day < period.to)
            first = std::max(first, day + 1);
    while (first < period.to && statutoryKind(first) != workingDay)
        ++first;
    return first;
}

const Row &termsOf(const Row &instalment, const std::vector<TDateTime> &entries, const DetailRows &mandates,
                   const Row &mandate, const WagePeriod &period) {
    if (isByAmount(mandate))
        return laterTerms(mandates, mandate, period.from);
    TDateTime day = firstDayOf(instalment, entries, mandate, period);
    const TDateTime entered = momentEntered(instalment);
    // What was paid was worked in the list's period, whenever it was entered.
    if (instalment[u"X_ILista"].toInt() == 0)
        day = std::min(day, dateOf(entered));
    // Whoever puts hours under terms that have ended with an annex means the days before it.
    if (const TDateTime replaced = replacedSince(mandates, mandate, entered);
        replaced > firstDayUnder(mandate))
        day = std::min(day, replaced - 1);
    return laterTerms(mandates, mandate, day);
}

} // namespace

TermsInForce termsInForce(const RADOTable &contracts, const DetailRows &all, const Row &contract) {
    return &contracts == PDM->UmZlecT ? termsInForce(all, contract)
                                      : TermsInForce{startOf(contract), endOf(contract)};
}

std::vector<InstalmentsByTerms> instalmentsByTerms(const RADOTable &contracts, const DetailRows &all,
                                                   const Row &contract, const WagePeriod &period) {
    const bool isMandate = &contracts == PDM->UmZlecT;
    const Row &latest = isMandate ? laterTerms(all, contract, period.to) : contract;
    const TDateTime first = isMandate ? firstDayUnder(contract) : startOf(contract);
    const auto lastsUntilEndOf = [&](const Row &terms) {
        return CommonPeriods(first, endOf(terms), period.from, period.to);
    };
    if (!lastsUntilEndOf(contract) && !lastsUntilEndOf(latest))
        return {};
    const auto apply = [&](const Row &terms) {
        return termsInForce(contracts, all, terms).applyWithin(period.from, period.to);
    };
    const bool isInForce = apply(contract);
    const auto rows =
        DetailRows::fromServer(PDM->instalmentsOf(contracts), u"X_I"_s, contract[u"X_I"].toInt());
    const bool isAmended = &latest != &contract;
    const std::vector<TDateTime> entries = isAmended ? daysOfEntry(all, contract) : std::vector<TDateTime>();
    std::vector<InstalmentsByTerms> parts;
    const Row *paidTogether = nullptr; // by the position, whatever annex came later
    for (auto row = rows.begin(); Instalment & each : readInstalments(rows)) {
        const Row *terms = isAmended ? &termsOf(*row, entries, all, contract, period) : &contract;
        each.amount += raiseByTerms(*row++, contract, *terms);
        if (each.position != 0 && each.position == period.position)
            terms = paidTogether = paidTogether ? paidTogether : terms;
        else if (!isInForce && (isByAmount(contract) || isByAmount(*terms) || !apply(*terms)))
            continue;
        auto part = std::ranges::find(parts, terms, &InstalmentsByTerms::terms);
        if (part == parts.end())
            part = parts.insert(part, {.terms = terms});
        part->instalments.push_back(each);
    }
    if (parts.empty() && isInForce)
        parts = {{.terms = &contract}};
    return parts;
}

void warnOfHoursOfBothTerms(RADOTable &mandates) {
    const TDateTime first = mandates[u"Data_aneksu"].AsDateTime();
    const int current = mandates[u"X_I"].AsInteger();
    const DetailRows all(mandates, byConclusion);
    for (const Row &mandate : all) {
        const Row &annex = laterTerms(all, mandate, first);
        if (&annex == &mandate || annex[u"X_I"].toInt() != current || isByAmount(mandate))
            continue;
        const bool changesInsurances = insuredSince(all, annex) == first;
        const auto rows = DetailRows::fromServer(*PDM->RatyUmT, u"X_I"_s, mandate[u"X_I"].toInt());
        const std::vector<TDateTime> entries = daysOfEntry(all, mandate);
        if (rows.first([&](const Row &hours) {
                const TDateTime entered = momentEntered(hours);
                return hours[u"X_ILista"].toInt() == 0 && entered >= first + 1 &&
                       replacedSince(all, mandate, entered) > first &&
                       firstDayOf(hours, entries, mandate, {CardMonth::of(first).first(), MAX_DATE}) <
                           first &&
                       (changesInsurances || raiseByTerms(hours, mandate, annex) != Money());
            }))
            return WarningMsg(u"Godziny wpisane przed aneksem zostaną wypłacone według dotychczasowych "
                              u"warunków: te od %1 należy wpisać do aneksu"_s.arg(dateToStr(first)));
    }
}
