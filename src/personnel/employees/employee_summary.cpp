#include "personnel/employees/employee_summary.h"

#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/employments/employment_spans.h"
#include "personnel/personnel_module.h"
#include "tables/description/field_rules.h"
#include "tables/master_of_rows.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

using SummaryValues = std::vector<std::pair<TField *, Variant>>;

// From the server: ZatrT may stand behind a filter, or be in the middle of an edit. The main one comes first.
std::unique_ptr<TADOQuery> storedEmploymentsOf(int employee) {
    return selectRows(
        u"SELECT [Od], [Do], [ZOd], [ZDo], [BOd], [BDo], [Typ_umowy], [X_IDzial], [X_IStanowisko], "
        u"[X_IOddzial], [X_IZespol], [X_IJednostka], [X_IPracodawcy], [X_IKalendarz], [NrKartyRCP], "
        u"[X_IPrzelozony] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [AktZatrudnienie]=1 "
        u"ORDER BY [X_Default] DESC, [X_I]"_s,
        {{u"Employee"_s, employee}});
}

void addSpan(SummaryValues &values, TField &from, TField &to, ContractSpan span) {
    values.emplace_back(&from, dateOrNull(span.from));
    values.emplace_back(&to, dateOrNull(span.to));
}

void addDates(SummaryValues &values, TDataSet &employments) {
    std::vector<ContractSpan> employed, civil, cooperating;
    for (employments.First(); !employments.Eof(); employments.Next()) {
        employed.push_back({employments[u"Od"].AsDateTime(), employments[u"Do"].AsDateTime()});
        civil.push_back({employments[u"ZOd"].AsDateTime(), employments[u"ZDo"].AsDateTime()});
        cooperating.push_back({employments[u"BOd"].AsDateTime(), employments[u"BDo"].AsDateTime()});
    }
    addSpan(values, PDM->PracownikT[u"Data_zatrudnienia"], PDM->PracownikT[u"Data_zwolnienia"],
            outermostDaysOrOpen(employed));
    addSpan(values, PDM->PracownikT[u"ZOd"], PDM->PracownikT[u"ZDo"], outermostDays(civil));
    addSpan(values, PDM->PracownikT[u"BOd"], PDM->PracownikT[u"BDo"], outermostDays(cooperating));
}

bool haveAllEnded(TDataSet &employments) {
    for (employments.First(); !employments.Eof(); employments.Next())
        if (employments[u"Typ_umowy"].AsInteger() != tuZakonczenie && !employments[u"Od"].IsNull())
            return false;
    return true;
}

void addPlace(SummaryValues &values, TDataSet &employments) {
    const struct {
        TField &key, &order;
        RADOTable *library;
    } units[] = {
        {PDM->PracownikT[u"X_IDzial"], PDM->PracownikT[u"X_JDzial"], PDM->LkDzialT},
        {PDM->PracownikT[u"X_IStanowisko"], PDM->PracownikT[u"X_JStanowisko"], BDM->LkStanowiskaT},
        {PDM->PracownikT[u"X_IOddzial"], PDM->PracownikT[u"X_JOddzial"], BDM->LkOddzialT},
        {PDM->PracownikT[u"X_IZespol"], PDM->PracownikT[u"X_JZespol"], BDM->LkZespolT},
        {PDM->PracownikT[u"X_IJednostka"], PDM->PracownikT[u"X_JJednostka"], BDM->LkJednostkaT},
        {PDM->PracownikT[u"X_IPracodawcy"], PDM->PracownikT[u"X_JPracodawcy"], BDM->LkPracodawcyT},
    };
    employments.First();
    for (const auto &[key, order, library] : units) {
        const int unit = employments.FieldByName(key.FieldName).AsInteger();
        values.emplace_back(&key, unit);
        values.emplace_back(&order, unit == 0 ? 0 : library->Lookup(u"X_I"_s, unit, u"X_J"_s, true).toInt());
    }
    values.emplace_back(&PDM->PracownikT[u"X_IKalendarz"], employments[u"X_IKalendarz"].AsInteger());
    values.emplace_back(&PDM->PracownikT[u"NrKartyRCP"], employments[u"NrKartyRCP"].AsString());
    values.emplace_back(&PDM->PracownikT[u"X_IPrzelozony"], employments[u"X_IPrzelozony"].AsInteger());
    values.emplace_back(&PDM->PracownikT[u"X_AktZRecCount"], employments.RecordCount());
    values.emplace_back(&PDM->PracownikT[u"Zwolniony"], haveAllEnded(employments));
}

} // namespace

void EmployeeSummary::UpdatePracownikDates() {
    if (!umChangedDates && !zatrudnienieHasChanged)
        return;
    ZatrT->_Requery(false, true, true); // one of them may have gone to the history, or come back from it
    ZatrT->SendMessage(DM->PPMainHandle, employeeChangedMessage);
    storeSummary(datesPart);
}

void EmployeeSummary::UpdatePracownikDzial() { storeSummary(placePart); }

void EmployeeSummary::updateEmployeeSummary() { storeSummary(datesPart | placePart); }

void EmployeeSummary::storeSummary(int parts) {
    if (parts & datesPart)
        umChangedDates = zatrudnienieHasChanged = false;
    const int employee = PracownikT[u"X_I"].AsInteger();
    // The second: a host keeps the details from following, and the change was somebody else's.
    if (employee == 0 || (!ZatrT->IsEmpty() && masterOfRows(*ZatrT) != employee))
        return;
    const auto employments = storedEmploymentsOf(employee);
    SummaryValues values;
    if (parts & datesPart)
        addDates(values, *employments);
    if (parts & placePart)
        addPlace(values, *employments);

    PracownikT->_Refresh(false, false); // a row that is behind might only seem to be right
    std::erase_if(values, [](const auto &entry) { return entry.first->Value() == entry.second; });
    if (values.empty() || PracownikT[u"X_I"].AsInteger() != employee)
        return;
    changeQuietly(*PracownikT, [&] {
        for (const auto &[field, value] : values)
            field->SetValue(value);
    });
}
