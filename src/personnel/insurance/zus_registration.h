#pragma once

#include "personnel/personnel_components.h"

// The employee's registrations with the insurer.
class ZusRegistration : public virtual PersonnelComponents {
public:
    // Not built yet: nobody is registered.
    bool ZUSTDoRegister(const QString & /*KTU*/, TDateTime, int /*IUmowa*/, bool /*Silent*/,
                        bool /*ForceKTU*/) {
        return false;
    }
    bool ZUSTDoUnregister(const QString & /*KTU*/, TDateTime, int /*IUmowa*/, int /*reason*/) {
        return false;
    }
    QString ZUSTCheckKU(TDateTime, const RADOTable &) { return {}; }
    void deleteRegistrationOf(int /*IUmowa*/) {}
};
