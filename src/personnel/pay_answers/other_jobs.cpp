#include "personnel/pay_answers/other_jobs.h"

#include "main/data.h"
#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/contract_snapshot.h"
#include "personnel/pay_answers/contract_value.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool isLabourFundForced(const TDataSet &employment, TDateTime day) {
    QString earlier;
    return DM->CommonPeriodsFromHistVal(u"HISTORIA"_s, u"Wymus_FP"_s, employment[u"X_I"].AsInteger(), day,
                                        day, earlier)
               ? earlier.startsWith(u'T')
               : employment[u"Wymus_FP"].AsBoolean();
}

// With those of today's employments that the condition names.
template <typename Use>
void eachJob(int employee, const QString &condition, TDateTime from, TDateTime to, Use use) {
    const auto jobs =
        selectRows(u"SELECT [X_I],[Wymus_FP] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee "
                   u"AND [AktZatrudnienie]=1"_s +
                       condition,
                   {{u"Employee"_s, employee}});
    for (const TDataSet &job = *jobs; !job.Eof(); jobs->Next()) {
        const auto chain = snapshotsOf(DetailRows(*LDM->TmpUmPracaT, byConclusion, job[u"X_I"].AsInteger()));
        if (const auto contracts = contractsInForce(chain, from, to); !contracts.empty())
            use(job, contracts);
    }
}

std::vector<OtherJob> readOtherJobs(int employee, int employment, TDateTime from, TDateTime to) {
    std::vector<OtherJob> jobs;
    eachJob(employee, u" AND [X_I]<>%1"_s.arg(employment), from, to,
            [&](const TDataSet &job, std::span<const CoveredDays> contracts) {
                jobs.push_back({contracts.front().contract->fraction(), isLabourFundForced(job, to)});
            });
    return jobs;
}

double readPartWithoutJob(int employee, TDateTime from, TDateTime to) {
    std::vector<char> idle(size_t(int(to - from) + 1), true);
    eachJob(employee, {}, from, to, [&](const TDataSet &, std::span<const CoveredDays> contracts) {
        for (const CoveredDays &days : contracts)
            std::fill(idle.begin() + int(days.from - from), idle.begin() + int(days.to - from) + 1, false);
    });
    return double(std::ranges::count(idle, true)) / double(idle.size());
}

} // namespace

std::vector<OtherJob> otherJobs(int employee, int employment, TDateTime from, TDateTime to) {
    static KeptForPosition<int, std::vector<OtherJob>> kept;
    return *kept.get(employment, [&] { return readOtherJobs(employee, employment, from, to); });
}

double partWithoutJob(int employee, TDateTime from, TDateTime to) {
    static KeptForPosition<int, double> kept;
    return *kept.get(employee, [&] { return readPartWithoutJob(employee, from, to); });
}
