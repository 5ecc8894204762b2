#include "payroll/positions/stored_value_rights.h"

#include "foundation/main_var.h"
#include "payroll/lists/list_corrections.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "tables/row_rights.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

void refuseUnless(bool allowed, const QString &reason) {
    if (!allowed)
        throw Exception(reason);
}

} // namespace

void requireEditablePosition(int position) {
    RADOTable &lists = *LDM->ListaT, &positions = *LDM->PozListT;
    const QString later = u"(SELECT COUNT(*) FROM NPOZLIST A JOIN Lista B ON A.[X_ILista]=B.[X_I] WHERE "
                          u"B.[%1]=P.[X_ILista] AND A.[X_IZatrudnienie]=P.[X_IZatrudnienie] AND "
                          u"A.[X_NZatr]=P.[X_NZatr]) AS [%1]"_s;
    const auto row =
        selectRows(u"SELECT P.[X_F7], P.[X_ILista], P.[X_IPracownik], L.[Zamknieta], %1, %2 FROM NPOZLIST P "
                   u"JOIN Lista L ON L.[X_I]=P.[X_ILista] WHERE P.[X_I]=:Position"_s.arg(
                       later.arg(u"X_IKorLista"), later.arg(u"X_IKorLista2")),
                   {{u"Position"_s, position}});
    if (row->Eof())
        return;
    const auto number = [&](QStringView column) { return row->FieldByName(column).AsInteger(); };
    const QString lacking =
        reasonNotTo(editingRows, positions, [&] { return number(u"X_F7") != MainVar::mainUserIde; });
    refuseUnless(lacking.isEmpty(), lacking);
    refuseUnless(isShown(positions, position), u"Nie znaleziono pozycji listy"_s);
    refuseUnless(isShown(*PDM->PracownikT, number(u"X_IPracownik")), u"Nie znaleziono pracownika"_s);
    refuseUnless(!row->FieldByName(u"Zamknieta").AsBoolean(), u"Lista jest zamknięta"_s);
    refuseUnless(number(u"X_IKorLista") == 0, positionIsAdjusted.toString());
    refuseUnless(number(u"X_IKorLista2") == 0, positionIsCorrected.toString());
    refuseUnless(!lists.CheckLock(number(u"X_ILista"), true),
                 u"Lista jest edytowana przez innego użytkownika"_s);
    positions.CheckLock(position, false);
}
