#include "worktime/registrations/registrations.h"

#include "tables/rows_by_sql.h"
#include "worktime/cards/day_plans.h"
#include "worktime/cards/hidden_days.h"
#include "worktime/registrations/day_schedules.h"
#include "worktime/registrations/new_plan.h"
#include "worktime/registrations/registered_card.h"
#include "worktime/tables/registration_codes.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// Where the length of a stay goes. Every kind that is not listed is work.
struct TimeColumn {
    QStringView name;
    const int *row; // of the card; 0 where no row is marked for it
    int kind = -1;
};
constexpr int rowOfWork = workedRow;
constexpr size_t workColumn = 0, nightColumn = 1;
constexpr TimeColumn timeColumns[] = {
    {u"GPFAKT", &rowOfWork},
    {u"GNFAKT", &GNRow},
    {u"GNUP", &GNUPRow, registeredPaidAbsence},
    {u"GNUN", &GNUNRow, registeredUnpaidAbsence},
    {u"GNNN", &GNNNRow, registeredUnexcusedAbsence},
    {u"GODB", &GODBRow, registeredTimeOff},
    {u"GDYZ", &GDYZRow, registeredDuty},
};
using MinutesByColumn = std::array<int, std::size(timeColumns)>;

MinutesByColumn minutesOfStay(Stay stay, int kind, Stay night) {
    MinutesByColumn minutes{};
    for (size_t column = nightColumn + 1; column < minutes.size(); ++column)
        if (timeColumns[column].kind == kind) {
            minutes[column] = stay.length();
            return minutes;
        }
    minutes[workColumn] = stay.length();
    minutes[nightColumn] = nightMinutes(stay, night);
    return minutes;
}

// A schedule is longer than the calendar's time by an unpaid break, or by that between the parts of a shift.
// On a day that was only filled nobody has clocked it, so it lies in the middle. So does leave by the hour,
// in hours that remote work was given. These don't count while a new plan has their day free.
Stay unclockedBreak(Stay filled, const PlannedStay &plan, int day) {
    const auto &[kind, ofCalendar, nominal] = arrDniNominalne[day];
    const int planned = plannedWork(day),
              pause = ofCalendar > 0 ? std::max(plan.length() - ofCalendar, 0) : 0;
    const bool isFreeNow = nominal == 0 && arrPracaZdalna[day];
    const int length =
        isFreeNow ? filled.length() : std::clamp(filled.length() - planned, 0, pause + nominal - planned);
    const int begin = filled.entry + (filled.length() - length) / 2;
    return {begin, begin + length};
}

// Stores what the registration counts for: nothing while it lacks its entry or its exit.
MinutesByColumn countRegistration(const TDataSet &row, int day, const PlannedStay &plan, Stay night) {
    MinutesByColumn minutes{};
    SqlParameters columns = {{u"GZALWE"_s, {}}, {u"GZALWY"_s, {}}};
    if (!row[u"GFWE"].IsNull() && !row[u"GFWY"].IsNull()) {
        const Stay stay =
            countedStay(Stay::between(row[u"GFWE"].AsDateTime(), row[u"GFWY"].AsDateTime()), plan);
        minutes = minutesOfStay(stay, row[u"REJESTR"].AsInteger(), night);
        if (row[u"RODZAJ"].AsInteger() == enteredByFilling) {
            const Stay pause = unclockedBreak(stay, plan, day);
            minutes[workColumn] -= pause.length();
            minutes[nightColumn] -= nightMinutes(pause, night);
        }
        columns[0].second = Variant::dateTime(stay.entryTime());
        columns[1].second = Variant::dateTime(stay.exitTime());
    }
    for (size_t column = 0; column < minutes.size(); ++column)
        columns.emplace_back(timeColumns[column].name.toString(),
                             Variant::dateTime(timeOfLength(minutes[column])));
    if (minutes[workColumn] == 0)
        columns.insert(columns.end(),
                       {{u"G50FAKT"_s, Variant::dateTime(0)}, {u"G100FAKT"_s, Variant::dateTime(0)}});
    updateRow(*dtmTabele->tblECP, row[u"X_I"].AsInteger(), columns);
    return minutes;
}

MinutesByColumn countRegistrations(const RegisteredCard &card, int day) {
    const PlannedStay plan = scheduleOfCardDay(card.month, day).plan;
    const Stay night = nightOfCardMonth();
    MinutesByColumn sums{};
    dtmTabele->changeRegistrations([&] {
        const auto rows =
            selectRows(u"SELECT [X_I], [GFWE], [GFWY], [REJESTR], [RODZAJ] FROM ECP WHERE [X_I_KARTY]=:Card "
                       u"AND [DZIEN]=:Day ORDER BY CASE WHEN [RODZAJ]=:Filled THEN 1 ELSE 0 END, [X_I]"_s,
                       {{u"Card"_s, card.key}, {u"Day"_s, day}, {u"Filled"_s, int(enteredByFilling)}});
        bool hasWork = false;
        for (const TDataSet &row : rows) {
            const bool wasFilled = row[u"RODZAJ"].AsInteger() == enteredByFilling;
            if (wasFilled && hasWork) { // it only stood for the real one
                changeRows(u"DELETE FROM ECP WHERE [X_I]=:Key"_s, {{u"Key"_s, row[u"X_I"].Value()}});
                continue;
            }
            const MinutesByColumn minutes = countRegistration(row, day, plan, night);
            hasWork |= !wasFilled && minutes[workColumn] > 0;
            std::ranges::transform(sums, minutes, sums.begin(), std::plus());
        }
    });
    return sums;
}

void takeSumsOfDay(int day, const MinutesByColumn &sums) {
    DayRecord &record = arrKartaPracy[day];
    for (size_t column = 0; column < sums.size(); ++column)
        if (const int row = *timeColumns[column].row; row > 0)
            record[row] = 0;
    for (size_t column = 0; column < sums.size(); ++column) // one row may be marked for several
        if (const int row = *timeColumns[column].row; row > 0)
            record[row] += sums[column];
    if (worktime::hasOption(u"NadgOdprac")) {
        arrOdprac[day][actualWork] = sums[workColumn];
        arrOdprac[day][actualNightWork] = sums[nightColumn];
        if (worktime::hasOption(u"ECPN")) // typed overtime goes with the hours that held it
            record[overtime50Row] = record[overtime100Row] = 0;
    }
    if (sums[workColumn] > 0 && record.code() < kpDniPracy)
        record.code() = kpDniPracy;
    else if (sums[workColumn] == 0 && record.code() == kpDniPracy)
        record.code() = kpNominalne;
    // The count of overtime passes over a day that has lost its registrations.
    if (sums[workColumn] == 0 && worktime::hasOption(u"ECPN"))
        Overtime::putOvertime(day, 0, {});
}

RegisteredCard cardWithDay(int day) {
    cardMonth().checkDay(day);
    return RegisteredCard::current();
}

// Where a plan has a shift that it didn't have before: a card that was filled as a whole gets that day, too,
// and otherwise remote work does. All other days are the clock's, or nobody came.
quint32 newDaysToWork(const RegisteredCard::RegisteredDays &registered) {
    constexpr quint32 allDays = ~0U;
    if (registered.filled() == 0 || registered.real != 0)
        return 0;
    return wasFilled() ? allDays : remoteDaysOnCard;
}

// Typed hours don't follow a plan, with clocks or without.
quint32 typedDays(const RegisteredCard &card) {
    quint32 days = 0;
    for (const auto &[day, stays] : card.countedWork()) {
        const WithoutAbsence beneath(day);
        const bool followsNewPlan =
            arrKartaPracy[day][workedRow] == plannedWork(day) && !hasTypedOvertime(day);
        days |= quint32(!followsNewPlan && hasTypedHours(day, stays)) << (day - 1);
    }
    return days;
}

// What was typed with overtime before anybody filled the day stays, unless its hours make some.
void typeAgain(const RegisteredCard &card, int day, const DayRecord &typed) {
    {
        const WithoutAbsence beneath(day);
        if (arrOdprac[day][actualOvertime50] + arrOdprac[day][actualOvertime100] != 0)
            return;
        for (int row = workedRow; row <= KartaRows; ++row)
            if (typed[row] != 0)
                arrKartaPracy[day][row] = typed[row];
        card.renewFormulas(day);
    }
    card.renewTotals();
}

SqlParameters newRegistration(int card, int day, TDateTime entry, TDateTime exit, RegistrationOrigin origin) {
    return {{u"X_I_KARTY"_s, card},
            {u"DZIEN"_s, day},
            {u"GFWE"_s, Variant::dateTime(timeOf(entry))},
            {u"GFWY"_s, Variant::dateTime(timeOf(exit))},
            {u"REJESTR"_s, int(registeredWork)},
            {u"RODZAJ"_s, int(origin)}};
}

} // namespace

void Registrations::changeRegistrations(const std::function<void()> &statements) {
    if (tblECP->Active())
        tblECP->CheckBrowseMode();
    inTransaction(companyDatabase, statements);
    showChanges(*tblECP);
}

void Registrations::AnalizujDzien(int Day, bool Rozlicz) {
    const RegisteredCard card = cardWithDay(Day);
    if (const WithoutAbsence beneath(Day); card.followsRegistrations(Day)) {
        takeSumsOfDay(Day, countRegistrations(card, Day));
        card.renewFormulas(Day);
    }
    card.renewTotals();
    if (Rozlicz)
        dtmTabele->LiczFaktyczneNadgodziny();
}

void Registrations::InsertIntoECP(int Day, bool Rozlicz, TDateTime OdGodz, TDateTime DoGodz) {
    const RegisteredCard card = cardWithDay(Day);
    const auto plannedStay = [&] {
        const WithoutAbsence beneath(Day);
        const NominalDay &nominal = arrDniNominalne[Day];
        Stay stay = nominalStay(card.month, scheduleOfCardDay(card.month, Day), nominal.NGP);
        if (nominal.NGP == 0 || nominal.NGP < nominal.NGPK) // the schedule is that of full time
            stay.exit = stay.entry + nominal.NGP;
        stay.exit -= nominal.NGP - plannedWork(Day);
        return stay;
    };
    const bool isGiven = OdGodz != 0 || DoGodz != 0;
    const Stay stay = isGiven ? Stay::between(OdGodz, DoGodz) : plannedStay();
    SqlParameters columns =
        newRegistration(card.key, Day, stay.entryTime(), stay.exitTime(), enteredByFilling);
    columns.emplace_back(u"X_WLASNE"_s, isGiven);
    std::optional<DayRecord> typed;
    if (const WithoutAbsence beneath(Day); hasTypedOvertime(Day) && !card.registeredDays().contain(Day))
        typed = arrKartaPracy[Day];
    changeRegistrations([&] {
        changeRows(u"DELETE FROM ECP WHERE [X_I_KARTY]=:Card AND [DZIEN]=:Day AND [RODZAJ]=:Filled"_s,
                   {{u"Card"_s, card.key}, {u"Day"_s, Day}, {u"Filled"_s, int(enteredByFilling)}});
        if (stay.length() > 0)
            insertRow(*tblECP, columns);
    });
    AnalizujDzien(Day, Rozlicz);
    if (typed)
        typeAgain(card, Day, *typed);
}

void Registrations::InsertIntoECPFromWniosek(int Day, int IDelegacji) {
    const RegisteredCard card = cardWithDay(Day);
    const auto hours = selectRows(
        u"SELECT [CZAS_OD], [CZAS_DO] FROM CZAS_DELEG WITH (NOLOCK) WHERE [X_I_DELEGACJE]=:Trip AND "
        u"[DATA]>=:Day "
        u"AND [DATA]<:NextDay AND [CZAS_OD] IS NOT NULL AND [CZAS_DO] IS NOT NULL ORDER BY [CZAS_OD]"_s,
        {{u"Trip"_s, IDelegacji},
         {u"Day"_s, Variant::dateTime(card.month.day(Day))},
         {u"NextDay"_s, Variant::dateTime(card.month.day(Day) + 1)}});
    changeRegistrations([&] {
        changeRows(u"DELETE FROM ECP WHERE [X_I_KARTY]=:Card AND [DZIEN]=:Day AND [X_IDEL]=:Trip"_s,
                   {{u"Card"_s, card.key}, {u"Day"_s, Day}, {u"Trip"_s, IDelegacji}});
        for (const TDataSet &row : hours) {
            SqlParameters columns = newRegistration(card.key, Day, row[u"CZAS_OD"].AsDateTime(),
                                                    row[u"CZAS_DO"].AsDateTime(), enteredByTrip);
            columns.emplace_back(u"X_IDEL"_s, IDelegacji);
            insertRow(*tblECP, columns);
        }
    });
    AnalizujDzien(Day, false);
}

void Registrations::DeleteFromECP(int Day) {
    const RegisteredCard card = cardWithDay(Day);
    changeRegistrations([&] {
        changeRows(u"DELETE FROM ECP WHERE [X_I_KARTY]=:Card AND [DZIEN]=:Day"_s,
                   {{u"Card"_s, card.key}, {u"Day"_s, Day}});
    });
    AnalizujDzien(Day, false);
}

void registerNewPlan() {
    const RegisteredCard card = RegisteredCard::current();
    const RegisteredCard::RegisteredDays registered = card.registeredDays();
    const quint32 worked = newDaysToWork(registered), typed = typedDays(card);
    for (int day = 1; day <= card.month.days(); ++day) {
        if (isMarked(typed, day))
            continue;
        const bool isPlanned = isMarked(registered.planned, day);
        if (isPlanned)
            dtmTabele->DeleteFromECP(day);
        const int code = codeToStore(day, card.month.year);
        const bool isNew = code == kpDelegacje ? !isMarked(registered.real, day) && tripsFollowPlan()
                                               : isMarked(worked, day) && code == kpNominalne &&
                                                     !isMarked(registered.given, day);
        if (arrDniNominalne[day].NGP > 0 && (isPlanned || isNew))
            dtmTabele->InsertIntoECP(day, false);
        else if (!isPlanned && registered.contain(day))
            dtmTabele->AnalizujDzien(day, false); // against the new schedule
    }
    dtmTabele->LiczFaktyczneNadgodziny();
}

bool Registrations::SprawdzECP(TDateTime DataOd, TDateTime DataDo) {
    const auto digits = [](TDateTime date) {
        const auto [year, month, day] = decodeDate(date);
        return year * 10000 + month * 100 + day;
    };
    const WholeDays days = WholeDays::between(DataOd, DataDo);
    return !selectValue(u"SELECT TOP 1 E.[X_I] FROM NKART_PR K WITH (NOLOCK) JOIN ECP E WITH (NOLOCK) "
                        u"ON E.[X_I_KARTY]=K.[X_I] WHERE K.[X_I_HISTORII]=:Employment "
                        u"AND ISNULL(E.[RODZAJ], 0)<>:Filled "
                        u"AND K.[ROK] BETWEEN :FirstYear AND :LastYear "
                        u"AND K.[ROK]*10000+K.[MIESIAC]*100+E.[DZIEN] BETWEEN :First AND :Last"_s,
                        {{u"Employment"_s, worktime::employment()},
                         {u"Filled"_s, int(enteredByFilling)},
                         {u"FirstYear"_s, decodeDate(days.from).year},
                         {u"LastYear"_s, decodeDate(days.to).year},
                         {u"First"_s, digits(days.from)},
                         {u"Last"_s, digits(days.to)}})
                .isNull();
}

void Registrations::GetOdpracNocne() {
    const RegisteredCard card = RegisteredCard::of(heldMonth.card, heldMonth.month);
    for (const auto &[day, stays] : card.countedWork()) {
        if (card.isCorrected(day))
            continue;
        qint32 &night = arrOdprac[day][actualNightWork] = 0;
        for (const CountedWork &work : stays)
            night += work.night;
    }
    arrOdprac[monthTotals][actualNightWork] = actualTimeOfDays(actualNightWork, card.month);
}
