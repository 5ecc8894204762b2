/*
 * Loads the months that payroll looks back to, either straight from the database or from rows read
 * once and kept in memory. Both ways first prepare the newest card if asked, then allocate and
 * mark the months, and then pass cards and absences through a MonthReader. A second employment can
 * be added to months already read. The year buffer is filled separately, by a simpler overlay of
 * its own. The month arrays are shared by the whole program, so one look back replaces another
 * unless it was stored before.
 */
#include "worktime/months/previous_months.h"

#include "foundation/messages.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/row_by_key.h"
#include "tables/table_walk.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/cards/missing_days.h"
#include "worktime/months/month_buffers.h"
#include "worktime/months/month_reader.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Views without ownership: the vectors behind them must live until fillMonths returns.
struct EmploymentRows {
    std::span<const TGlobalKPBuf> cards;
    std::span<const TGlobalKNBuf> periods;
    std::span<const TGlobalKUBuf> leaves;
    std::span<const TGlobalKZBuf> sicknesses;
};

OverlayRules rulesOfPreviousMonths() {
    return {.teacher = dtmTabele->IsTeacher(),
            .additionalLeaveByTheHour = false,
            .plannedLeaveIsBlank = true,
            .plannedUnpaidLeaveIsBlank = true};
}

// Mostly the card lacks nothing. Then the card table stays as it is, which would read those of all months.
std::optional<CardFilling::Outcome> completeCardOf(CardMonth month, const CardFilling::Rules &rules) {
    // An empty answer sends the caller on to fillCard. That is the case when the table is being
    // edited or the month has no card yet.
    if (dtmTabele->tblKartaPracy->Editing() || readCardHeaders(worktime::employment(), month, month).empty())
        return {};
    setCardMonth(month);
    // Runs on each way out, so the partly read month is not mistaken for a held one.
    const Finally readAgain([] { heldMonth = {}; }); // by an edit, which needs the rest
    const bool exists = dtmTabele->CzytajTmpMiesiac(month.year, month.month);
    // An untouched one takes the schedule of its calendar along, through its table.
    const bool takesSchedule = worktime::hasOption(u"ECP") && isUntouched();
    // The costlier search for missing days comes last and is made only for employees with
    // Umowa_o_prace set.
    if (!exists || takesSchedule ||
        (PDM->PracownikT[u"Umowa_o_prace"].AsBoolean() && missingOnCard(month, rules)))
        return {};
    return CardFilling::Outcome{.accepted = dtmTabele->tblTmpKartaPracy[u"DONALICZ"].AsBoolean()};
}

// Comes before the months are allocated: posting a card may count leave, which looks back by itself.
CardFilling::Outcome prepareNewestCard(CardMonth month, const CardFilling::Rules &rules) {
    if (const auto complete = completeCardOf(month, rules))
        return *complete;
    const TableWalk walk(*dtmTabele->tblKartaPracy);
    // The flag returns to its former value on leaving, also when filling the card throws.
    const QScopedValueRollback noReading(dtmTabele->InternalCzytajMiesiac, true);
    return dtmTabele->fillCard(month, rules);
}

void beginMonths(CardMonth newest, int highestIndex, bool everyDayIsEmployed) {
    dtmTabele->openCards();
    // A negative Ile gives the newest month alone. Allocation precedes the marking below, which
    // finds its days through the buffers' range.
    allocateMonthBuffers(newest, std::clamp(highestIndex, 0, 0xFFFF));
    const auto contracts = dtmTabele->contractsOf(worktime::employment());
    MonthReader::markEmployment(contracts,
                                everyDayIsEmployed ? WholeDays() : dtmTabele->employedDays(contracts));
}

WholeDays daysOfEmployment(int employment) {
    const auto row = rowByKey(u"SELECT [Od], [Do] FROM HISTORIA WITH (NOLOCK)"_s, employment);
    return WholeDays::between((*row)[u"Od"].AsDateTime(), (*row)[u"Do"].AsDateTime());
}

void warnOfPlanned(QStringView what) {
    WarningMsg(
        u"Pracownik %1: %2. Proszę je zatwierdzić lub usunąć, w przeciwnym wypadku przeliczenia mogą być "
        u"niewłaściwe."_s.arg(worktime::employeeName(), what));
}

std::vector<CardMonth> monthsPaidByCards(int employment, WholeDays days) {
    std::vector<CardMonth> months;
    const auto lists = selectRows(
        u"SELECT L.[Do], L.[X_IDefList] FROM NPOZLIST P WITH (NOLOCK) JOIN LISTA L ON L.[X_I]=P.[X_ILista] "
        u"WHERE P.[X_IZatrudnienie]=:Employment AND L.[Do] BETWEEN :From AND :To"_s,
        {{u"Employment"_s, employment},
         {u"From"_s, Variant::dateTime(days.from)},
         {u"To"_s, Variant::dateTime(days.to)}});
    // The month of a list is that of its [Do] date. A list counts unless its definition is found
    // and has X_NOKART set. A month may be entered more than once, which does no harm to the
    // search in countPaidDays.
    for (const TDataSet &list : lists)
        if (const auto definition = LDM->definition(list[u"X_IDefList"].AsInteger());
            !definition || !definition->X_NOKART)
            months.push_back(CardMonth::of(list[u"Do"].AsDateTime()));
    return months;
}

// A list completes the card of the month that it pays, but not in a closed register. The employee has worked
// on its blank days all the same, for this list and for whatever looks back to the month.
void countPaidDays(MonthReader &reader, int employment) {
    if (worktime::hasOption(u"ECP") || !PDM->PracownikT[u"Umowa_o_prace"].AsBoolean())
        return;
    // Blank days are looked for first, as without them the query for the lists can be spared.
    const std::vector<int> blank = reader.monthsWithBlankDays();
    if (blank.empty())
        return;
    const std::vector<CardMonth> paid = monthsPaidByCards(employment, MonthReader::bufferedDays());
    for (const int N : blank)
        if (std::ranges::count(paid, bufferedMonth(N)) > 0)
            reader.workAsPlanned(N);
}

void fillMonths(const EmploymentRows &rows, const OverlayRules &rules, bool warns) {
    const auto calendar = Calendars::calendarRules(worktime::employmentCalendar());
    MonthReader reader(worktime::employment(), rules, calendar && calendar->keepsOvertime100);
    // The order matters. Cards bring the codes and the plan, the absences are laid over them,
    // countPaidDays then fills the days that none of them has claimed, and finish clears and
    // computes on the final codes.
    reader.takeCards(rows.cards);
    // The periods are laid in either case; warns decides about the message alone, which is why it
    // stands second. The same holds for the leaves.
    if (reader.layPeriods(rows.periods) && warns)
        warnOfPlanned(u"Nieobecności zawierają planowane urlopy bezpłatne");
    if (reader.layLeaves(rows.leaves) && warns)
        warnOfPlanned(u"Karta urlopowa zawiera planowane urlopy");
    reader.laySicknesses(rows.sicknesses);
    countPaidDays(reader, worktime::employment());
    reader.finish();
}

// Supplies just the day to the overlay. Unlike MonthReader it has no hours to clear and no
// benefits to note.
class YearOverlay final : public AbsenceOverlay {
    using AbsenceOverlay::AbsenceOverlay;

    Day dayAt(const DateParts &date) override {
        return {arrListaObecn[date.day][date.month], arrNomListaObecn[date.day][date.month],
                arrNomGListaObecn[date.day][date.month]};
    }
};

} // namespace

// Empties the shared arrays and the stored copy too, so the results must be used while this object
// lives.
PreviousMonths::~PreviousMonths() { releaseMonthBuffers(); }

// --- From the database

bool PreviousMonths::CzytajLastRok(int Rok, int Miesiac, int Ile, bool Mode, bool Mode2, bool Mode3,
                                   bool Mode4, bool Mode5) {
    const CardMonth newest = CardMonth::checked(Rok, Miesiac);
    // Without Mode the card is not touched and counts as accepted.
    const bool accepted =
        !Mode ||
        prepareNewestCard(newest, {.completes = Mode2, .readsPeriod = Mode5, .appliesRequests = true})
            .accepted;
    beginMonths(newest, Ile, Mode3);
    OverlayRules rules = rulesOfPreviousMonths();
    rules.sicknessOutsideEmployment = Mode4;
    const int employment = worktime::employment();
    const WholeDays days = MonthReader::bufferedDays();
    // The vectors read here are temporaries; they last until the call ends, which is as long as
    // the views need them.
    fillMonths({readCards(employment, MonthReader::oldestMonth(), newest),
                readAbsencePeriods(employment, days), readLeaves(employment, days),
                readSicknesses(employment, days)},
               rules, Mode);
    return accepted;
}

bool PreviousMonths::DoczytajLastRok(int, int, int Ile, int NewZatr) {
    // The unnamed year and month play no part: the months stay numbered from the newest of the
    // first read.
    if (!isBuffered(0))
        return false;
    // The arrays do not grow here. With 13 months allocated, Ile 24 gives 12 as the highest N, and
    // a smaller Ile shortens the look back.
    IlMiesLastLista = std::clamp(Ile, 0, int(arrLastZapl.size()) - 1);
    std::vector<ContractTerms> contracts = dtmTabele->contractsOf(NewZatr);
    WholeDays own = daysOfEmployment(NewZatr);
    if (!contracts.empty())
        own = own.within(employmentSpan(contracts));
    for (ContractTerms &terms : contracts) // the last may have no end, and the days after it are another's
        terms.inForce = terms.inForce.within(own);
    MonthReader::markEmployment(contracts, own);
    OverlayRules rules = rulesOfPreviousMonths();
    // Here, unlike in the first read, a planned unpaid leave is not left blank.
    rules.plannedUnpaidLeaveIsBlank = false;
    // With own the reader leaves alone the absences and hours that the first read recorded on days
    // of the other employment.
    MonthReader reader(NewZatr, rules, false, own);
    reader.takeCards(readCards(NewZatr, MonthReader::oldestMonth(), bufferedMonth(0)));
    reader.layAll(readAllAbsences(NewZatr, MonthReader::bufferedDays()));
    countPaidDays(reader, NewZatr);
    reader.finish();
    return false;
}

// --- From memory

void PreviousMonths::ReadKPToGlobalBuf(bool KPOnly) {
    const int employment = worktime::employment();
    arrGlobalKPBuf = readCards(employment);
    // Drops the half of each position that the rows will not be read from: a correction card
    // supplies its totals S, other cards their daily values G. This keeps the rows in memory
    // small.
    for (TGlobalKPBuf &card : arrGlobalKPBuf)
        for (auto &[number, position] : card.POZ)
            position = card.KOREKTA ? TGlobalPozKPBuf{.S = position.S} : TGlobalPozKPBuf{.G = position.G};
    // After a card was posted the absences in memory are still good, so the cards alone are read
    // anew.
    if (KPOnly)
        return;
    arrGlobalKNBuf = readAbsencePeriods(employment, {});
    arrGlobalKUBuf = readLeaves(employment, {});
    arrGlobalKZBuf = readSicknesses(employment, {});
}

// Needs a full ReadKPToGlobalBuf before it, as the absences come from memory alone. The cards held
// there are of all months; takeCards passes over those outside the look back.
bool PreviousMonths::CzytajLastRokFromBuf(int Rok, int Miesiac, int Ile, bool Mode) {
    const CardMonth newest = CardMonth::checked(Rok, Miesiac);
    CardFilling::Outcome card = {.accepted = true};
    if (Mode)
        card = prepareNewestCard(newest, {.appliesRequests = true});
    // Posting has changed the stored card, and the months must be filled from its new state.
    if (card.posted)
        ReadKPToGlobalBuf(true);
    beginMonths(newest, Ile, false);
    fillMonths({arrGlobalKPBuf, arrGlobalKNBuf, arrGlobalKUBuf, arrGlobalKZBuf}, rulesOfPreviousMonths(),
               Mode);
    return card.accepted;
}

void PreviousMonths::CopyToStored() {
    // The month arrays go to a copy shared by the program, the overtime to this object. Storing
    // and restoring therefore belong on the same object.
    storeMonthBuffers();
    arrStoKPBufor = dtmTabele->arrKPBufor;
}

void PreviousMonths::CopyFromStored() {
    restoreMonthBuffers();
    dtmTabele->arrKPBufor = arrStoKPBufor;
}

// --- The year

void PreviousMonths::ZerujRok() { arrListaObecn = arrNomListaObecn = arrNomGListaObecn = {}; }

void PreviousMonths::CzytajRok(int Rok) {
    const int employment = worktime::employment();
    const CardMonth january = CardMonth::checked(Rok, 1), december = {Rok, 12};
    const WholeDays year = WholeDays::ofMonths(january, december);
    ZerujRok();
    // Fills all twelve months for each day number, so that dates which do not exist, such as 30
    // February, also count as outside the employment.
    for (int day = 1; day <= mostDaysOfMonth; ++day)
        arrListaObecn[day].items.fill(kpDniNieobjUm);
    forEachDay(dtmTabele->employedDays(dtmTabele->contractsOf(employment)).within(year),
               [](const DateParts &date) { arrListaObecn[date.day][date.month] = kpNominalne; });
    for (const TGlobalKPBuf &card : readCardHeaders(employment, january, december))
        for (int day = card.month.days(), month = card.month.month; day >= 1; --day) {
            // The plan is taken for each day of the card, the code below just for days inside the
            // employment.
            arrNomListaObecn[day][month] = card.NDP[day];
            arrNomGListaObecn[day][month] = card.NGP[day];
            if (arrListaObecn[day][month] < kpDniNieobjUm && isTakenFromCard(card.DP[day], Rok))
                arrListaObecn[day][month] = card.DP[day];
        }
    // Comes last, as the absences are laid over the codes and the plan of the cards.
    YearOverlay(year, {.teacher = dtmTabele->IsTeacher()}).layAll(readAllAbsences(employment, year));
}

// --- Numbering

void PreviousMonths::YearAndMonthFromN(int Ile, int &Year, int &Month) {
    // With February 2024 as month 0, Ile 3 gives November 2023.
    Year = bufferedMonth(Ile).year;
    Month = bufferedMonth(Ile).month;
}

int PreviousMonths::NFromYearAndMonth(int Year, int Month, int AktBufferRok, int AktBufferMc) {
    // The parameters hide the buffers' own variables of the same names, so the newest month is the
    // caller's and nothing need have been read.
    return std::max(CardMonth{AktBufferRok, AktBufferMc}.serial() - CardMonth{Year, Month}.serial(), 0);
}
