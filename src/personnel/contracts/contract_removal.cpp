/*
 * Guards the deletion of a row of UmPracaT and then repairs what depended on it. Before the
 * delete, the row's place in the chain is checked, the user is asked about register entries that
 * would be left outside, and the ids of the row and its predecessor are noted. After it, the chain
 * is read again from the server, and those ids serve to give the predecessor its period back and
 * to settle the registrations. The second handler therefore relies on the first having run for the
 * same row.
 */
#include "personnel/contracts/contract_removal.h"

#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "personnel/contracts/chain_order.h"
#include "personnel/insurance/deregistrations.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/dated_entries.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// False when an entry that has an end begins before UmOd or, where UmDo is a date, ends after it.
bool umpracabefdelCheck(RADOTable &Table, QStringView FieldOd, TDateTime UmDo, TDateTime UmOd,
                        QStringView FieldDo) {
    const TableWalk walk(Table);
    // With UmOd on 1 January and UmDo on 30 June, an entry from 1 June to 10 July fails by its
    // end, while one without an end is passed over. An empty table passes.
    for (Table.First(); !Table.Eof(); Table.Next())
        if (const TDateTime to = Table.FieldByName(FieldDo).AsDateTime();
            to > 0 && (Table.FieldByName(FieldOd).AsDateTime() < UmOd || (UmDo > 0 && to > UmDo)))
            return false;
    return true;
}

} // namespace

ContractRemoval::ContractRemoval() {
    UmPracaT->BeforeDelete = handler(this, &ContractRemoval::UmPracaTBeforeDelete);
    UmPracaT->AfterDelete = handler(this, &ContractRemoval::UmPracaTAfterDelete);
}

void ContractRemoval::UmPracaTBeforeDelete() {
    const ContractRow row = contractRowOf(*UmPracaT);
    const ContractChain chain = storedChain(Rows::shown);
    // When the whole employee goes, his rows may be deleted in whatever order they come.
    if (!DeletingPracownik)
        checkPlaceInChain(chain, row);
    if (row.rowKind != tuZakonczenie && !UmPracaT[u"X_Sym"].AsBoolean() && !ImportingContracts)
        umpracabefdelCheckConnectedTables(row.ide);
    const ContractRow *before = neighbourIn(chain, row.ide, -1);
    // Noted now because the row can't be found in the stored chain once it is deleted. A
    // predecessor of 0 later means that the first row was removed.
    deletedContract = row.ide;
    contractBeforeDeleted = before ? before->ide : 0;
}

void ContractRemoval::checkPlaceInChain(const ContractChain &chain, const ContractRow &row) const {
    if (isEnteredLast(chain, row.ide))
        return;
    const ContractRow *next = neighbourIn(chain, row.ide, 1);
    // Besides the last entry only the first row may go, and it has to be a contract. Of contract,
    // contract, change the first can be deleted; of contract, change, contract it can't, as the
    // change after it would be left without its contract.
    if (!next || neighbourIn(chain, row.ide, -1) || row.rowKind != tuUmowa)
        Lib::RaiseException(u"Można usunąć tylko ostatnią pozycję"_s);
    if (next->rowKind != tuUmowa)
        Lib::RaiseException(
            u"Pierwszą umowę można usunąć tylko wtedy jeśli zaraz po niej występuje inna umowa"_s);
}

// Only the last approved row takes days from the end, and the only one is not asked about.
void ContractRemoval::umpracabefdelCheckConnectedTables(int ide) const {
    const ContractChain chain = storedChain();
    const ContractRow *before = neighbourIn(chain, ide, -1);
    if (!before)
        return;
    QStringList outside;
    // Entries are measured against what remains, from the start of the first row to the end of the
    // predecessor's work. A predecessor with an open end sets no upper limit.
    for (const DatedRegister &entries : datedRegisters())
        if (!umpracabefdelCheck(*entries.table, entries.from, before->work.to, chain.front().work.from,
                                entries.to))
            outside += entries.line.toString();
    if (!outside.isEmpty())
        confirmOrAbort(u"Po usunięciu tej pozycji w:\r\n%1\r\npozostaną wpisy nienależące do "
                       u"żadnej umowy o pracę.\r\n\r\n"
                       u"Usunąć mimo to?"_s.arg(outside.join(u"\r\n")),
                       buttonsYesNo | defaultNo);
}

void ContractRemoval::UmPracaTAfterDelete() {
    const TableWalk sameEmployment(*ZatrT);
    const ContractChain stored = storedChain();
    renewSlotBy(stored);
    // Only now, as the server might have refused the delete.
    ContractChain linked = stored;
    // The predecessor was looked up among the shown rows, but this chain has approved ones only. A
    // planned predecessor is thus not found, and no period changes.
    if (const auto before = std::ranges::find(linked, contractBeforeDeleted, &ContractRow::ide);
        before != linked.end()) {
        before->period.to = before->work.to;
        linkPeriodsToEarliestStart(linked);
        storePeriods(stored, linked);
    }
    passDatesOn();
    if (registersAutomatically()) {
        withdrawDocumentOf(deletedContract);
        // Applies when the first row was deleted and others remain, unless the employee or the
        // employment is itself being deleted.
        if (contractBeforeDeleted == 0 && !stored.empty() && !DeletingPracownik && !DeletingZatr)
            registerAgain(stored.front());
        if (!DeletingPracownik)
            deregisterWhereOthersEnd();
    }
    warnOfFixedTermLimits();
}

// The later contracts had none of their own, as the first one's held for them.
void ContractRemoval::registerAgain(const ContractRow &first) {
    const TableWalk allContracts(*UmPracaT);
    if (UmPracaT->Locate(u"X_I"_s, first.ide, {}, true))
        PDM->ZUSTDoRegister(UmPracaT[u"Kod_tytulu_ubezpieczenia"].AsString(), first.work.from, first.ide,
                            false, false);
}

void ContractRemoval::warnOfFixedTermLimits() const {
    bool tooMany = false;
    // This call also fills tooMany, so it must come before the second test. The row is already
    // gone, so both limits can only be warned about, independently of each other.
    if (PDM->GetOkresUmowyOkr(tooMany))
        WarningMsg(
            u"Sumaryczny okres umów na czas określony z wszystkich zatrudnień nadal przekracza 33 miesiące"_s);
    if (tooMany)
        WarningMsg(u"Ilość umów na czas określony z wszystkich zatrudnień nadal przekracza 3"_s);
}
