#pragma once

#include "hr/administration_components.h"

#include <array>
#include <span>
#include <unordered_map>

// The warehouse: deliveries, from which issues are taken. The stock of an item is the balance of all its rows
// in KART_WYP, so what was returned counts again. The values of its features (sizes and the like) tell stocks
// apart.
class Warehouse : public virtual AdministrationComponents {
public:
    Warehouse();

    // A value of 0 stands for any. withoutRow leaves one row out: the one that is about to change.
    static int Magazyn_DostepnaIlosc(int IWyposaz, int WarCecha1, int WarCecha2, int WarCecha3,
                                     int withoutRow = 0);
    // What there is of each combination of values: their columns and Razem. A value of 0 stands for any, and
    // a feature with a value below 0 doesn't tell stocks apart.
    static std::unique_ptr<TADOQuery> Magazyn_ListaDostSkladnikow(int IWyposaz,
                                                                  std::span<const int> WarCecha);
    // The values that the current employee needs of the item, as that list wants them.
    static std::array<int, 3> ZnajdzCechyPrac(int IWyposaz);

private:
    void readEmployees();
    QString employeeOf(int employment);

    std::unordered_map<int, QString> employees; // names by employment, as of the table's opening
};
