#pragma once

#include "hr/administration_components.h"

// The marks of assessments are stored scrambled, so that they can't be read off the server.
class AssessmentMarks : public virtual AdministrationComponents {
public:
    AssessmentMarks();
};
