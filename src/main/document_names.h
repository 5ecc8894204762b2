#pragma once

#include <QString>

// The name of a kind of document or printout, for titles and logs. With NoPl it has no Polish letters.
QString PobierzNazwe(int number, bool NoPl = false);
