#pragma once

#include "documents/document_list.h"
#include "documents/shared_tags.h"
#include "documents/template_store.h"

inline class TRmlDM *RmlDM = nullptr;

// Templates of documents. The module is the sum of its topics.
class TRmlDM final : public TemplateStore, public SharedTags, public DocumentList {
private:
    GlobalInstance<TRmlDM> instance{RmlDM, this};
};
