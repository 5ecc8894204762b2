#pragma once

#include <QString>

#include <functional>
#include <vector>

// An entry of a menu, for whatever window shows it. The caption "-" is a separator.
struct TMenuItem {
    QString Caption;
    int Tag = 0;
    std::function<void(TMenuItem &Sender)> OnClick;
    std::vector<TMenuItem> Items;
};

inline void FreeMenu(TMenuItem &miParent) { miParent.Items.clear(); }
