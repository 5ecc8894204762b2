#include "personnel/personal_data/person_rows.h"

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"

#include <algorithm>

using namespace Qt::StringLiterals;

bool openAsRowOfPerson(RADOTable &table) {
    table.DoHistory = MainVar::mainHistory;
    return !MainVar::mainGroupOnly;
}

void addHistoryGroup(RADOTable &table, int group, const QString &title, const QStringList &fields) {
    for (const QString &field : fields)
        table.AddHistoryField(field, group);
    table.AddFieldGroup(title);
}

bool belongsToCandidates(const RADOTable &table) { return table.MasterSource() == PDM->RekrutS; }

namespace {

// Of these registers each employee has one row.
void withoutFiltersOfHosts(const std::function<void()> &work) {
    std::vector<RADOTable *> shown;
    const Finally filtersAgain([&shown] {
        for (RADOTable *table : shown)
            table->RestoreFilter();
    });
    // What is being edited is in sight, and another filter would end the edit.
    for (RADOTable *table :
         {PDM->PracDaneT, PDM->AdresT, PDM->RachunkiT, PDM->UbezpieczeniaT, PDM->UST, PDM->POdliczT})
        if (table->Active() && !table->Editing()) {
            table->SetFilter({}, {});
            shown.push_back(table);
        }
    work();
}

} // namespace

void withRowsOfEmployee(const std::function<void()> &work) {
    const RADOTable *const personal[] = {PDM->PracDaneT, PDM->AdresT};
    if (std::ranges::none_of(personal, [](const RADOTable *table) { return belongsToCandidates(*table); }))
        return withoutFiltersOfHosts(work);
    if (std::ranges::any_of(personal, &RADOTable::Editing)) // the change would be lost
        throw Exception(u"Najpierw zapisz dane kandydata"_s);
    PDM->linkPersonalRowsToCandidates(false);
    const Finally candidatesAgain([] { PDM->linkPersonalRowsToCandidates(true); });
    withoutFiltersOfHosts(work);
}

// The sign keeps the numbers of candidates apart from those of employees.
void giveNewRowToCandidate(RADOTable &table) {
    if (belongsToCandidates(table))
        table[u"X_IPracownik"].SetAsInteger(-PDM->RekrutT[u"X_I"].AsInteger());
}

void announceChangeOfPerson(TDataSet &table) {
    if (const int window = static_cast<RADOTable &>(table)._LFormHandle2)
        sendWindowMessage(window, changeBeginsMessage);
}
