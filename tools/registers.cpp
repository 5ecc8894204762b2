/*
 * Gathers named components from modules whose position is above zero; when a name occurs twice,
 * insert keeps the first one.
 */
#include "registers.h"

using namespace tables;

std::map<QStringView, Register> allRegisters() {
    std::map<QStringView, Register> all;
    for (const Module *module : allModules())
        for (const Component *component : componentsOf(*module))
            if (module->position > 0 && !component->outwardName.isEmpty() &&
                !component->outwardName.contains(u"(LOOKUP)"))
                all.insert({component->outwardName, {module, component}});
    return all;
}
