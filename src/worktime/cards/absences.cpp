/*
 * Reads an employment's absences and remote work that touch a range of days, each kind from its
 * own table. The readers differ in their SQL and in how a row becomes a structure; readAbsences
 * binds the parameters and collects the rows. Absences come by their beginning, then by key, which
 * matters where they overlap: AbsenceOverlay lets the later one overwrite.
 */
#include "worktime/cards/absences.h"

#include "hr/registers/approval_stamp.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/selected_kinds.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

// The statement begins with the two dates and has the parameters Employment, First and After.
template <typename Absence, typename Read>
std::vector<Absence> readAbsences(const QString &sql, int employment, WholeDays days, Read read) {
    std::vector<Absence> absences;
    // The end is the day after the range, compared with "<": for a range up to 31 January an
    // absence that begins on the 31st at 14:00 is found, one from 1 February is not.
    const auto rows = selectRows(sql, {{u"Employment"_s, employment},
                                       {u"First"_s, Variant::dateTime(days.from)},
                                       {u"After"_s, Variant::dateTime(days.to + 1)}});
    // The dates are taken by position, so each SELECT has to name the beginning and the end first,
    // in that order.
    for (const TDataSet &row : rows)
        absences.push_back(
            read(WholeDays::between(row.Fields()[0]->AsDateTime(), row.Fields()[1]->AsDateTime()), row));
    return absences;
}

} // namespace

// A period without an end counts as still running and is found for any range after its beginning.
std::vector<TGlobalKNBuf> readAbsencePeriods(int employment, WholeDays days) {
    return readAbsences<TGlobalKNBuf>(
        u"SELECT [Od], [Do], [Rodzaj_nieobecnosci], [Status] FROM OkresHis WITH (NOLOCK) "
        u"WHERE [X_IHistoria]=:Employment AND [Od]<:After AND ([Do]>=:First OR [Do] IS NULL) "
        u"AND [Anuluj]=0 AND [Status]<2 ORDER BY [Od], [X_I]"_s,
        employment, days, [](WholeDays own, const TDataSet &row) {
            return TGlobalKNBuf{own, row[u"Rodzaj_nieobecnosci"].AsInteger(),
                                row[u"Status"].AsInteger() == statusPlanned};
        });
}

// Leave paid out in cash takes no days and is left out. ISNULL keeps leave without a kind: NULL
// NOT IN (...) is not true in SQL and would drop the row. Unlike the other absences, leave without
// an end is not found.
std::vector<TGlobalKUBuf> readLeaves(int employment, WholeDays days) {
    return readAbsences<TGlobalKUBuf>(
        u"SELECT [OD], [DO], [R_DNIA], [EKWIWALENT], [IL_GODZ], [STATUS] FROM KART_URL WITH (NOLOCK) "
        u"WHERE [X_I_HISTORII]=:Employment AND [OD]<:After AND [DO]>=:First AND [L]=0 AND [ANULUJ]=0 "
        u"AND [STATUS]<2 AND ISNULL([R_DNIA], 0) NOT IN (%1) ORDER BY [OD], [X_I]"_s.arg(
            leaveKindsThat(isCashEquivalent)),
        employment, days, [](WholeDays own, const TDataSet &row) {
            return TGlobalKUBuf{own, row[u"R_DNIA"].AsInteger(), row[u"EKWIWALENT"].AsBoolean(),
                                row[u"IL_GODZ"].AsInteger(), row[u"STATUS"].AsInteger() == statusPlanned};
        });
}

// There is no planned state here; sickness that was changed into leave is skipped, as
// X_ZAMIEN_NA_URLOP must be 0.
std::vector<TGlobalKZBuf> readSicknesses(int employment, WholeDays days) {
    return readAbsences<TGlobalKZBuf>(
        u"SELECT [OKRES_OD], [OKRES_DO], [R_NIEOB], [RIP_ZASILKU] FROM KART_ZAS WITH (NOLOCK) "
        u"WHERE [X_I_HISTORII]=:Employment AND [OKRES_OD]<:After AND ([OKRES_DO]>=:First OR [OKRES_DO] IS "
        u"NULL) "
        u"AND [X_ZAMIEN_NA_URLOP]=0 ORDER BY [OKRES_OD], [X_I]"_s,
        employment, days, [](WholeDays own, const TDataSet &row) {
            return TGlobalKZBuf{own, row[u"R_NIEOB"].AsInteger(), row[u"RIP_ZASILKU"].AsInteger()};
        });
}

// Only entries with status 0 are read. They come in no fixed order, so a caller must not rely on
// one.
std::vector<RemoteDays> readRemoteWork(int employment, WholeDays days) {
    return readAbsences<RemoteDays>(
        u"SELECT [PracaZdalnaOD], [PracaZdalnaDO], [DoKP] FROM PRACA_ZDALNA WITH (NOLOCK) "
        u"WHERE [X_IZatrudnienie]=:Employment AND [Status]=0 AND [PracaZdalnaOD]<:After "
        u"AND ([PracaZdalnaDO]>=:First OR [PracaZdalnaDO] IS NULL)"_s,
        employment, days, [](WholeDays own, const TDataSet &row) {
            return RemoteDays{own, row[u"DoKP"].AsInteger() > 0};
        });
}

// The initializers follow the order of the members in AllAbsences. Remote work is not among them
// and has to be read separately.
AllAbsences readAllAbsences(int employment, WholeDays days) {
    return {readAbsencePeriods(employment, days), readLeaves(employment, days),
            readSicknesses(employment, days)};
}
