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
    const auto rows = selectRows(u"SELECT [X_I],[Wymus_FP] FROM HISTORIA WITH (NOLOCK) WHERE "
                                 u"[X_IPracownik]=:Employee AND [AktZatrudnienie]=1 AND [X_I]<>:Employment"_s,
                                 {{u"Employee"_s, employee}, {u"Employment"_s, employment}});
    std::vector<OtherJob> jobs;
    for (const TDataSet &job : rows) {
        const auto chain = snapshotsOf(DetailRows(*LDM->TmpUmPracaT, byConclusion, job[u"X_I"].AsInteger()));
        if (const auto contracts = contractsInForce(chain, from, to); !contracts.empty())
            jobs.push_back({contracts.front().contract->fraction(), isLabourFundForced(job, to)});
    }
    return jobs;
}

} // namespace

std::vector<OtherJob> otherJobs(int employee, int employment, TDateTime from, TDateTime to) {
    static KeptForPosition<int, std::vector<OtherJob>> kept;
    return *kept.get(employment, [&] { return readOtherJobs(employee, employment, from, to); });
}
