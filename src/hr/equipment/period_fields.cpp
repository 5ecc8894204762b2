/*
 * Makes the period columns of an equipment table readable and editable as text, while the field
 * keeps the packed integer; columns that the table lacks are passed over.
 */
#include "hr/equipment/period_fields.h"

#include "foundation/dates/okres.h"
#include "personnel/seniority/periods.h"
#include "tables/rado_table.h"

void bindPeriods(RADOTable &equipment) {
    for (const QStringView name :
         {u"Okres_uzytkowania", u"Okres_pol_war", u"Okres_zwrotu", u"Przysluguje_po", u"Okr_przedl_uzytk"})
        if (TField *period = equipment.FindField(name)) {
            showAsPeriod(*period);
            period->OnSetText = [](TField &field, const QString &text) {
                field.SetAsInteger(StringToOkres(text).toColumn());
            };
        }
}
