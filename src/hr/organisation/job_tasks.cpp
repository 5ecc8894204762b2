#include "hr/organisation/job_tasks.h"

#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

JobTasks::JobTasks() {
    ZadaniaT->BeforePost = [this](TDataSet &) {
        TField &share = ZadaniaT[u"Proc_czasu"]; // of the working time
        if (const int possible = std::clamp(share.AsInteger(), 0, 100); possible != share.AsInteger())
            share.SetAsInteger(possible);
    };
}

bool JobTasks::JestZadanie(int IZadania, int IOpisuStanowiska) {
    return !selectValue(u"SELECT TOP 1 [X_I] FROM OPISST WITH (NOLOCK) WHERE [X_IStanowiska]=:Position AND "
                        u"[X_I]<>:Row AND [X_IZadania]=:Task"_s,
                        {{u"Position"_s, StanowiskaT[u"X_I"].AsInteger()},
                         {u"Row"_s, IOpisuStanowiska},
                         {u"Task"_s, IZadania}})
                .isNull();
}
