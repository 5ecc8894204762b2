#pragma once

#include "personnel/personnel_components.h"

enum umorOps {
    umorKwota,
    umorPracownikWlasny,
    umorProgKoszt,
    umorNalSklZus,
    umorNalKasaChor,
    umorNalSklFP,
    umorPowolanie,
};

// The appointment that a position pays: the first of the current employment that is in force in the period
// and that no other position has paid. One without an end is never in force. Without one the answer is 0.
class AppointmentAnswers : public virtual PersonnelComponents {
public:
    // For the position being computed. Asking for the amount binds the appointment to it, and fails without
    // one.
    Variant compUmOrgStan(umorOps mode);
    // For any position, and without effects. It doesn't tell umorPowolanie.
    Variant CheckUmOrgStan(umorOps mode, TDateTime CDataOd, TDateTime CDataDo, int IUmowa,
                           int IPozListy2) const;

private:
    void bindAppointment(int id);
};
