#include "personnel/civil_contracts/own_employee_notes.h"

#include "personnel/employments/days_employed.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

QString selectNotes(bool ofMandates) {
    return u"SELECT %1 AS Mandate,C.[X_I],C.[Data_rozpoczecia_pracy],C.[Pracownik_wlasny] "
           u"FROM HISTORIA H JOIN %2 C ON C.[X_IHistoria]=H.[X_I] WHERE H.[X_IPracownik]=:Employee"_s.arg(
               ofMandates ? u"1" : u"0", ofMandates ? u"UMZLEC" : u"UMDZIELO");
}

struct Proposal {
    const RADOTable *contracts = nullptr;
    int change = 0; // the insert that it belongs to
    bool isOwn = false;
    friend bool operator==(const Proposal &, const Proposal &) = default;
};
Proposal latestProposal;

} // namespace

OwnEmployeeNotes::OwnEmployeeNotes(int employee) : employee(employee) {
    DaysEmployed employed(employee);
    const auto contracts =
        selectRows(selectNotes(true) + u" UNION ALL "_s + selectNotes(false), {{u"Employee"_s, employee}});
    for (const TDataSet &row = *contracts; !row.Eof(); contracts->Next()) {
        const Note note = {.isMandate = row.FieldByName(u"Mandate").AsInteger() != 0,
                           .isOwn = row[u"Pracownik_wlasny"].AsBoolean(),
                           .contract = row[u"X_I"].AsInteger(),
                           .start = row[u"Data_rozpoczecia_pracy"].AsDateTime()};
        if (note.start != 0 && note.isOwn == employed.include(note.start))
            notes.push_back(note);
    }
}

void OwnEmployeeNotes::follow() const {
    DaysEmployed employed(employee);
    for (const Note &note : notes) {
        if (employed.include(note.start) == note.isOwn)
            continue;
        RADOTable &contracts = note.isMandate ? *PDM->UmZlecT : *PDM->UmDzieloT;
        if (contracts.Editing() && contracts[u"X_I"].AsInteger() == note.contract) {
            contracts[u"Pracownik_wlasny"].SetAsBoolean(!note.isOwn); // the post is the user's
            continue;
        }
        updateRow(contracts, note.contract, {{u"Pracownik_wlasny"_s, !note.isOwn}});
        showChanges(contracts);
    }
}

bool proposeOwnEmployee(const RADOTable &contract) {
    const bool isOwn = DaysEmployed(PDM->PracownikT[u"X_I"].AsInteger())
                           .include(contract[u"Data_rozpoczecia_pracy"].AsDateTime());
    latestProposal = {&contract, contract.ChangesBegun, isOwn};
    return isOwn;
}

void renewProposedNote(RADOTable &contract) {
    TField &note = contract[u"Pracownik_wlasny"];
    if (contract.State() == TDataSetState::Insert &&
        latestProposal == Proposal{&contract, contract.ChangesBegun, note.AsBoolean()})
        note.SetAsBoolean(proposeOwnEmployee(contract));
}
