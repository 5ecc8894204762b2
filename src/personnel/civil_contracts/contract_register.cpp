#include "personnel/civil_contracts/contract_register.h"

#include "platform/ado/ado_query.h"
#include "tables/rado_statements.h"

using namespace Qt::StringLiterals;

ContractRegister ContractRegister::read(int id) {
    if (id == 0)
        return {};
    const auto query = ParseSQL(u"SELECT * FROM RejestrUZ WHERE [X_I]=:Register"_s, {{u"Register"_s, id}},
                                false, rado::statementTimeout);
    const TDataSet &row = *query;
    return {.layout = row[u"Uklad_numeru"].AsString(),
            .firstNumber = row[u"Pierwszy"].AsInteger(),
            .yearOfFirstNumber = row[u"W_roku"].AsInteger(),
            .monthly = row[u"Mies"].AsBoolean(),
            .costKind = row[u"X_IRodzKoszt"].AsInteger()};
}
