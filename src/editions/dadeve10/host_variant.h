#pragma once

#include "editions/dadeve10/shell.h"
#include "platform/system/variant.h"

Variant valueOf(const dadeve_variant &given); // throws for a type that the header does not name

template <>
struct HostArgument<const Variant &> {
    Variant value;

    explicit HostArgument(const dadeve_variant &given) : value(valueOf(given)) {}
};
