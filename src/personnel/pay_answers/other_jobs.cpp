#include "personnel/pay_answers/other_jobs.h"

#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/contract_snapshot.h"
#include "personnel/pay_answers/contract_value.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

double fractionOfOtherJobs(int employee, int employment, TDateTime from, TDateTime to) {
    static KeptForPosition<int, double> kept;
    return *kept.get(employment, [&] {
        double fractions = 0;
        const auto others = worktime::selectRows(
            u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [X_I]<>:Employment "
            u"AND [AktZatrudnienie]=1"_s,
            {{u"Employee"_s, employee}, {u"Employment"_s, employment}});
        for (const TDataSet &other = *others; !other.Eof(); others->Next()) {
            const auto chain =
                snapshotsOf(DetailRows(*LDM->TmpUmPracaT, byConclusion, other[u"X_I"].AsInteger()));
            if (const auto contracts = contractsInForce(chain, from, to); !contracts.empty())
                fractions += contracts.front().contract->fraction();
        }
        return fractions;
    });
}
