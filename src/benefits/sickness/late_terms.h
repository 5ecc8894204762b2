#pragma once

#include "platform/system/date_time.h"

// A sick note is paid until the employment ends, also where that is entered later. What a closed list has
// paid stays: a warning names the list to correct.
void renewSickNotes(TDateTime since);
