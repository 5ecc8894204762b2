#pragma once

#include "hr/general_components.h"

// The server programs that take jobs. Each writes its heartbeat now and then.
class JobServers : public virtual GeneralComponents {
public:
    JobServers();

    void UpdateHTB(); // remembers every server's heartbeat: whoever writes another one is ready
    void AddToHTB();  // that of the current row of tblServer

private:
    struct THTB {
        int Ide = 0;
        TDateTime DT = 0;
    };
    std::vector<THTB> arrHTB;
};
