#pragma once

#include "foundation/sql_helpers.h"
#include "foundation/window_message_numbers.h"
#include "personnel/contracts/contract_chain.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/personnel_components.h"

struct UmPracaTOryginals {
    tuOps TypUmowy = tuUmowa;
    int ZmianaDoI = 0; // the contract to which the new row belongs
};

// What the topics of the employment contracts share: the state of the change under way, and the ways to the
// other rows of the chain.
class ContractState : public virtual PersonnelComponents {
public:
    // Prepared for the next insert, until a post or cancel.
    UmPracaTOryginals UmPracaTOryginal;
    // The work of the approved row that the one being inserted or edited follows; 0 for none.
    TDateTime umpracaMinDate = 0, umpracaMaxDate = 0;
    // Where a contract that goes before the first one must end; 0 for any other row.
    TDateTime umpracaMaxWczesniejszaUmowaDataDo = 0;
    // While a contract that other rows follow is edited: its day of conclusion, and the day of the next row.
    TDateTime umpracaDataZawarciaPierwszejUmowy = 0, umpracaDataZawarciaDrugiejUmowy = 0;

    bool umpracaDisableZadanyChange = false; // a rule writes given values: nothing is computed meanwhile
    bool DisableAngazChange = false;         // another pay agreement leaves the items as they are

    // Changes a row of the current employment without the rules; UmPracaT stays where it is.
    void changeContract(int ide, const std::function<void()> &assign);
    void passDatesOn(); // after a post or a delete: to the employment and the employee
    // The day of the contract, change or notice; none for what is no kind of row.
    static const TField *openingDateOf(const TDataSet &contract);

protected:
    enum class Rows { approved, shown, approvedAndPlanned }; // shown: planned ones where the firm uses them

    // Of the current employment, from the server: UmPracaT may be in an edit or behind a host's filter.
    ContractChain storedChain(Rows rows = Rows::approved) const;
    static ContractChain contractsWhere(const QString &conditionAndOrder, const SqlParameters &parameters);
    static ContractRow contractRowOf(const TDataSet &contract);
    static Variant dayAfter(const TField &date); // empty as that is

    void storePeriods(const ContractChain &before, const ContractChain &after); // those that differ

    // After a post or a delete.
    static void renewSlotBy(const ContractChain &chain); // the post in the staffing plan, by the last row

    void endContractChange(); // after a post or cancel
    void tellContractWindow(SubjectMessage message) const;
    static bool registersAutomatically(); // with the insurer, as contracts are posted

    bool umpracaLastRecord = false;               // the row being changed is the last of its employment
    int OldUmStatus = -1;                         // when the edit began; none for a new row
    int NewUmStatus = 0;                          // when the post began
    ContractRow editedRow;                        // as it was when the edit began
    int preparedEmployment = 0, preparedFirm = 0; // for which the next insert was prepared
    int checkedEmployment = 0;                    // where such a row was found to fit
    bool DisableTrybSposobChangeEvents = false;
};
