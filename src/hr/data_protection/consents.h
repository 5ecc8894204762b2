#pragma once

#include "hr/administration_components.h"

// Requests for consent to the processing of personal data, and what the employees answer.
class Consents : public virtual AdministrationComponents {
public:
    Consents();

private:
    void ZgodyPracTBeforeOpen();
};
