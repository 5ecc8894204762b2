#pragma once

#include "documents/engine/rml.h"
#include "documents/template_components.h"

// The documents that can be printed.
class DocumentList : public virtual TemplateComponents {
public:
    std::vector<std::unique_ptr<TRML>> Items;
    int Count() const { return int(Items.size()); }
    void Add(std::unique_ptr<TRML> RMLObject) { Items.push_back(std::move(RMLObject)); }
    TRML *document(int number) const; // the first with that number; none without one

    TRMLCfg Cfg; // of the template last read for printing
};
