#pragma once

#include "hr/administration_module.h"
#include "personnel/staff.h"

// A position that demands qualifications, on which assessments and recruitment stages are graded.
class GradedPosition : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        position = add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"}});
    }

    static int addQualification(QStringView name, Values values = {}) {
        const int key = add(*BDM->KwalifikacjeT, {{u"NAZWA", name.toString()}});
        if (values.size() > 0)
            change(*BDM->KwalifikacjeT, values);
        return key;
    }
    // Of the current position. The rank is stored: one less than shown.
    static void demand(int qualification, int rank, Values values = {}) {
        add(*BDM->ST_KwalT, {{u"X_I_KWAL", qualification}, {u"PRIORYTET", rank}});
        if (values.size() > 0)
            change(*BDM->ST_KwalT, values);
    }

    int position = 0;
};
