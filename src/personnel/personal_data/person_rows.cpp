#include "personnel/personal_data/person_rows.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "platform/system/window_messages.h"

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

// The sign keeps the numbers of candidates apart from those of employees.
void giveNewRowToCandidate(RADOTable &table) {
    if (belongsToCandidates(table))
        table[u"X_IPracownik"].SetAsInteger(-PDM->RekrutT[u"X_I"].AsInteger());
}

void announceChangeOfPerson(TDataSet &table) {
    constexpr int changeBeginsMessage = 1622;
    if (const int window = static_cast<RADOTable &>(table)._LFormHandle2)
        sendWindowMessage(window, changeBeginsMessage);
}
