#pragma once

#include <QString>

// The last line of a printout: which program printed it, or when.
enum fooOps { fooDruk, fooCzas };
QString Footer(fooOps mode);
