/*
 * Turns the absences stored in OkresHis into deductions from seniority, and prepares the tables in
 * which they are edited. Each row carries one reduction flag per kind of seniority: the flags are
 * set when the kind of absence changes, and are read back from the server when the deductions are
 * summed. Unexcused days that no flag accounts for are added to every kind, if the firm chose so.
 * The overlap checks ask the database whether a stored entry shares a day with the given ones.
 */
#include "personnel/seniority/absence_rows.h"

#include "foundation/lib_general.h"
#include "main/firms/current_firm.h"
#include "personnel/employees/yes_no_fields.h"
#include "personnel/seniority/date_pair.h"
#include "personnel/seniority/periods.h"
#include "personnel/seniority/seniority_kinds.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "worktime/tables/card_codes.h"
#include "worktime/worktime_module.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Counts a month as 30 days and a year as 360: 400 days become 1 year, 1 month and 10 days. Up to
// 30 days stay days, so 30 is not turned into a month.
TOkres daysAsPeriod(int days) {
    return days > 30 ? TOkres{quint16(days / 360), quint8(days / 30 % 12), quint8(days % 30)}
                     : TOkres{.Day = quint8(days)};
}

} // namespace

bool unexcusedAbsenceReducesSeniority() { return currentFirmValue(u"NiePomnStazWych").toBool(); }

// An absence whose own flags reduce a length has done so by them.
int unexcusedDaysOf(int employment) {
    if (!unexcusedAbsenceReducesSeniority())
        return 0;
    int days = dtmTabele->GetAllDni(employment, kpNieobNieuspr);
    const auto absences =
        selectRows(u"SELECT * FROM OkresHis WITH (NOLOCK) WHERE [X_IHistoria]=:Employment AND "
                   u"[Rodzaj_nieobecnosci]=:Kind "
                   u"AND %1"_s.arg(absenceInForce),
                   {{u"Employment"_s, employment}, {u"Kind"_s, int(AbsenceKind::unexcused)}});
    // Adds only rows without any reduction flag, as the flagged ones are already summed by
    // reductionsOf. Both ends count, so the 3rd to the 5th is 3 days; a reversed pair of dates
    // adds 0 instead of a negative number.
    for (const TDataSet &row : absences)
        if (std::ranges::none_of(flaggedSeniorities, [&](const FlaggedSeniority &flagged) {
                return row.FieldByName(flagged.reduces).AsBoolean();
            }))
            days += std::max(int(row[u"Do"].AsDateTime() - row[u"Od"].AsDateTime()) + 1, 0);
    return days;
}

// From the server: the table of absences may stand behind a filter, or be in the middle of a post.
TOkresArray reductionsOf(int employment) {
    TOkresArray reductions;
    if (employment == 0) // not stored yet
        return reductions;
    const auto absences = selectRows(
        u"SELECT * FROM OkresHis WITH (NOLOCK) WHERE [X_IHistoria]=:Employment AND %1 ORDER BY [Od]"_s.arg(
            absenceInForce),
        {{u"Employment"_s, employment}});
    // One absence can shorten several kinds of seniority: its stored length goes to each kind
    // whose flag is set.
    for (const TDataSet &row : absences)
        for (const FlaggedSeniority &flagged : flaggedSeniorities)
            if (row.FieldByName(flagged.reduces).AsBoolean())
                IncOkres(reductions.Okres[flagged.kind],
                         TOkres::fromColumn(row.FieldByName(u"Okres").AsInteger()), 1);
    // These days have no flags to choose a kind by, so every kind loses them: 45 days take off 1
    // month and 15 days.
    if (const int unexcused = unexcusedDaysOf(employment); unexcused > 0)
        for (TOkres &reduction : reductions.Okres)
            IncOkres(reduction, daysAsPeriod(unexcused), 1);
    return reductions;
}

// The old common flag is copied just when addColumn reports a new column. Copying at each opening
// would overwrite flags that were since set one by one.
void addReductionFlags(RADOTable &absences) {
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        if (upkeep::addColumn(absences, flagged.reduces))
            changeRows(u"update OKRESHIS set [%1]=[Pomniejsz_okres]"_s.arg(flagged.reduces));
}

void bindAbsenceFields(RADOTable &absences) {
    // Holds the table by reference, so the table must outlive the handlers that get a copy of this
    // lambda.
    const auto recount = [&absences] { Periods::coCountOkresDB(absences, u"Od", u"Do", u"Okres", false); };
    // The other date is brought into order first, so that the length is counted from a valid pair.
    absences[u"Od"].OnChange = [=](TField &start) {
        DataOdChange(start, u"Do");
        recount();
    };
    absences[u"Do"].OnChange = [=](TField &end) {
        DataDoChange(end, u"Od");
        recount();
    };
    showAsPeriod(absences[u"Okres"]);
    showAsYesNo(absences[u"Pomniejsz_okres"]);
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        showAsYesNo(absences.FieldByName(flagged.reduces));
}

// Unpaid leave reduces every kind of seniority, unexcused absence does if the firm chose so, and
// the kinds in between clear the flags. A number outside the enumeration leaves them as they are.
void setReductionFlags(TDataSet &absence, AbsenceKind kind) {
    if (kind < AbsenceKind::unpaidLeave || kind > AbsenceKind::unexcused)
        return;
    const bool reduces = kind == AbsenceKind::unpaidLeave ||
                         (kind == AbsenceKind::unexcused && unexcusedAbsenceReducesSeniority());
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        absence.FieldByName(flagged.reduces).SetAsBoolean(reduces);
}

void requireBothDates(const TDataSet &absence) {
    if (absence[u"Od"].IsNull() || absence[u"Do"].IsNull())
        Lib::RaiseException(u"Nieokreślona data początkowa lub końcowa"_s);
}

// An entry that encloses the days is found by the first condition, one that starts or ends among
// them by the other two. Equal ends are left to BETWEEN, hence the strict comparisons.
bool okreszatrKartZasOverlap(int IHistorii, TDateTime DataOd, TDateTime DataDo) {
    return findValue(u"SELECT TOP 1 [X_I] FROM KART_ZAS WHERE [X_I_HISTORII]=:Employment AND "
                     u"(([OKRES_OD]<:FirstDay AND [OKRES_DO]>:LastDay) OR [OKRES_OD] BETWEEN "
                     u":FirstDay AND :LastDay "
                     u"OR [OKRES_DO] BETWEEN :FirstDay AND :LastDay)"_s,
                     {{u"Employment"_s, IHistorii},
                      {u"FirstDay"_s, Variant::dateTime(DataOd)},
                      {u"LastDay"_s, Variant::dateTime(DataDo)}})
        .has_value();
}

bool okreszatrOkresOverlap(int IOkres, int IHistoria, TDateTime DataOd, TDateTime DataDo) {
    // Two periods share a day when each starts no later than the other ends: 1 to 5 and 5 to 9 do.
    // Leaving out IOkres lets a stored absence be posted again without meeting itself.
    return findValue(u"SELECT TOP 1 [X_I] FROM OkresHis WHERE [X_IHistoria]=:Employment AND [X_I]<>:Own "
                     u"AND [Od]<=:LastDay AND [Do]>=:FirstDay AND %1"_s.arg(absenceInForce),
                     {{u"Employment"_s, IHistoria},
                      {u"Own"_s, IOkres},
                      {u"FirstDay"_s, Variant::dateTime(DataOd)},
                      {u"LastDay"_s, Variant::dateTime(DataDo)}})
        .has_value();
}
