#pragma once

#include "hr/general_components.h"

// Documents attached to rows of any table, and the log of documents that were sent and signed.
class StoredDocuments : public virtual GeneralComponents {
public:
    StoredDocuments();
};
