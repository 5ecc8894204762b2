#pragma once

#include "personnel/personnel_components.h"

class DetailRows;
struct Instalment;

enum urOps { urAll, urOnlyDoWyplaty }; // the latter neither adds, removes nor spreads

// The instalments of mandates (RatyUmT) and of contracts for a specific work (RatyUmDzT). A contract by
// amount is split into them; in one by hours or pieces each is a quantity times the contract's rate. What a
// pay list has paid is fixed. MTable is the table of the contracts, DTable that of their instalments.
class Instalments : public virtual PersonnelComponents {
public:
    Instalments();

    // Makes the instalments of the current contract, and what is left to pay of it, fit its amount. Those up
    // to ChangedRataIde keep theirs.
    void UpdateRaty(RADOTable &MTable, RADOTable &DTable, urOps mode, int ChangedRataIde);

    // How many the next UpdateRaty is to leave in a contract by amount; 0: as many as it has. It holds for
    // one contract only: until that is posted or cancelled.
    int ratyumIloscRat = 0;

    void EmptyRatyUm(RADOTable &DTable);
    // For a contract by hours: shares have no quantity, and what is typed by hand has an amount and no rate.
    bool removeSharesOfAmount(RADOTable &MTable, RADOTable &DTable);
    bool DisableRatyUmBeforeDelete = false; // paid ones go without a question

    RADOTable &instalmentsOf(const RADOTable &MTable) const {
        return &MTable == UmZlecT ? *RatyUmT : *RatyUmDzT;
    }
    // Reads those of the current contract again, also while the contracts are detached from their details.
    static void rereadInstalments(RADOTable &MTable);

private:
    void bindTable(RADOTable &contracts, RADOTable &instalments);
    void bindFields(RADOTable &contracts, RADOTable &instalments);
    void RatyUmTBeforeInsert(RADOTable &contracts);
    void RatyUmTBeforeEdit(const RADOTable &instalments);
    void RatyUmTBeforeDelete(const RADOTable &instalments) const;
    void fitCount(RADOTable &contracts, RADOTable &instalments);

    Money ratyumLastKwotaRaty; // when the edit began
    bool byOwnRule = false;    // the rows are being written by UpdateRaty or EmptyRatyUm, not by a user
};

std::vector<Instalment> readInstalments(const DetailRows &rows);
