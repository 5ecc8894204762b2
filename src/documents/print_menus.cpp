#include "documents/print_menus.h"

#include "documents/documents_module.h"
#include "foundation/lib_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

void PrintMenus::CreatePrintMenu(TMenuItem &miDokument, int NrDokumentu,
                                 const std::function<void(TMenuItem &Sender)> &OnClick) {
    FreeMenu(miDokument);
    miDokument.OnClick = OnClick;
    TRML *document = RmlDM->document(NrDokumentu);
    if (!document)
        return;
    const QString active = document->Makieta();
    const QStringList names = RmlDM->templatesOf(NrDokumentu);
    std::vector<int> offered;
    for (int place = 0; place < names.size(); ++place)
        if (RmlDM->GetMenuPrint(names[place]))
            offered.push_back(place);
    if (offered.size() < 2) {
        document->ChosenMakieta = active;
        return;
    }
    miDokument.OnClick = nullptr;
    auto &items = miDokument.Items;
    for (const int place : offered) {
        const QString &name = names[place];
        const int tag = place + NrDokumentu * 100;
        const bool isActive = Lib::PLUpperCase(name) == Lib::PLUpperCase(active);
        items.insert(isActive ? items.begin() : items.end(),
                     {.Caption = RmlDM->GetOpis(name), .Tag = tag, .OnClick = [this](TMenuItem &Sender) {
                          PrintMenuItemClick(Sender);
                      }});
        AddPrintMenuItem({OnClick, NrDokumentu, name, tag});
    }
    items.insert(items.begin() + 1, {.Caption = u"-"_s});
}

void PrintMenus::AddPrintMenuItem(const TpmiArrayItem &item) {
    std::erase_if(pmiArray, [&](const TpmiArrayItem &earlier) { return earlier.Tag == item.Tag; });
    pmiArray.push_back(item);
}

void PrintMenus::PrintMenuItemClick(TMenuItem &Sender) {
    const auto found = std::ranges::find(pmiArray, Sender.Tag, &TpmiArrayItem::Tag);
    if (found == pmiArray.end())
        return;
    const TpmiArrayItem clicked = *found; // its routine may build the menus anew
    if (TRML *document = RmlDM->document(clicked.NrDokumentu))
        document->ChosenMakieta = clicked.Makieta;
    MyChosenMakieta = clicked.Makieta;
    clicked.OnClick(Sender);
}
