#pragma once

#include "documents/menu_item.h"
#include "documents/template_components.h"

// Menus for the editor of templates: what may be written into the template of a document.
class TagMenus : public virtual TemplateComponents {
public:
    void CreateMenuSystem(TMenuItem &miParent);                // the tags of the system
    void CreateMenuOthers(int ItemIndex, TMenuItem &miParent); // those of the document alone
    void CreateMenuData(int ItemIndex, TMenuItem &miParent);   // the common ones by category, and its own
    void CreateMenuLoop(int ItemIndex, TMenuItem &miParent);   // the categories that a #LOOP may name
};
