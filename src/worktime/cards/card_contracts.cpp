/*
 * Turns the contracts of an employment into day codes and fractions of full time in the card
 * buffers. contractsOf reads them from tblUmPraca, and markContracts first empties the days and
 * then marks those within the employment. CzytajUmowy wraps that step for callers from outside and
 * takes parental leave into account.
 */
#include "worktime/cards/card_contracts.h"

#include "personnel/contracts/approved_contracts.h"
#include "personnel/personnel_module.h"
#include "worktime/cards/absences.h"
#include "worktime/leave/year_fractions.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

bool cardIsAlwaysOpen() { return PDM->ZatrT[u"EnableKP"].AsBoolean(); }

} // namespace

// Added to the permanent filter of the table, so contractsOf gets approved contracts without
// asking for them. The table exists by now, as a virtual base is constructed first.
CardContracts::CardContracts() { tblUmPraca->PFilter += u" AND "_s.append(approvedContracts); }

std::vector<ContractTerms> CardContracts::contractsOf(int employment) {
    worktime::requeryWith(*tblUmPraca, {{u"IZatr"_s, employment}});
    std::vector<ContractTerms> contracts;
    for (; !tblUmPraca->Eof(); tblUmPraca->Next()) {
        // A denominator of 0 gives the fraction 0 instead of a division by zero; 3 and 4 give
        // 0.75.
        const double denominator = tblUmPraca[u"Etat_mianownik"].AsFloat();
        contracts.push_back(
            {.work = WholeDays::between(tblUmPraca[u"Data_rozpoczecia_pracy"].AsDateTime(),
                                        tblUmPraca[u"Data_zakonczenia_pracy"].AsDateTime()),
             .inForce =
                 WholeDays::between(tblUmPraca[u"OkresOd"].AsDateTime(), tblUmPraca[u"OkresDo"].AsDateTime()),
             .fraction = denominator > 0 ? tblUmPraca[u"Etat_licznik"].AsFloat() / denominator : 0,
             .engagement = tblUmPraca[u"X_IAngaz"].AsInteger()});
    }
    return contracts;
}

WholeDays CardContracts::employedDays(std::span<const ContractTerms> contracts) const {
    return contracts.empty() || cardIsAlwaysOpen() ? WholeDays() : employmentSpan(contracts);
}

void CardContracts::CzytajUmowy(int Rok, int Miesiac, bool Mode, bool Nieob, int _DzienOd, int _DzienDo) {
    const CardMonth month = CardMonth::checked(Rok, Miesiac);
    dtmTabele->replaceWith(month);
    markContracts(month, Mode, _DzienOd, _DzienDo);
    if (!Nieob)
        return;
    const WholeDays days = WholeDays::ofMonths(month, month);
    // Must follow markContracts, which sets the fractions of the same days and would overwrite
    // these zeros.
    for (const TGlobalKNBuf &period : readAbsencePeriods(worktime::employment(), days))
        if (period.R_NIEOB == TGlobalKNBuf::parentalLeave)
            forEachDay(period.days.within(days), [](const DateParts &date) { arrEtat[date.day] = 0; });
}

void CardContracts::markContracts(CardMonth month, bool withCodes, int firstDay, int lastDay) {
    const std::vector<ContractTerms> contracts = contractsOf(worktime::employment());
    firstDay = std::max(firstDay, 1);
    const auto clear = [&](int day) {
        if (withCodes)
            arrKartaPracy[day].reset(kpDniNieobjUm);
        arrEtat[day] = 0;
        arrDniNominalne[day] = {};
    };
    // Clears up to the longest month before lastDay is cut to this one. With the default range in
    // a 30-day month, entry 31 is emptied too and keeps no value of the month before.
    for (int day = firstDay; day <= std::min(lastDay, mostDaysOfMonth); ++day)
        clear(day);
    clear(monthTotals);

    lastDay = std::min(lastDay, month.days());
    // The days just cleared then stay outside the employment. The first test also keeps the length
    // of the span below from falling under 1.
    if (lastDay < firstDay || (contracts.empty() && !cardIsAlwaysOpen()))
        return;
    const WholeDays employed = employedDays(contracts);
    for (int day = firstDay; day <= lastDay; ++day) {
        if (!employed.contains(month.day(day)))
            continue;
        if (withCodes)
            arrKartaPracy[day].code() = kpNominalne;
        arrEtat[day] = fractionOn(contracts, month.day(day));
    }
    extendFractions({&arrEtat[firstDay], size_t(lastDay - firstDay + 1)});
}

double CardContracts::GetAvrEtat(int Rok, double &k20, double &k26, bool Hist) {
    const YearFractions fractions = readYearFractions(Rok, Hist);
    k20 = fractions.roundingGain(20);
    k26 = fractions.roundingGain(26);
    return fractions.average();
}
