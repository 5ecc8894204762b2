#pragma once

#include "documents/engine/tags.h"

// What the contract on which "UMOWY O PRACĘ" stands pays as of today, as rows of a certificate's table. Empty
// for a user who may not see it.
TagText TabelaSkladnikowZaswiadczenia();
