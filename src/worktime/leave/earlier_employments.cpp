#include "worktime/leave/earlier_employments.h"

#include "hr/registers/approval_stamp.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/leave/leave_row.h"
#include "worktime/work_context.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

SqlParameters ofCurrentEmployment() {
    return {{u"Employee"_s, PDM->ZatrT[u"X_IPracownik"].AsInteger()}, {u"Own"_s, worktime::employment()}};
}

double daysTaken(const TDataSet &leave) {
    const double minutesOfDay = leave[u"MOD"].AsFloat() * 60;
    return leave[u"EKWIWALENT"].AsBoolean() && minutesOfDay > 0 ? leave[u"IL_GODZ"].AsInteger() / minutesOfDay
                                                                : leave[u"IL_DNI"].AsInteger();
}

double lessCarriedOver(double taken, double carriedOver) {
    return std::max(taken - std::max(carriedOver, 0.0), 0.0);
}

} // namespace

std::unique_ptr<TADOQuery> selectEarlierEmployments(const QString &columns) {
    SqlParameters parameters = ofCurrentEmployment();
    parameters.emplace_back(u"Start"_s, PDM->ZatrT[u"Od"].Value());
    return selectRows(u"SELECT %1 FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND ((%2) OR "
                      u"([AktZatrudnienie]=1 AND [X_I]<>:Own AND [Do]<:Start AND ISNULL([Tymczasowy],0)=0)) "
                      u"ORDER BY [Od], [X_I]"_s.arg(columns, PDM->HistoriaT->PFilter),
                      parameters);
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
        u"K.[POZOSTALO], CASE WHEN YEAR(K.[OD])=YEAR(H.[Do]) THEN 1 ELSE 0 END AS LastYear "
        u"FROM HISTORIA H WITH (NOLOCK) JOIN KART_URL K ON K.[X_I_HISTORII]=H.[X_I] "
        u"WHERE H.[X_IPracownik]=:Employee AND H.[X_I]<>:Own AND K.[ANULUJ]=0 AND K.[STATUS]<>%1 "
        u"AND YEAR(K.[OD])<=YEAR(H.[Do]) ORDER BY K.[OD], K.[L] DESC, K.[X_I]"_s.arg(int(statusRejected)),
        ofCurrentEmployment());
    for (TDataSet &row = *rows; !row.Eof(); row.Next()) {
        Card &card = cards[row[u"X_I_HISTORII"].AsInteger()];
        const int kind = row[u"R_DNIA"].AsInteger(), pool = poolOf(kind);
        if (row.FieldByName(u"LastYear").AsInteger() == 0) {
            if (pool == rdUrlopWypoczynkowy || pool == rdUrlopDodatkowy)
                (pool == rdUrlopDodatkowy ? card.additionalLeft : card.annualLeft) =
                    row[u"POZOSTALO"].AsInteger();
            continue;
        }
        if (row[u"L"].AsBoolean())
            continue;
        const double days = daysTaken(row);
        card.taken.annual += pool == rdUrlopWypoczynkowy ? days : 0;
        card.taken.onDemand += kind == rdUrlopWypChor ? days : 0;
        card.taken.additional += pool == rdUrlopDodatkowy ? days : 0;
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
