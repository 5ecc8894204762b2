#pragma once

#include <QString>

// Where pages find their pictures, with "/" at the end: "IMAGES" of the program, which a host may fill with
// its own, else that of the library.
QString picturesFolder();
