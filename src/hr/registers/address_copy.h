#pragma once

#include "hr/administration_components.h"

// Copies between the addresses in the current row of the personnel module's AdresT.
class AddressCopy : public virtual AdministrationComponents {
public:
    // s and d are the letters of the two addresses. An edit begins only when something differs.
    static void adresFieldsCopy(QChar s, QChar d);
};
