/*
 * Turns the current employment's seniority into a percentage by the definitions in Staze. GetStaz
 * picks a definition by its place among the kept rows. rateInPeriod counts the seniority through
 * SeniorityOfRate, looks the years up in the bands and, for some definitions, prorates between the
 * rates before and after an anniversary. seniorityRatedBy decides which length is counted and what
 * is taken off it. Opening the table sets _Bin, which also tells the reader of the rates which
 * database to use.
 */
#include "worktime/costs/seniority_rates.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/components/named_by_place.h"
#include "personnel/personnel_module.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"
#include "tables/silent_refusal.h"
#include "worktime/cards/card_month.h"
#include "worktime/costs/seniority_bands.h"
#include "worktime/work_context.h"

#include <climits>
#include <cmath>

using namespace Qt::StringLiterals;

// A row of Staze.
struct SeniorityRate {
    enum Employments { currentOnly, allButCurrent, all };
    enum Counted { general, inTrade, forLeave, forJubilee, outsideTrade, inPosition };
    enum Dating { onLastDay, onFirstDay, proratedByMonth, proratedByThirty };

    int RODZAJ = currentOnly;
    std::optional<int> CO; // none in definitions of the older form
    int JAK = onLastDay;
    TDateTime OD_DATY = 0, DO_DATY = 0;
    bool SHARP = false, CIAGLY = false;
    SeniorityBands bands;
};

namespace {

std::vector<SeniorityRate> readSeniorityRates(bool common) {
    std::vector<SeniorityRate> rates;
    for (const TDataSet &row :
         selectRows(WhichDatabase(common), u"SELECT * FROM Staze WITH (NOLOCK) ORDER BY [X_I]"_s)) {
        SeniorityRate rate = {.RODZAJ = row[u"RODZAJ"].AsInteger(),
                              .CO =
                                  row[u"CO"].IsNull() ? std::nullopt : std::optional(row[u"CO"].AsInteger()),
                              .JAK = row[u"JAK"].AsInteger(),
                              .OD_DATY = row[u"OD_DATY"].AsDateTime(),
                              .DO_DATY = row[u"DO_DATY"].AsDateTime(),
                              .SHARP = row[u"SHARP"].AsBoolean(),
                              .CIAGLY = row[u"CIAGLY"].AsBoolean(),
                              .bands = {}};
        // The columns are numbered from 1: OD1, DO1, PROCENT1 and CO_ILE1 make the first band.
        int number = 0;
        for (SeniorityBand &band : rate.bands) {
            const auto value = [&, n = QString::number(++number)](const QString &column) {
                return row.FieldByName(column + n).Value();
            };
            band = {value(u"OD"_s).toInt(), value(u"DO"_s).toInt(), value(u"PROCENT"_s).toDouble(),
                    value(u"CO_ILE"_s).toInt()};
        }
        rates.push_back(rate);
    }
    return rates;
}

// The seniority that a definition goes by: one of the personnel module's, perhaps less another.
struct RatedSeniority {
    struct Term {
        int employment;
        stazOps kind;
    };
    Term counted;
    std::optional<Term> less = {};
};

std::optional<RatedSeniority> seniorityRatedBy(const SeniorityRate &rate) {
    using enum SeniorityRate::Employments;
    using enum SeniorityRate::Counted;
    constexpr RatedSeniority outsideTheTrade = {{allEmployments, stazStaz}, {{allEmployments, stazBranzowy}}};
    // Without a result here, on() returns a length of 0 years. That is still looked up, so a band
    // starting at 0 can give a rate.
    if (rate.RODZAJ < currentOnly || rate.RODZAJ > all)
        return {};
    // In the older form RODZAJ alone decides, and always over all employments: currentOnly gives
    // stazBranzowy, all gives stazStaz, and allButCurrent the difference of the two.
    if (!rate.CO) {
        if (rate.RODZAJ == allButCurrent)
            return outsideTheTrade;
        return RatedSeniority{{allEmployments, rate.RODZAJ == all ? stazStaz : stazBranzowy}};
    }
    // This difference is formed over all employments only; asked for the current one alone, the
    // code falls to the next test and gives none.
    if (*rate.CO == outsideTrade && rate.RODZAJ != currentOnly)
        return outsideTheTrade;
    if (*rate.CO < general || *rate.CO > inPosition || *rate.CO == outsideTrade)
        return {};
    // The codes from general to forJubilee are used directly as stazOps, so the two numberings
    // must agree; inPosition has a mapping of its own.
    const stazOps kind = *rate.CO == inPosition ? stazStanowiskowy : stazOps(*rate.CO);
    if (rate.RODZAJ == currentOnly)
        return RatedSeniority{{worktime::employment(), kind}};
    if (rate.RODZAJ == allButCurrent)
        return RatedSeniority{{allEmployments, kind}, {{worktime::employment(), kind}}};
    // Over all employments, only stazStaz is reduced by stazWylaczony.
    if (kind == stazStaz)
        return RatedSeniority{{allEmployments, kind}, {{allEmployments, stazWylaczony}}};
    return RatedSeniority{{allEmployments, kind}};
}

// Counts the seniority of one definition for the current employment.
class SeniorityOfRate {
public:
    explicit SeniorityOfRate(const SeniorityRate &rate) : rate(rate), rated(seniorityRatedBy(rate)) {}

    TOkres on(TDateTime day) const {
        if (!rated)
            return {};
        TOkresArray lengths = lengthsOn(rated->counted.employment, day);
        TOkres length = lengths.Okres[rated->counted.kind];
        if (rated->less) {
            // One call fills the lengths of all kinds, so a second is needed only for another
            // employment.
            if (rated->less->employment != rated->counted.employment)
                lengths = lengthsOn(rated->less->employment, day);
            IncOkres(length, lengths.Okres[rated->less->kind], -1);
        }
        return length;
    }

    // The day of the period on which it reaches so many years; none when that can't be told.
    std::optional<TDateTime> anniversary(quint16 years, TDateTime firstDay, TDateTime lastDay) const {
        if (!rated || (rated->less && rated->less->kind != rated->counted.kind &&
                       rated->less->kind != stazWylaczony)) // the difference of two kinds has none
            return {};
        // With 3 months excluded by lastDay, 10 years are sought as 10 years and 3 months.
        TOkres sought = {.Year = years};
        if (rated->less && rated->less->kind == stazWylaczony) // those days put it off
            IncOkres(sought, lengthsOn(allEmployments, lastDay).Okres[stazWylaczony], 1);
        const TDateTime day = PDM->DzienNaStaz(rated->counted.employment, rated->counted.kind, rate.OD_DATY,
                                               sought, true, true);
        // A day outside the period counts as unknown, and rateInPeriod then applies the later rate
        // to the whole period.
        return day >= dateOf(firstDay) && day <= lastDay ? std::optional(day) : std::nullopt;
    }

private:
    TOkresArray lengthsOn(int employment, TDateTime day) const {
        TOkresArray lengths;
        // Counting ends at DO_DATY when that comes before the day; a DO_DATY of 0 sets no end.
        PDM->StazNaDzien(employment, stazStaz, rate.OD_DATY,
                         rate.DO_DATY != 0 ? std::min(rate.DO_DATY, day) : day, lengths, usualActivities,
                         false);
        return lengths;
    }

    const SeniorityRate &rate;
    const std::optional<RatedSeniority> rated;
};

double rateInPeriod(const SeniorityRate &rate, TDateTime firstDay, TDateTime lastDay) {
    const SeniorityOfRate seniority(rate);
    const TOkres reached = seniority.on(rate.JAK == SeniorityRate::onFirstDay ? firstDay : lastDay);
    // SHARP wants full years: 10 years and 1 month give 0, while odd days within the first month
    // are not looked at.
    if (rate.SHARP && reached.Month != 0)
        return 0;
    const double latest = rateOfSeniority(rate.bands, reached.Year, rate.CIAGLY);
    if (rate.JAK != SeniorityRate::proratedByMonth && rate.JAK != SeniorityRate::proratedByThirty)
        return latest;

    const double former = rateOfSeniority(rate.bands, seniority.on(firstDay).Year, rate.CIAGLY);
    // Only a rate that rose within the period is prorated; after a fall the latest rate holds for
    // all of it.
    const auto anniversary =
        latest > former ? seniority.anniversary(reached.Year, firstDay, lastDay) : std::nullopt;
    if (!anniversary)
        return latest;
    if (rate.JAK == SeniorityRate::proratedByMonth)
        return former +
               (latest - former) * std::nearbyint(lastDay - *anniversary) / CardMonth::of(firstDay).days();
    // Any month counts as 30 days here. With the anniversary 10 days after firstDay and rates of 5
    // and 8, the result is 10 * 5 / 30 + 20 * 8 / 30 = 7.
    constexpr int month = 30;
    const double daysBefore = std::nearbyint(*anniversary - firstDay);
    return daysBefore * former / month + (month - daysBefore) * latest / month;
}

} // namespace

SeniorityRates::SeniorityRates()
    : keptRates(*tblStaze, [this] { return readSeniorityRates(tblStaze->_Bin); }) {
    tblStaze->BeforeOpen = handler(this, &SeniorityRates::tblStazeBeforeOpen);
    tblStaze->OnNewRecord = newRow({.usually = handler(this, &SeniorityRates::tblStazeNewRecord)});
    tblStaze->BeforeDelete = handler(this, &SeniorityRates::refuseWhenFormulasNameIt);
    TField &employments = tblStaze[u"RODZAJ"];
    // The former handler is copied before it is replaced and still does the wording. A code out of
    // range shows as empty text and never reaches it.
    employments.OnGetText = [asWord = employments.OnGetText](TField &code, QString &text, bool display) {
        text.clear();
        if (code.AsInteger() >= SeniorityRate::currentOnly && code.AsInteger() <= SeniorityRate::all)
            asWord(code, text, display);
    };
}

void SeniorityRates::tblStazeBeforeOpen() {
    tblStaze->_Bin = !MainVar::mainStLocal;
    tblStaze->takeConnection();
    if (MainVar::mainStLocal) // the setting may be switched on at any time, not only when upkeep is due
        tblStaze->CreateTable(!MainVar::NoCreate);
    upkeep::addColumns(*tblStaze);
}

// Definitions are numbered by their place, so deleting the second would turn the third into number
// 2.
void SeniorityRates::refuseWhenFormulasNameIt() {
    if (const References found = formulasNaming(&FormulaReads::seniorityRates, placeOf(*tblStaze), INT_MAX);
        found.count > 0)
        abortSilently(referredRowText(found));
}

void SeniorityRates::followStLocal() {
    // Opening sets _Bin to the opposite of mainStLocal, so equal values mean that the table still
    // follows the former setting.
    if (tblStaze->_Bin == MainVar::mainStLocal)
        tblStaze->Close();
}

void SeniorityRates::tblStazeNewRecord() {
    tblStaze[u"RODZAJ"].SetAsInteger(SeniorityRate::all);
    tblStaze[u"CO"].SetAsInteger(SeniorityRate::general);
    tblStaze[u"JAK"].SetAsInteger(SeniorityRate::onLastDay);
    tblStaze[u"SHARP"].SetAsBoolean(false);
    tblStaze[u"CIAGLY"].SetAsBoolean(false);
}

double SeniorityRates::GetStaz(int Ide, TDateTime Date1, TDateTime Date2) {
    const auto rates = keptRates.get();
    // An empty table gives 0 for any number. Once there are definitions, a wrong number throws
    // outside the try below and reaches the caller.
    if (rates->empty())
        return 0;
    if (Ide < 1 || size_t(Ide) > rates->size())
        throw Exception(u"Nie znaleziono definicji stażu nr %1"_s.arg(Ide));
    try {
        // Date2 is the first day and Date1 the last, so they change places here.
        return rateInPeriod((*rates)[size_t(Ide - 1)], Date2, Date1);
    } catch (const Exception &error) {
        ErrorMsg(error.message());
        return 0;
    }
}
