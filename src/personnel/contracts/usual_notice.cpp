#include "personnel/contracts/usual_notice.h"

#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/notice_periods.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/seniority_count.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

struct LastTerms {
    bool onTrial = false;
    TDateTime workFrom = 0, workTo = 0;
};

LastTerms lastTerms() {
    const auto rows = selectRows(
        u"SELECT TOP 1 [Rodzaj_umowy], [Data_rozpoczecia_pracy], [Data_zakonczenia_pracy] FROM UMPRACA WITH "
        u"(NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment ORDER BY [OkresOd] DESC, [X_I] DESC"_s,
        {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()}});
    const TDataSet &last = *rows;
    return {!last.IsEmpty() && last[u"Rodzaj_umowy"].AsInteger() == ruOkresProbny,
            last[u"Data_rozpoczecia_pracy"].AsDateTime(), last[u"Data_zakonczenia_pracy"].AsDateTime()};
}

TOkres serviceInThisFirm(TDateTime day) {
    std::vector<ServicePeriod> periods = PDM->servicePeriods();
    for (ServicePeriod &period : periods) {
        if (period.inThisFirm) // also once it has been moved to the history
            period.counts.set(stazWspolneSwiadectwo);
        if (period.ide == PDM->ZatrT[u"X_I"].AsInteger()) // its end may be the one that is being changed
            period.to = 0;
    }
    return PDM->coCountNaDzienOrNaStaz(periods, {.to = day}).lengths.Okres[stazWspolneSwiadectwo];
}

int noticeByService(TDateTime given) {
    const int atLeast = statutoryNotice(serviceInThisFirm(given));
    return statutoryNotice(serviceInThisFirm(endOfNotice(atLeast, given, 0, {}).value()));
}

int noticeOfTemporaryWork(const LastTerms &terms) {
    constexpr int shortContract = 14;
    const bool isShort = terms.workTo != 0 && terms.workTo - terms.workFrom + 1 <= shortContract;
    return isShort ? NoticePeriod::threeDays : NoticePeriod::oneWeek;
}

} // namespace

int usualNotice(TDateTime day) {
    const LastTerms terms = lastTerms();
    return PDM->isAgencyWorker() ? noticeOfTemporaryWork(terms)
           : terms.onTrial       ? noticeOnTrial(terms.workFrom, terms.workTo)
                                 : noticeByService(day);
}
