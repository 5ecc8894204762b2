#pragma once

#include "legacy/edition.h"

// A fixture of the shared tests, in a session of this edition.
template <typename Fixture>
class Earlier : public Fixture {
protected:
    Earlier() { this->library = earlierEdition; }
};
