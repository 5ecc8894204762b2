#pragma once

#include <QString>

// "Pracownik Nowak Anna": how messages of the benefit registers begin.
QString GetName();
