/*
 * Gives new events and documents of employees their starting values and opens the bin of employees
 * for reading alone. The bin takes its filter from the list of employees, so PDM must exist before
 * it opens.
 */
#include "hr/registers/employee_events.h"

#include "foundation/code_fields.h"
#include "foundation/main_var.h"
#include "payroll/definition_tables.h"
#include "personnel/employees/full_names.h"
#include "personnel/personnel_module.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

EmployeeEvents::EmployeeEvents() {
    tblEwidZdarz->OnNewRecord = [](TDataSet &event) { event[u"Data"].SetAsDateTime(MainVar::mainCurDate); };
    tblEwidZdarz[u"X_IZdarzenia"].OnChange = [this](TField &kind) {
        // The description of the kind is offered just while the event is new, so a stored text
        // survives a change of kind. In a new event another kind replaces the text, unless no such
        // kind is found.
        if (tblEwidZdarz->State() != TDataSetState::Insert)
            return;
        if (const auto description =
                findValue(u"SELECT [Opis] FROM ZDARZ WHERE [X_I]=:Kind"_s, {{u"Kind"_s, kind.AsInteger()}}))
            WriteMemoField(description->toString(), tblEwidZdarz[u"Opis"]);
    };

    PracDocT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*PracDocT); };
    PracDocT->OnNewRecord =
        newRow({.usually = [](TDataSet &document) { document[u"Teczka"].SetAsInteger(0); },
                .always = [](TDataSet &document) { document[u"Data"].SetAsDateTime(MainVar::mainCurDate); }});

    // Who may not see an employee doesn't see him in the bin either.
    PracKoszT->BeforeOpen = [this](TDataSet &) {
        // The filter is copied at each opening, so a later change in PracownikT reaches the bin
        // when it is next opened.
        PracKoszT->RFilter = PDM->PracownikT->RFilter;
        if (MainVar::mainFieldEncryption)
            PracKoszT[u"Nazwisko_Imie"].Origin = decodedFullName(*PracKoszT);
    };
    PracKoszT->BeforeInsert = PracKoszT->BeforeEdit = PracKoszT->BeforeDelete = refuseSilently;
}
