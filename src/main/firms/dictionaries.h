#pragma once

#include "main/main_components.h"

// The small tables of the common database that the rest of the system reads: countries, occupations, places.
class Dictionaries : public virtual MainComponents {
public:
    Dictionaries();

    Variant ideOfPoland(); // its X_I in KrajT; null when users deleted it

private:
    void KrajTAfterOpen();
    void tblPOWBeforeOpen();
};
