// The certificate of employment and earnings, about the current employment.

#include "benefits/benefits_module.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/earnings_certificate/certificate_contract.h"
#include "documents/earnings_certificate/certificate_options.h"
#include "documents/earnings_certificate/certified_absences.h"
#include "documents/earnings_certificate/civil_contract_rows.h"
#include "documents/earnings_certificate/earned_positions.h"
#include "documents/earnings_certificate/employment_description.h"
#include "documents/earnings_certificate/garnishments.h"
#include "documents/earnings_certificate/month_tags.h"
#include "documents/earnings_certificate/pay_conditions.h"
#include "documents/earnings_certificate/period_columns.h"
#include "documents/engine/counted_rows.h"
#include "documents/values/position_tags.h"
#include "documents/values/template_use.h"
#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "platform/system/joined_numbers.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int certificate = 24;

// --- Earnings

// The tags of one position's amounts hold those of the whole period.
void setTotals(const BuiltInDocument &document, const std::vector<EarnedPosition> &positions) {
    // Works from the keys of the positions, not from the amounts that earningsOf has added up.
    std::vector<int> ids;
    for (const EarnedPosition &each : positions)
        ids.push_back(each.position);
    // Only tags that occur in the document's lines are asked for.
    const UsedTags tags = GetUsedTags(document.Lines);
    SetSystemFieldSumTags(ctListaSys, ids, tags);
    SetComponentSumTags(ctListaSkl, ids, tags);
}

// The flags and the basis text are set before the early return, so a template can test them even
// when no earnings are printed.
void setEarnings(BuiltInDocument &document, const CertificateOptions &options) {
    const bool byMonth = options.certEarningsTable == CertificateOptions::monthByMonth;
    document.setFlag(u"#DrukujUzyskaneWynagrodzenie#", options.certPrintEarnings);
    document.setFlag(u"#JestTabelka#", byMonth);
    document.set(u"#WgOkresu#", options.lists().basisText());
    // Without printed earnings no positions are read, so neither their visibility check nor the
    // warning about pay from elsewhere can come up.
    if (!options.certPrintEarnings)
        return;
    const std::vector<EarnedPosition> positions =
        earnedPositions(options.lists(), options.certAllEmployments);
    const std::vector<EarningsMonth> months = earningsByMonth(earningsOf(positions));
    // Replaces the calendar length that fillCertificate has set. In a period of 12 months with pay
    // from March to November it becomes 9; when no month was paid, 0 skips this and 12 stays.
    if (const int paid = monthsWithPay(months))
        document.set(u"#LiczbaMiesięcy#", QString::number(paid));
    // The document gets either totals or months, never both. A monthly table is filled only if the
    // document shows months at all.
    if (!byMonth)
        setTotals(document, positions);
    else if (showsMonths(document))
        setMonthTags(months);
}

// --- Absences

struct AbsenceKind {
    // Passed to CertifiedAbsences::periods to find the days. The same code may stand in several
    // tables under different names.
    int code; // of the work card
    QStringView name;
    int benefit = 0; // only with that kind of benefit
};
// The order here is the order of the printed lines: columnsOf goes through the kinds one after
// another and does not sort across them by date.
constexpr AbsenceKind sickness[] = {
    {4, u"chorobowe"},
    {23, u"chorobowe szpitalne"},
    {5, u"chorobowe 100%"},
    {6, u"chorobowe wypadkowe"},
    {7, u"rehabilitacja"},
    {8, u"rehabilitacja wyp."},
    {9, u"opieka nad dzieckiem"},
    {10, u"opieka - inne"},
    {11, u"macierzyński"},
};
constexpr AbsenceKind absences[] = {
    {17, u"urlop wychowawczy"}, {18, u"urlop bezpłatny"},      {21, u"służba wojskowa"},
    {19, u"nieobecność uspr."}, {20, u"nieobecność nieuspr."},
};
// Code 7 comes three times, told apart by the benefit: 13 and 6 print the same name, 14 the one
// with 100%. Code 25 is only in this table, while code 11 is only among the sickness kinds.
constexpr AbsenceKind nonContributory[] = {
    {4, u"chorobowe"},
    {5, u"chorobowe 100%"},
    {6, u"chorobowe wypadkowe"},
    {23, u"chorobowe szpitalne"},
    {25, u"chorobowe niepłatne"},
    {7, u"rehabilitacja", 13},
    {7, u"rehabilitacja", 6},
    {7, u"rehabilitacja 100%", 14},
    {8, u"rehabilitacja wyp."},
    {9, u"opieka n.dzieckiem"},
    {10, u"opieka-inne"},
};

// Gathers all periods of all kinds into a single table row of four cells, the lines of each cell
// growing together. It asks by code alone and ignores the benefit of a kind.
TagText columnsOf(std::span<const AbsenceKind> kinds, const CertifiedAbsences &certified) {
    PeriodColumns columns;
    for (const AbsenceKind &kind : kinds)
        WierszeOkresow(columns, certified.periods(kind.code), kind.name.toString());
    // One cell across all four columns keeps the table's shape when no kind has a period.
    if (columns.kind.isEmpty())
        return TagText::markup(u"<tr><td #_bgBiały# colspan=4>#AON#brak#AOF#</td></tr>"_s);
    return TagText::markup(u"<tr><td width=20% #_bgBiały#>%1</td><td width=20% #_bgBiały#>%2</td>"
                           "<td width=20% #_bgBiały#>%3</td><td #_bgBiały#>%4</td></tr>"_s.arg(
                               columns.start, columns.end, columns.days, columns.kind));
}

// Gives each period a table row of its own, unlike columnsOf, and honours the benefit. A kind
// without periods adds nothing, so the results can simply be joined.
QString PeriodRows(const AbsenceKind &kind, const CertifiedAbsences &certified) {
    QString rows;
    for (const TKpOkresRecord &each : certified.periods(kind.code, kind.benefit))
        rows += u"<tr><td>%1</td><td>%2</td><td>%3</td></tr>"_s.arg(highlighted(kind.name.toString()),
                                                                    highlighted(dateToStr(each.OdDaty)),
                                                                    highlighted(dateToStr(each.DoDaty)));
    return rows;
}

// A part that is printed needs all its rows. One that is left out stays empty for a user who may not see
// them.
bool counts(bool isPrinted, const RADOTable &rows, const QString &condition, const SqlParameters &values) {
    // For a printed part the answer is true once this demand is met. For one left out, isVisible
    // decides, and false makes setAbsences leave its tag unset.
    if (isPrinted)
        requireVisible(rows, condition, values);
    return isPrinted || isVisible(rows, condition, values);
}

// Works in three steps: settle which rows the user may see, read the absences once, then set the
// tags. The tags are filled even for parts that are not printed, as long as their rows are
// visible.
void setAbsences(BuiltInDocument &document, const CertificateOptions &options) {
    const CountedLists months = options.lists();
    const DayRange period = months.period();
    const std::vector<int> employments = certifiedEmployments(options.certAllEmployments);
    // Shared by the conditions below, each of which puts its own employment column in front.
    const QString areCounted = u" IN (%1)"_s.arg(joinedNumbers(employments));
    const SqlParameters values = {{u"From"_s, Variant::dateTime(period.from)},
                                  {u"To"_s, Variant::dateTime(period.to)}};
    const bool printsSickness = options.certPrintSickLeave, printsAbsences = options.certPrintAbsences;
    // Both parts are read from the work cards, so printing either one demands them. Year*12+month
    // makes months comparable across years: December 2023 is 24288 and January 2024 is 24289.
    const bool seesCards =
        counts(printsSickness || printsAbsences, *PDM->ZatrT, u"[X_I]"_s + areCounted, {}) &&
        counts(printsSickness || printsAbsences, *dtmTabele->tblKartaPracy,
               u"[X_I_HISTORII]"_s + areCounted +
                   u" AND [ROK]*12+[MIESIAC] BETWEEN YEAR(:From)*12+MONTH(:From) AND "
                   u"YEAR(:To)*12+MONTH(:To)"_s,
               values);
    // Tests for overlap, not containment: a sick leave from 28 January to 3 February matters to a
    // February certificate too.
    const bool seesSickness =
        seesCards &&
        counts(printsSickness, *ZDM->KartZasT,
               u"[X_I_HISTORII]"_s + areCounted + u" AND [OKRES_OD]<=:To AND [OKRES_DO]>=:From"_s, values);
    // An open absence has no end date. Without the test for NULL the comparison would not hold for
    // it, and the visibility check would miss it.
    const bool seesAbsences = seesCards && counts(printsAbsences, *PDM->OkresZatrT,
                                                  u"[X_IHistoria]"_s + areCounted +
                                                      u" AND [Od]<=:To AND ([Do] IS NULL OR [Do]>=:From)"_s,
                                                  values);

    const CertifiedAbsences certified(months, employments);
    document.setFlag(u"#DrukujOkresyZwolnień#", printsSickness);
    document.setFlag(u"#DrukujOkresyNieobecności#", printsAbsences);
    if (seesSickness)
        document.set(u"#OkresyZwolnień#", columnsOf(sickness, certified));
    if (seesAbsences)
        document.set(u"#OkresyNieobecności#", columnsOf(absences, certified));
    // Grows in two stages: the non-contributory rows are set under their own tag first, then the
    // other absences are appended for the combined tag. Swapping the steps would put absences into
    // the first tag.
    QString rows;
    for (const AbsenceKind &kind : nonContributory)
        rows += PeriodRows(kind, certified);
    if (seesSickness)
        document.set(u"#OkresyNieskładkowe#", TagText::markup(rows));
    for (const AbsenceKind &kind : absences)
        rows += PeriodRows(kind, certified);
    // The combined rows draw on both parts, so one hidden part is enough to leave this tag unset.
    if (seesSickness && seesAbsences)
        document.set(u"#OkresyNieskładkoweINieobecności#", TagText::markup(rows));
}

// --- Garnishments

void setGarnishments(BuiltInDocument &document, const CertificateOptions &options) {
    using enum GarnishmentRegister;
    document.setFlag(u"#DrukujKomornika#", options.certPrintGarnishments);
    // An empty filter on both tables means that the user sees all garnishments. If either is
    // filtered and the part is not printed, the tags stay unset instead of showing only some of
    // them.
    const bool seesAll = ZDM->PotrcnT->RFilter.isEmpty() && ZDM->KomorT->RFilter.isEmpty();
    if (!seesAll && !options.certPrintGarnishments)
        return;
    setGarnishmentTags(document,
                       paidGarnishments({deductions, orders}, options.lists(), options.certAllEmployments),
                       u"<B>brak</B>"_s, !options.certHideGarnishmentAmounts);
}

// --- The employment

void setContract(BuiltInDocument &document, const CertificateOptions &options) {
    // Any of these parts ties the certificate to its period. The sentence then speaks of the
    // period and leaves out civil contracts that begin after its end; otherwise no end date is
    // passed.
    const bool isForPeriod =
        options.certPrintEarnings || options.certPrintCivilContracts || options.certPrintSickLeave;
    const DayRange period = options.lists().period();
    const EmploymentDescription employment =
        GetOpisZatrudnieniaZDzialem(isForPeriod ? std::optional(period.to) : std::nullopt);
    document.set(u"#JestZatrudniony#", employment.sentence);
    document.set(u"#Nazwa_pracodawcy_tymczasowy#", employment.userEmployer);
    // Looks for the word stem in the finished sentence, as every wording in employmentSentence
    // that names civil contracts contains it. Rewording those sentences can switch this part off.
    document.setFlag(u"#DrukujUmowyCywilnoPrawne#",
                     options.certPrintCivilContracts && employment.sentence.contains(u"cywilno"));
    document.set(u"#UmowyCywilnoPrawne#",
                 WierszeUmowCywilnych(period.from, period.to, options.certPrintContractText));

    // The pay terms are those of today's contract, whatever period the earnings cover. Without
    // such a contract their tag is set to an empty text.
    const ContractInForce contract = contractInForce(MainVar::mainCurDate);
    setContractInForce(document, contract);
    document.setFlag(u"#DrukujWarunkiWynagrodzenia#", options.certPrintPayTerms);
    document.set(u"#WarunkiWynagrodzenia#", contract.exists ? TabelaSkladnikowZaswiadczenia() : TagText());
    document.setDate(u"#DataPierwszegoZatrudnieniaWFirmie#", firstEmployment());
}

// The order matters. The calendar number of months goes in before setEarnings, which may replace
// it. setContract comes before the other parts and throws for an employee without contracts, so
// their queries are not run for him.
void fillCertificate(BuiltInDocument &document) {
    const CertificateOptions options = certificateOptions();
    const DayRange period = options.lists().period();
    // Counts calendar months with both ends: November 2023 to February 2024 gives 12 + 2 - 11 + 1
    // = 4.
    document.set(u"#LiczbaMiesięcy#", QString::number(options.lists().months()));
    document.setDate(u"#DataOd#", period.from);
    document.setDate(u"#DataDo#", period.to);
    setContract(document, options);
    setEarnings(document, options);
    setAbsences(document, options);
    setGarnishments(document, options);
    document.set(u"#Uwagi#", options.certRemarks);
    document.setFlag(u"#DrukujCelZaświadczenia#", options.certPrintPurpose);
    document.set(u"#CelZaświadczenia#", options.certPurpose);
    document.setFlag(u"#DrukujPesel#", options.certPrintPesel);
}

// Ties the document's number to fillCertificate. The prepare step goes to the contract in force on
// mainCurDate, the same day for which setContract asks, so both speak of one contract.
const DocumentContent::Registration earningsCertificate{{
    .document = certificate,
    .tags =
        {
            {u"#JestZatrudniony#", u"Zdanie opisujące rodzaj zatrudnienia w zadanym okresie"},
            {u"#DataZawarciaPierwszejUmowyOPracę#"},
            {u"#DataPierwszegoZatrudnieniaWFirmie#"},
            {u"#RodzajIOkresUmowyOPracę#"},
            {u"#WymiarCzasuPracyOstatniejUmowy#"},
            {u"#StanowiskoOstatniejUmowy#"},
            {u"#StanowiskoOstatniejUmowy_2#"},
            {u"#UmowaOPracę#"},
            {u"#DrukujWarunkiWynagrodzenia#"},
            {u"#DrukujUmowyCywilnoPrawne#"},
            {u"#DataOd#", u"Data początkowa okresu, za który wystawiamy zaświadczenie"},
            {u"#DataDo#", u"Data końcowa okresu, za który wystawiamy zaświadczenie"},
            {u"#UmowyCywilnoPrawne#", u"Lista umów cywilno-prawnych zawartych w wybranym okresie"},
            {u"#DrukujUzyskaneWynagrodzenie#"},
            {u"#DrukujOkresyZwolnień#"},
            {u"#OkresyZwolnień#"},
            {u"#DrukujOkresyNieobecności#"},
            {u"#OkresyNieobecności#"},
            {u"#Uwagi#"},
            {u"#DrukujCelZaświadczenia#"},
            {u"#CelZaświadczenia#"},
            {u"#WarunkiWynagrodzenia#"},
            {u"#JestTabelka#"},
            {u"#WgOkresu#"},
            {u"#LiczbaMiesięcy#", u"Ile miesięcy obejmuje wybrany okres zatrudnienia"},
            {u"#DrukujKomornika#"},
            {u"#OznaczenieKomornika#"},
            {u"#OznaczenieKomornikaNazwaiAdres#"},
            {u"#OznaczenieKomornikaSkrotNazwaiAdres#"},
            {u"#WysokośćPotrąconychKwot#"},
            {u"#OkresyNieskładkowe#"},
            {u"#OkresyNieskładkoweINieobecności#"},
            {u"#Nazwa_pracodawcy_tymczasowy#"},
            {u"#DrukujPesel#"},
        },
    .prepare = [](BuiltInDocument &) { goToContractInForce(MainVar::mainCurDate); },
    .fill = fillCertificate,
    .around = withContractsInForce,
}};

} // namespace
