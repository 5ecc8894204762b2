#include "payroll/other_firms.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "tables/rado_table.h"
#include "tables/references.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

void refuseWhenOtherFirmsReferTo(const RADOTable &definitions, TRIDetail lists) {
    if (!definitions._Bin)
        return;
    const auto firms = selectRows(commonDatabase,
                                  u"SELECT [X_I], [Nazwa] FROM FIRM WITH (NOLOCK) "
                                  u"WHERE [X_I]<>:Current AND ISNULL([LocalDef],0)=0 ORDER BY [X_I]"_s,
                                  {{u"Current"_s, MainVar::mainFirmaIde}});
    const QString table = lists.TableName, name = lists.DisplayName;
    for (const TDataSet &row : firms) {
        lists.TableName =
            u"%1.dbo.%2"_s.arg(bracketed(companyDatabaseName(row.FieldByName(u"X_I").AsInteger())), table);
        lists.DisplayName = u"%1 (%2)"_s.arg(name, row.FieldByName(u"Nazwa").AsString());
        if (const int count = countReferences(lists, definitions[u"X_I"].AsInteger()); count > 0)
            Lib::RaiseException(referredRowText(count, referringColumn(lists, count)));
    }
}
