#pragma once

#include "hr/administration_components.h"

// Periodic assessments, in which a superior and the employee himself grade the employee's qualifications.
class Assessments : public virtual AdministrationComponents {
public:
    Assessments();

    // Both work on an assessment only while it is being edited or inserted, and never post it.
    void CountOceny();                            // its results from its grades
    void WypelnijKwalifikacjeStanowiskoweOceny(); // brings its rows in line with the employee's position
};
