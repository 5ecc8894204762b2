/*
 * Loads an employee's history from the database into the values on which seniority is counted. One
 * query gives the rows of HISTORIA; each row with a start then gets its contracts, if it belongs
 * to the firm, and its absences, if they are asked for. The flag columns in the queries and the
 * code that reads them both follow flaggedSeniorities, so a kind added there reaches both. A
 * database error in these further reads costs only part of one period, while an error in the first
 * query isn't caught here.
 */
#include "personnel/seniority/service_periods.h"

#include "foundation/messages.h"
#include "foundation/sql_helpers.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/seniority/absence_rows.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// The select has to contain :Key, the one parameter that is bound.
std::unique_ptr<TADOQuery> rowsOf(int key, const QString &select) {
    return selectRows(select, {{u"Key"_s, key}});
}

// The pointer to member chooses which set of names is listed: with reduces the list begins with
// Pomn_staz_staz and Pomn_staz_branz.
QString flagColumns(QStringView FlaggedSeniority::*column) {
    QStringList names;
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        names += bracketed((flagged.*column).toString());
    return names.join(u',');
}

// The row must come from a select built with the same member, or its columns aren't there to be
// found.
SeniorityKinds flagsIn(const TDataSet &row, QStringView FlaggedSeniority::*column) {
    SeniorityKinds kinds;
    for (const FlaggedSeniority &flagged : flaggedSeniorities)
        kinds[flagged.kind] = row.FieldByName(flagged.*column).AsBoolean();
    return kinds;
}

ServicePeriod servicePeriodIn(const TDataSet &row) {
    // A filled AzNazwa is what marks a row as employment in this firm, and so decides whether
    // contracts are read for it.
    ServicePeriod period = {.ide = row[u"X_I"].AsInteger(),
                            .from = row[u"Od"].AsDateTime(),
                            .to = row[u"Do"].AsDateTime(),
                            .counts = flagsIn(row, &FlaggedSeniority::counts),
                            .current = row[u"AktZatrudnienie"].AsBoolean(),
                            .inThisFirm = !row[u"AzNazwa"].AsString().isEmpty(),
                            .temporary = row[u"Tymczasowy"].AsBoolean()};
    period.counts[stazWspolneSwiadectwo] = row[u"Wspolne_swiadectwo_pracy"].AsBoolean();
    // NULL has to stay apart from 0, which is Activity::unemployed. Without this test a row with
    // no activity would count only when rzBezrobotny is asked for.
    if (const TField &activity = row[u"Rodzaj_zatrudnienia"]; !activity.IsNull())
        period.activity = Activity(activity.AsInteger());
    return period;
}

void readContracts(ServicePeriod &period) {
    const auto rows = rowsOf(period.ide, u"SELECT [OkresOd],[OkresDo],[Staz_stan],[Staz_off] FROM UMPRACA "
                                         u"WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Key "
                                         u"AND %1"_s.arg(approvedContracts));
    // The values fill Contract by position. The last two are both flags, so a swap would compile
    // and exchange their meaning.
    for (const TDataSet &row : rows)
        period.contracts.push_back({row[u"OkresOd"].AsDateTime(), row[u"OkresDo"].AsDateTime(),
                                    row[u"Staz_stan"].AsBoolean(), row[u"Staz_off"].AsBoolean()});
}

void readAbsences(ServicePeriod &period) {
    // Built on the first call and then kept, so nothing that differs between employees may go into
    // the text; the key is bound instead.
    static const QString select =
        u"SELECT [Od],[Do],%1 FROM OkresHis WITH (NOLOCK) WHERE [X_IHistoria]=:Key AND %2"_s.arg(
            flagColumns(&FlaggedSeniority::reduces), absenceInForce);
    for (const TDataSet &row : rowsOf(period.ide, select))
        period.absences.push_back(
            {row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), flagsIn(row, &FlaggedSeniority::reduces)});
    // If the query above fails, this line isn't reached and the number stays 0.
    period.unexcusedDays = unexcusedDaysOf(period.ide);
}

} // namespace

std::vector<ServicePeriod> readServicePeriods(int employee, const QString &employeeName, bool withAbsences) {
    static const QString select =
        u"SELECT [X_I],[Od],[Do],[AktZatrudnienie],[AzNazwa],[Tymczasowy],[Rodzaj_zatrudnienia],"
        u"[Wspolne_swiadectwo_pracy],%1 FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Key"_s.arg(
            flagColumns(&FlaggedSeniority::counts));
    const auto complete = [&](ServicePeriod &period, void (*read)(ServicePeriod &), QStringView what) {
        try {
            // The period is filled in place, so rows read before an error stay in it. Errors of
            // other types pass through to the caller.
            read(period);
        } catch (const DatabaseError &) {
            ErrorMsg(u"%1: Okresy %2 są poza okresem zatrudnienia"_s.arg(employeeName, what));
        }
    };
    std::vector<ServicePeriod> periods;
    for (const TDataSet &row : rowsOf(employee, select)) {
        ServicePeriod period = servicePeriodIn(row);
        // Dropping the row here, and not only in the count, lets a history without any start give
        // an empty list, by which Seniority recognises it.
        if (period.from == 0)
            continue;
        if (period.inThisFirm)
            complete(period, readContracts, u"umowy o pracę");
        if (withAbsences)
            complete(period, readAbsences, u"nieobecności");
        periods.push_back(std::move(period));
    }
    return periods;
}
