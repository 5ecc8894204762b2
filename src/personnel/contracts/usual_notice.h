#pragma once

#include "platform/system/date_time.h"

// What the law gives the current employee when his contract is ended on that day: by all his service in this
// firm, also before he came back. A temporary worker's notice goes by his contract alone.
int usualNotice(TDateTime day); // a NoticePeriod
