#pragma once

#include "documents/engine/rml.h"
#include "documents/template_components.h"

namespace MainVar {
// Templates of user documents that came from elsewhere, by a copy of MAKIETY, become documents.
inline bool mainImportUserTemplates = false;
} // namespace MainVar

// The documents that can be printed: first those of the catalogue, then those that users added.
class DocumentList : public virtual TemplateComponents {
public:
    std::vector<std::unique_ptr<TRML>> Items;
    int Count() const { return int(Items.size()); }
    void Add(std::unique_ptr<TRML> RMLObject) { Items.push_back(std::move(RMLObject)); }
    int indexOf(int number) const;    // of the first with that number; Count() without one
    TRML *document(int number) const; // none without one
    void remove(int number);
    // A user's document gets another name, and so does the template that came with it.
    void rename(int number, const QString &name, const QString &ownTemplate);

    void CreateUserDefinedObjects(); // as the settings know them, behind the documents of the catalogue

    TRMLCfg Cfg; // of the template last read for printing

    // The template for the next printing. With SetDefaultPrn the host hears which page settings go with it.
    void SetAktywnaMakieta(int NrDokumentu, const QString &AMakieta, bool SetDefaultPrn);
    int PrintHeaderAndFooter(int Ide); // bits for the host's printing, 0 for an unknown document

private:
    void ImportUserTemplates();
};
