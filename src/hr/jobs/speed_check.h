#pragma once

#include "hr/general_components.h"

// How fast the common database writes and reads.
class SpeedCheck : public virtual GeneralComponents {
public:
    // Read and write in MB/s, the delay of one opening in milliseconds, the flow in percent. All four stay as
    // they are when the measurement fails.
    void CheckSpeed(double &_read, double &_write, double &_delay, double &_flow);

private:
    quint32 OldStart1 = 0, OldStart2 = 0; // the last times of a write and a read that could be measured
};
