#pragma once

#include "personnel/personnel_components.h"

// Codes of titles of insurance (title_codes.h) for the current employee and the current owner.
class InsuranceTitles : public virtual PersonnelComponents {
public:
    // Gives the contract being edited the code for its kind of employee. One that it has is replaced on a
    // yes.
    void ktuSetUmPracaKod();

    // Append the digits of pension and disability to a title of four. An empty text stays empty.
    void ktuSetEndOfKod(QString &s, TDateTime ADate) const;
    static void ktuSetEndOfKodOwner(QString &s, TDateTime OdDaty, TDateTime DoDaty);
    static void ktuSetEndOfKodOwnerZus(QString &s, TDateTime OdDaty, TDateTime DoDaty);

    // True for a foreigner. One with a residence card has a title of his own, which replaces s.
    bool ktuCudzoziemiec(QString &s) const;
};
