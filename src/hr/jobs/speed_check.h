#pragma once

#include "hr/general_components.h"

struct DatabaseSpeed {
    double read = 0, write = 0; // megabits in a second, as which a large row counts 2; 0 when it took no time
    double delay = 0;           // a quarter of what it takes to open the table, in milliseconds
    double flow = 0;            // the speeds against the delay, up to 100

    // From milliseconds: to write and to read the large row on average, and to open the table 64 times with a
    // small one. When all of these were quicker than one read, delay and flow are -1.
    static DatabaseSpeed of(double writing, double reading, double openings);
};

// How fast the common database writes and reads.
class SpeedCheck : public virtual GeneralComponents {
public:
    // All four stay as they are when the measurement fails.
    void CheckSpeed(double &_read, double &_write, double &_delay, double &_flow);

private:
    DatabaseSpeed measure();
    quint32 store(const QString &file); // as the table's only row; both give the milliseconds
    quint32 open();

    quint32 OldStart1 = 0, OldStart2 = 0; // the last write and read that took any time, in milliseconds
};
