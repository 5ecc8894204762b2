#include "personnel/pay_answers/other_jobs.h"

#include "main/data.h"
#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/contract_snapshot.h"
#include "personnel/pay_answers/contract_value.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

bool isLabourFundForced(const TDataSet &employment, TDateTime day) {
    QString earlier;
    return DM->CommonPeriodsFromHistVal(u"HISTORIA"_s, u"Wymus_FP"_s, employment[u"X_I"].AsInteger(), day,
                                        day, earlier)
               ? earlier.startsWith(u'T')
               : employment[u"Wymus_FP"].AsBoolean();
}

std::vector<OtherJob> readOtherJobs(int employee, int employment, TDateTime from, TDateTime to) {
    std::vector<OtherJob> jobs;
    const auto others =
        selectRows(u"SELECT [X_I],[Wymus_FP] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee "
                   u"AND [X_I]<>:Employment AND [AktZatrudnienie]=1"_s,
                   {{u"Employee"_s, employee}, {u"Employment"_s, employment}});
    for (const TDataSet &other = *others; !other.Eof(); others->Next()) {
        const auto chain =
            snapshotsOf(DetailRows(*LDM->TmpUmPracaT, byConclusion, other[u"X_I"].AsInteger()));
        if (const auto contracts = contractsInForce(chain, from, to); !contracts.empty())
            jobs.push_back({contracts.front().contract->fraction(), isLabourFundForced(other, to)});
    }
    return jobs;
}

} // namespace

std::vector<OtherJob> otherJobs(int employee, int employment, TDateTime from, TDateTime to) {
    static KeptForPosition<int, std::vector<OtherJob>> kept;
    return *kept.get(employment, [&] { return readOtherJobs(employee, employment, from, to); });
}
