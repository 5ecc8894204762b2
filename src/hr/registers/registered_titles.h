#pragma once

#include "hr/administration_components.h"

// With which title and by which kind of document the current employee was registered with the insurer in a
// period, preferably under the given title. Without any registration: empty, and -1.
class RegisteredTitles : public virtual AdministrationComponents {
public:
    static QString ZUSTGetLKUEx(const QString &KTU, TDateTime DataOd, TDateTime DataDo);
    static int ZUSTGetRKUEx(const QString &KTU, TDateTime DataOd, TDateTime DataDo);
    static int ZUSTGetRKUEx2(const QString &KTU, int Rodzaj, TDateTime DataOd, TDateTime DataDo);
};
