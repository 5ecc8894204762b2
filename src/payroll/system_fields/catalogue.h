#pragma once

#include "payroll/system_fields/system_field.h"

#include <span>

// What is fixed about each of the system fields.
namespace catalogue {

using Keys = std::initializer_list<ParameterKey>;

struct Entry {
    enum Input { computed, typedIn, overwritable, kept }; // UserCanEdit, UserCanModify, NoZero

    int id = 0;
    QStringView className = {};
    QStringView shortName = {}; // none: the class name without its "T"
    QStringView name = {};
    QStringView description = {};
    tpOps type = tpKwota;
    Keys parameters = {}, shown = {}, lastParameters = {}; // its rows, in this order
    Input entry = computed;
    bool inUse = true;
};

std::span<const Entry> entries(); // in the order in which a list computes them
QStringView shortNameOf(const Entry &entry);

struct Texts {
    int id;
    QStringView name, description;
};
Texts textsOn(const Entry &entry, TDateTime day);
bool isNamedByDate(int id); // users can't rename such a field

} // namespace catalogue
