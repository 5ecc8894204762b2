#pragma once

#include "tables/description/table_data.h"

// The branch, department and team of the employee that a row names.

// clang-format off
#define UNIT_KEYS_OF(employee) \
    {.name = u"X_IOddzial", .lookup = u"" employee " -> LDM.LkPracownikT.X_IOddzial"}, \
    {.name = u"X_IDzial", .lookup = u"" employee " -> LDM.LkPracownikT.X_IDzial"}, \
    {.name = u"X_IZespol", .lookup = u"" employee " -> LDM.LkPracownikT.X_IZespol"}

#define UNIT_NAMES \
    {.name = u"Oddzial", .label = u"Oddział", .lookup = u"X_IOddzial -> LkOddzialT.Nazwa"}, \
    {.name = u"Dzial", .label = u"Dział", .lookup = u"X_IDzial -> PDM.LkDzialT.Nazwa"}, \
    {.name = u"Zespol", .label = u"Zespół", .lookup = u"X_IZespol -> LkZespolT.Nazwa"}
// clang-format on
