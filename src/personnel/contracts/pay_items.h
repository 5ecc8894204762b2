#pragma once

#include "personnel/contracts/contract_state.h"

enum swiOps { swiFromZero, swiKeepValues };

// Grupa_zawodowa of an employment in a school
namespace SchoolStaff {
enum : int { teachers = 1, administration, service };
}

// Which pay components are the items of a contract, and of a row of the data for calculations: those that
// take their values from there, in the order of the components. A contract with a dynamic agreement chooses
// its own.
class PayItems : public virtual ContractState {
public:
    PayItems();

    // Those of the row's pay agreement. Components that stay may keep their values.
    void SetWynagrodzenieItems(swiOps swiMode);
    // After the components have changed. The row is left in edit.
    void UpdateWynagrodzenieItems();
    void UpdateNamesOfWynagrodzenieItems(); // asks first, and posts the row
    void _UpdateNamesOfWynagrodzenieItems();

    // Of the current row of the HR module's DoNaliczT, which is posted unless the caller is editing it. The
    // second leaves the names, and the items beyond the last one.
    static void SetDoNaliczenItems();
    static void _UpdateDoNaliczenItems();

    // The basic pay that the grid of schools gives the current contract on that day; 0 for none.
    Money GetPlacaZTabeli(TDateTime Data) const;
    void SetPlacaZTabeli(bool Silent); // unless Silent, another pay that was agreed is replaced on a yes

private:
    void _UpdateWynagrodzenieItems();
    void UmPracaTX_AngDynChange(const TField &dynamic);
};
