#pragma once

#include "hr/administration_components.h"

// The library of equipment and work clothing, what each position is entitled to, and the features (sizes and
// the like) in which items differ.
class EquipmentLibrary : public virtual AdministrationComponents {
public:
    EquipmentLibrary();

    // The names of all items in the library's order, for windows to choose from. AddEmpty puts a line in
    // front that stands for none, or for all of them.
    void FillRodzajWyposazenia(QStringList &Names, bool AddEmpty);
    void FillSkladniki(QStringList &Names, bool AddEmpty);
};
