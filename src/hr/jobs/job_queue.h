#pragma once

#include "hr/general_components.h"

// Jobs that a server program does in the background, with the printouts and messages that it leaves, and the
// jobs that it starts by itself at their time.
class JobQueue : public virtual GeneralComponents {
public:
    JobQueue();
};
