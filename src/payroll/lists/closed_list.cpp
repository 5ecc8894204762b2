#include "payroll/lists/closed_list.h"

#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

bool isListClosed(int list) {
    return list > 0 && valueByKey(u"SELECT [Zamknieta] FROM LISTA"_s, list).toBool();
}

QString numberOfList(int list) { return valueByKey(u"SELECT [Numer] FROM LISTA"_s, list).toString(); }
