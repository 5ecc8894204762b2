#pragma once

#include "platform/system/date_time.h"

// Periods that somebody has chosen for the documents to print; 0 for none. Templates read them too.
struct PrintPeriods {
    TDateTime ZaswiadczenieOd = 0, ZaswiadczenieDo = 0; // of the certificate of employment
    int ZaswiadczenieWg = 0;                            // by which date its earnings count
    TDateTime SeryjneOd = 0, SeryjneDo = 0;             // of documents that are printed for many people
};
inline PrintPeriods printPeriods;
