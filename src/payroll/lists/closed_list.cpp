#include "payroll/lists/closed_list.h"

#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

bool isListClosed(int list) {
    return list > 0 &&
           selectValue(u"SELECT [Zamknieta] FROM LISTA WHERE [X_I]=:List"_s, {{u"List"_s, list}}).toBool();
}

QString numberOfList(int list) {
    return selectValue(u"SELECT [Numer] FROM LISTA WHERE [X_I]=:List"_s, {{u"List"_s, list}}).toString();
}
