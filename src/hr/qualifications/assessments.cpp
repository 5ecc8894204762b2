#include "hr/qualifications/assessments.h"

#include "main/users/scrambled_fields.h"

Assessments::Assessments() {
    for (const QStringView mark :
         {u"OcenaPrzel", u"OcenaPrzelDod", u"OcenaPrac", u"OcenaPracDod", u"OcenaPrzelProc",
          u"OcenaPrzelDodProc", u"OcenaPracProc", u"OcenaPracDodProc", u"SumOcenaPrzel", u"SumOcenaPrac",
          u"SumOcenaPrzelProc", u"SumOcenaPracProc"})
        AddDecodeField(OcenaT->FieldByName(mark));
    for (const ModuleTable &marks :
         {OcenaKwalStanPrzelT, OcenaKwalDodPrzelT, OcenaKwalStanPracT, OcenaKwalDodPracT})
        AddDecodeField(marks[u"Ocena"]);
}

void Assessments::CountOceny() {}
void Assessments::WypelnijKwalifikacjeStanowiskoweOceny() {}
