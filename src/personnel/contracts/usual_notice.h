#pragma once

#include "platform/system/date_time.h"

// What the law gives the current employee when notice is given on that day: by all his service in this firm,
// also before he came back, until the notice ends. A temporary worker's goes by his contract alone.
int usualNotice(TDateTime day); // a NoticePeriod
