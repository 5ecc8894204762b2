#include "payroll/lists/closed_list.h"

#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

bool isListClosed(int list) {
    return list > 0 &&
           rado::firstValue(u"SELECT [Zamknieta] FROM LISTA WHERE [X_I]=:List"_s, {{u"List"_s, list}}, false)
               .value_or(Variant())
               .toBool();
}
