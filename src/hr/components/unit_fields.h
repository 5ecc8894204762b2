#pragma once

#include "tables/description/table_data.h"

// The branch, department and team of the employee that a row names.

// clang-format off
#define UNIT_KEYS_OF(employee) \
    {.name = u"X_IOddzial", \
     .lookup = {.key = u"" employee, .component = u"LDM.LkPracownikT", .result = u"X_IOddzial"}}, \
    {.name = u"X_IDzial", \
     .lookup = {.key = u"" employee, .component = u"LDM.LkPracownikT", .result = u"X_IDzial"}}, \
    {.name = u"X_IZespol", \
     .lookup = {.key = u"" employee, .component = u"LDM.LkPracownikT", .result = u"X_IZespol"}}

#define UNIT_NAMES \
    {.name = u"Oddzial", .label = u"Oddział", \
     .lookup = {.key = u"X_IOddzial", .component = u"LkOddzialT", .result = u"Nazwa"}}, \
    {.name = u"Dzial", .label = u"Dział", \
     .lookup = {.key = u"X_IDzial", .component = u"PDM.LkDzialT", .result = u"Nazwa"}}, \
    {.name = u"Zespol", .label = u"Zespół", \
     .lookup = {.key = u"X_IZespol", .component = u"LkZespolT", .result = u"Nazwa"}}
// clang-format on
