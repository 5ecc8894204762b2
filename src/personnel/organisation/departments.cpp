/*
 * Binds the department tables to their level once, at construction; the class adds no other
 * behaviour.
 */
#include "personnel/organisation/departments.h"

#include "personnel/organisation/unit_levels.h"

Departments::Departments() {
    bindLevel({.level = departmentLevel,
               .units = *DzialT,
               .lookup = *LkDzialT,
               .details = {SK_DzialT, ST_DzialT},
               .treeColumn = u"X_IDDZ"});
}
