#pragma once

#include "main/main_components.h"

inline class TDM *DM = nullptr;

// The main data module: connections, users, firms, settings. It is the sum of its topics.
//
// A new topic: a class in a file pair of its own that inherits MainComponents virtually and binds its event
// handlers in its constructor, and a line here. Topics reach each other through DM.
class TDM final : public virtual MainComponents {
    GlobalInstance<TDM> instance{DM, this};
};
