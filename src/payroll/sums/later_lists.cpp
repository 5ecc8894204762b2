#include "payroll/sums/later_lists.h"

#include "payroll/lists/list_corrections.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

bool hasPositionOnList(const QString &whichNames, int list, int employment) {
    return list > 0 && findValue(u"SELECT TOP 1 P.[X_I] FROM NPOZLIST P JOIN Lista L ON L.[X_I]=P.[X_ILista] "
                                 u"WHERE P.[X_IZatrudnienie]=:Employment AND (%1)"_s.arg(whichNames),
                                 {{u"Employment"_s, employment}, {u"List"_s, list}})
                           .has_value();
}

const QString adjusts = u"L.[X_IKorLista]=:List"_s, corrects = correctedListInSql + u"=:List"_s;

} // namespace

bool LaterLists::CheckWyrList(int IdeListy, int IZatr) { return hasPositionOnList(adjusts, IdeListy, IZatr); }

bool LaterLists::CheckKorList(int IdeListy, int IZatr) {
    return hasPositionOnList(corrects, IdeListy, IZatr);
}

bool LaterLists::CheckKorOrWyrList(int IdeListy, int IZatr) {
    return hasPositionOnList(adjusts + u" OR "_s + corrects, IdeListy, IZatr);
}
