#include "worktime/leave/earlier_employments.h"

#include "hr/registers/approval_stamp.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/selected_kinds.h"
#include "worktime/work_context.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

std::pair<QString, Variant> ofEmployee() { return {u"Employee"_s, PDM->ZatrT[u"X_IPracownik"].AsInteger()}; }

// As limits count them: a part-timer's day of leave takes only a part of one.
double fullDays(const TDataSet &row, const TField &minutes, const TField &days) {
    const double minutesOfDay = row[u"MOD"].AsFloat() * 60;
    return minutesOfDay > 0 ? minutes.AsInteger() / minutesOfDay : days.AsInteger();
}

double lessCarriedOver(double taken, double carriedOver) {
    return std::max(taken - std::max(carriedOver, 0.0), 0.0);
}

} // namespace

std::unique_ptr<TADOQuery> selectEarlierEmployments(const QString &columns) {
    return selectRows(u"SELECT %1 FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [Od]<:Start "
                      u"AND [Do]<=:Start AND ((%2) OR ([AktZatrudnienie]=1 AND ISNULL([Tymczasowy],0)=0)) "
                      u"ORDER BY [Od], [X_I]"_s.arg(columns, PDM->HistoriaT->PFilter),
                      {ofEmployee(), {u"Start"_s, PDM->ZatrT[u"Od"].Value()}});
}

bool wasInThisFirm(const TDataSet &employment) {
    return !employment[u"AzNazwa"].AsString().isEmpty() && !employment[u"Tymczasowy"].AsBoolean();
}

std::map<int, LeaveTakenHere> leaveTakenInThisFirm() {
    struct Card {
        LeaveTakenHere taken;
        double annualLeft = 0, additionalLeft = 0; // of the years before
    };
    std::map<int, Card> cards;
    const auto rows = selectRows(
        u"SELECT K.[X_I_HISTORII], K.[R_DNIA], K.[L], K.[EKWIWALENT], K.[IL_DNI], K.[IL_GODZ], K.[MOD], "
        u"K.[POZOSTALO], K.[POZOSTALO_GODZ], "
        u"CASE WHEN YEAR(K.[OD])=YEAR(H.[Do]) THEN 1 ELSE 0 END AS LastYear "
        u"FROM HISTORIA H WITH (NOLOCK) JOIN KART_URL K ON K.[X_I_HISTORII]=H.[X_I] "
        u"WHERE H.[X_IPracownik]=:Employee AND H.[X_I]<>:Own AND K.[ANULUJ]=0 AND K.[STATUS]<>%1 "
        u"AND (K.[OD]<=H.[Do] OR (K.[R_DNIA] IN (%2) AND YEAR(K.[OD])=YEAR(H.[Do]))) "
        u"ORDER BY K.[OD], K.[L] DESC, K.[X_I]"_s.arg(QString::number(statusRejected),
                                                      leaveKindsThat(isCashEquivalent)),
        {ofEmployee(), {u"Own"_s, worktime::employment()}});
    for (const TDataSet &row : rows) {
        Card &card = cards[row[u"X_I_HISTORII"].AsInteger()];
        const int kind = row[u"R_DNIA"].AsInteger(), pool = poolOf(kind);
        if (row.FieldByName(u"LastYear").AsInteger() == 0) {
            if (pool == rdUrlopWypoczynkowy || pool == rdUrlopDodatkowy)
                (pool == rdUrlopDodatkowy ? card.additionalLeft : card.annualLeft) =
                    fullDays(row, row[u"POZOSTALO_GODZ"], row[u"POZOSTALO"]);
            continue;
        }
        if (row[u"L"].AsBoolean())
            continue;
        const double full = fullDays(row, row[u"IL_GODZ"], row[u"IL_DNI"]),
                     days = row[u"EKWIWALENT"].AsBoolean() ? full : row[u"IL_DNI"].AsInteger();
        card.taken.annual += pool == rdUrlopWypoczynkowy ? full : 0;
        card.taken.onDemand += kind == rdUrlopWypChor ? days : 0;
        card.taken.additional += pool == rdUrlopDodatkowy ? full : 0;
        card.taken.childcare += kind == rdUrlopOpNadDzieck ? days : 0;
    }
    std::map<int, LeaveTakenHere> taken;
    for (auto &[employment, card] : cards) {
        card.taken.annual = lessCarriedOver(card.taken.annual, card.annualLeft);
        card.taken.additional = lessCarriedOver(card.taken.additional, card.additionalLeft);
        taken.emplace(employment, card.taken);
    }
    return taken;
}
