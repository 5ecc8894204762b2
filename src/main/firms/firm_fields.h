#pragma once

#include "main/main_components.h"

// How the fields of a firm follow each other and what they refuse, and what other modules ask of them.
class FirmFields : public virtual MainComponents {
public:
    FirmFields();

    // A column of the current firm, on which FirmT stands afterwards; an empty text without such a firm.
    Variant FirmCfg(const QString &FieldName);

    // Whether the firm's way of settling PPK in the month of ADate is the one by the previous month (PPM), or
    // the other one. PPK_D2 is the day on which it gave that way up, PPK_D0 that on which it took it up.
    bool IsPPKValid(bool PPM, TDateTime ADate) const;

    bool Autoryzacja() const; // returns are signed with authorising data, not with a certificate
};
