#include "personnel/employments/employment_views.h"

#include "foundation/main_var.h"
#include "personnel/employees/tax_columns.h"
#include "personnel/personal_data/person_rows.h"
#include "tables/description/upkeep.h"
#include "tables/select/decoded_columns.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

EmploymentViews::EmploymentViews() {
    ZatrT->BeforeOpen = handler(this, &EmploymentViews::ZatrTBeforeOpen);
    ZatrAllT->BeforeOpen = handler(this, &EmploymentViews::ZatrAllTBeforeOpen);
}

void EmploymentViews::ZatrHist() {
    ZatrT->PFilter = u"[AzNazwa]<>'' "_s;
    const QScopedValueRollback filterStays(ZatrT->DisableBeforeOpenEvent, true);
    ZatrT->ForceReopen();
}

void EmploymentViews::ZatrNormal() { ZatrT->ForceReopen(); }

void EmploymentViews::ZatrTBeforeOpen() {
    addMissingColumns(*ZatrT);
    upkeep::addIndexes(*ZatrT);
    ZatrT->PFilter = u"[AktZatrudnienie]=1"_s;
    keepHistoryOfEmployments();
    ZatrT->AddRTL(PracownikT); // a post of the employment also writes the employee's row
}

void EmploymentViews::keepHistoryOfEmployments() {
    ZatrT->DoHistory = true;
    if (mainHistory)
        addHistoryGroup(*ZatrT, 1, u"Oddział/Dział/Zespół"_s,
                        {u"X_IDzial"_s, u"X_IOddzial"_s, u"X_IZespol"_s, u"X_IJednostka"_s, u"Dzial"_s,
                         u"Oddzial"_s, u"Zespol"_s, u"Jednostka"_s});
    if (mainHistory && !mainGroupOnly) {
        addHistoryGroup(*ZatrT, 2, u"Kalendarz"_s, {u"X_IKalendarz"_s, u"Kalendarz"_s});
        addHistoryGroup(*ZatrT, 3, u"Nr karty RCP"_s, {u"NrKartyRCP"_s});
        addHistoryGroup(*ZatrT, 4, u"Przełożony"_s, {u"X_IPrzelozony"_s, u"Przelozony"_s});
    }
    constexpr int changeTogether = 1;
    ZatrT->AddHistoryField(u"Przekroczenie_ZUS"_s, 0, changeTogether, u"0"_s);
    ZatrT->AddHistoryField(u"Kwota_przekroczenia"_s, 0, changeTogether, u"null"_s);
    for (const QString &flag : {u"Naliczac_FP"_s, u"Wymus_FP"_s, u"Naliczac_FGSP"_s})
        ZatrT->AddHistoryField(flag, 0, 0, u"Nie"_s);
    keepHistoryOfTaxChoices(*ZatrT);
}

// Whoever may not see an employee, or an employment beside the others of his, doesn't see it here either.
void EmploymentViews::ZatrAllTBeforeOpen() {
    ZatrAllT->PFilter = u"[AktZatrudnienie]=1 AND [Skasowany]=0"_s;
    upkeep::addColumn(*ZatrAllT, u"X_IJednostka");
    if (!PracownikT->RFilter.isEmpty())
        ZatrAllT->PFilter += u" AND ([X_IPracownik] in (select [X_I] from PRACOWNK where %1))"_s.arg(
            rado::rightsCondition(*PracownikT));
    if (!ZatrT->RFilter.isEmpty())
        ZatrAllT->PFilter += u" AND (%1)"_s.arg(rado::rightsCondition(*ZatrT));
}
