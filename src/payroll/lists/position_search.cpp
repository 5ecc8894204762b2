#include "payroll/lists/position_search.h"

#include "tables/rado_statements.h"

using namespace Qt::StringLiterals;

int PositionSearch::_GetKorPozycja2(int ILista, int IZatr, int NZatr) {
    if (ILista == 0)
        return 0;
    return rado::firstValue(
               u"SELECT [X_I] FROM NPOZLIST WHERE [X_ILista]=:List AND [X_IZatrudnienie]=:Employment "
               u"AND [X_NZatr]=:Number"_s,
               {{u"List"_s, ILista}, {u"Employment"_s, IZatr}, {u"Number"_s, NZatr}}, false)
        .value_or(0)
        .toInt();
}
