/*
 * Fills the editor's menus with the tags and loop names that a document's template may use. The
 * data and loop menus walk DataMenuOrder and keep the categories in the document's set; they
 * differ in the item made for each, a submenu of tags or a bare description.
 */
#include "documents/tag_menus.h"

#include "documents/documents_module.h"

using namespace Qt::StringLiterals;

namespace {

void addTags(TMenuItem &menu, const TagTable &tags) {
    for (const TTag &tag : tags.all())
        menu.Items.push_back({.Caption = tag.Desc.isEmpty() ? tag.Name : tag.Name + u" - "_s + tag.Desc});
}

// Cells of a result, "#SQL_01_02#": thousands of them would hide the columns.
bool isCell(const QString &tag) { return tag.startsWith(u"#SQL_") && tag.indexOf(u'_', 6) >= 0; }

TMenuItem menuOf(ctOps category) {
    const TagCategory &names = CategoryTable()[category];
    TMenuItem menu{.Caption = u"(%1) %2"_s.arg(names.prefix, names.description)};
    // The underscore closes the prefix: #P_ takes the tags of category P but not those that begin
    // with #PZL_.
    const QString start = u'#' + names.prefix + u'_';
    for (const TTag &tag : RmlDM->CommonTags.all())
        if (tag.Visible && tag.Name.startsWith(start) && !isCell(tag.Name))
            menu.Items.push_back({.Caption = tag.Name});
    return menu;
}

void addCategories(TMenuItem &menu, const ctSet &shown, const std::function<TMenuItem(ctOps)> &itemOf) {
    for (const int category : DataMenuOrder())
        if (category < 0)
            menu.Items.push_back({.Caption = u"-"_s});
        else if (shown[size_t(category)])
            menu.Items.push_back(itemOf(ctOps(category)));
}

const TRML &documentAt(int ItemIndex) { return *RmlDM->Items.at(size_t(ItemIndex)); }

} // namespace

void TagMenus::CreateMenuSystem(TMenuItem &miParent) { addTags(miParent, RmlDM->SystemTags); }

void TagMenus::CreateMenuOthers(int ItemIndex, TMenuItem &miParent) {
    addTags(miParent, documentAt(ItemIndex).Tags);
}

void TagMenus::CreateMenuData(int ItemIndex, TMenuItem &miParent) {
    addCategories(miParent, documentAt(ItemIndex).CommonTagsCollection, menuOf);
    miParent.Items.push_back({.Caption = u"-"_s});
    miParent.Items.push_back({.Caption = u"&Inne"_s});
    // The tags go into the new item's own Items, so the reference to it holds while they are
    // added.
    CreateMenuOthers(ItemIndex, miParent.Items.back());
}

// The caption is the bare description, because that is what a #LOOP names and what CategoryPrefix
// looks up.
void TagMenus::CreateMenuLoop(int ItemIndex, TMenuItem &miParent) {
    addCategories(miParent, documentAt(ItemIndex).CommonTagsCollection & RmlDM->DocCollection,
                  [](ctOps category) { return TMenuItem{.Caption = CategoryTable()[category].description}; });
}
