#pragma once

#include "hr/administration_components.h"

// Messages to employees, who mark them as read.
class Announcements : public virtual AdministrationComponents {
public:
    Announcements();
};
