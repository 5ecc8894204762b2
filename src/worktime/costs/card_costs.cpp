#include "worktime/costs/card_costs.h"

#include "tables/rado_statements.h"

using namespace Qt::StringLiterals;

int CardCosts::GetKosztKPNum() {
    const auto kind =
        ParseSQL(u"SELECT TOP 1 [NR], [NAZWA] FROM RODZ_KO WITH (NOLOCK) WHERE [X_KP]=1 ORDER BY [X_I]"_s,
                 tblRodzKoszt->_Bin, rado::statementTimeout);
    cardCostName = (*kind)[u"NAZWA"].AsString();
    return (*kind)[u"NR"].AsInteger();
}
