#pragma once

#include "editions/shell.h"
#include "platform/system/variant.h"

Variant valueOf(const dadeve_variant &given); // throws for a type that the header does not name

// Its texts are UTF-16 in every form.
template <typename Text>
struct HostArgument<const Variant &, Text> {
    using Given = dadeve_variant;
    Variant value;

    explicit HostArgument(const Given &given) : value(valueOf(given)) {}
};
