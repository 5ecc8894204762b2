#pragma once

#include "documents/menu_item.h"
#include "documents/template_components.h"

// What a click in a print menu prints. The item's tag leads to it.
struct TpmiArrayItem {
    std::function<void(TMenuItem &Sender)> OnClick;
    int NrDokumentu = 0;
    QString Makieta;
    int Tag = 0;
};

// Menus by which a host prints a document with one of its templates.
class PrintMenus : public virtual TemplateComponents {
public:
    // Several templates become items below miDokument; with one, miDokument itself prints.
    void CreatePrintMenu(TMenuItem &miDokument, int NrDokumentu,
                         const std::function<void(TMenuItem &Sender)> &OnClick);
    void ClearPMI() { pmiArray.clear(); }

    std::vector<TpmiArrayItem> pmiArray;
    QString MyChosenMakieta; // by the last click

private:
    void AddPrintMenuItem(const TpmiArrayItem &item);
    void PrintMenuItemClick(TMenuItem &Sender);
};
