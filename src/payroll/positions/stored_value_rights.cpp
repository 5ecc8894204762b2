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
    const QString later = u"(SELECT COUNT(*) FROM NPOZLIST P JOIN Lista L ON P.[X_ILista]=L.[X_I] WHERE "
                          u"%1=Own.[X_ILista] AND P.[X_IZatrudnienie]=Own.[X_IZatrudnienie] AND "
                          u"P.[X_NZatr]=Own.[X_NZatr]) AS [%2]"_s;
    const auto row = selectRows(
        u"SELECT Own.[X_F7], Own.[X_ILista], Own.[X_IPracownik], List.[Zamknieta], %1, %2 FROM "
        u"NPOZLIST Own JOIN Lista List ON List.[X_I]=Own.[X_ILista] WHERE Own.[X_I]=:Position"_s.arg(
            later.arg(u"L.[X_IKorLista]", u"Adjusted"), later.arg(correctedListInSql, u"Corrected")),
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
    refuseUnless(number(u"Adjusted") == 0, positionIsAdjusted.toString());
    refuseUnless(number(u"Corrected") == 0, positionIsCorrected.toString());
    refuseUnless(!lists.CheckLock(number(u"X_ILista"), true),
                 u"Lista jest edytowana przez innego użytkownika"_s);
    positions.CheckLock(position, false);
}
