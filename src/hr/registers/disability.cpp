/*
 * Fills in the starting values of a new decision, passes a changed end of its period on for
 * comparison with the start, and tells the personnel module when the table's state changes.
 */
#include "hr/registers/disability.h"

#include "personnel/personnel_module.h"
#include "personnel/seniority/date_pair.h"
#include "platform/dataset/data_source.h"
#include "tables/new_row.h"

Disability::Disability() {
    NiepelnosprawnoscT->OnNewRecord = newRow({.usually = [this](TDataSet &) {
        for (const QStringView code :
             {u"Grupa_inwalidzka", u"Stopien_niepelnosprawn", u"Niezdolnosc_do_pracy",
              u"Przyczyny_niepelnosprawn", u"Przyczyny_niepelnosprawn2", u"Przyczyny_niepelnosprawn3"})
            NiepelnosprawnoscT->FieldByName(code).SetAsInteger(0);
        NiepelnosprawnoscT[u"KosztySOD"].SetAsCurrency({});
        NiepelnosprawnoscT[u"Portier"].SetAsBoolean(false);
        NiepelnosprawnoscT[u"Szczeg_schorz"].SetAsBoolean(false);
    }});
    // The start is given by name, as DataDoChange gets just the end field.
    NiepelnosprawnoscT[u"Okres_do"].OnChange = [](TField &end) { DataDoChange(end, u"Okres_od"); };
    NiepelnosprawnoscS->OnStateChange = [](TDataSource &) {
        constexpr int pageOfDisability = 8;
        // The state can change while there is no personnel module, and the call would then go
        // through a null pointer.
        if (PDM)
            PDM->tellOfState(pageOfDisability);
    };
}
