/*
 * Handlers place the tables of statements before they open and keep the dependent ones in step:
 * opening the statements reopens their rights, and deleting a statement first deletes its actions.
 */
#include "hr/statements/stored_statements.h"

#include "payroll/definition_tables.h"
#include "tables/description/upkeep.h"

StoredStatements::StoredStatements() {
    // The pointer is captured by value, so each handler keeps its own table after the loop.
    for (RADOTable *definitions : {tblZestGrp, tblLkMakiety})
        definitions->BeforeOpen = [definitions](TDataSet &) { placeDefinitions(*definitions); };
    bindStatements();

    tblRightsZest->BeforeOpen = [this](TDataSet &) { placeDefinitions(*tblRightsZest, tblZestawienia); };
    tblRightsZest->OnNewRecord = [](TDataSet &right) { right[u"RODZAJ"].SetAsInteger(rightToStatement); };

    tblActZest->BeforeOpen = [this](TDataSet &) {
        // The table has to be placed first, so that CreateTable works on it there.
        placeDefinitions(*tblActZest, tblZestawienia);
        tblActZest->CreateTable(false);
    };
}

void StoredStatements::bindStatements() {
    tblZestawienia->BeforeOpen = [this](TDataSet &) {
        placeDefinitions(*tblZestawienia);
        upkeep::addColumns(*tblZestawienia);
    };
    tblZestawienia->AfterOpen = [this](TDataSet &) { tblRightsZest->Reopen(); };
    // Only an empty title follows the name; one that is already filled stays when the name
    // changes.
    tblZestawienia[u"NAZWA"].OnChange = [this](TField &name) {
        if (TField &title = tblZestawienia[u"TYTUL"]; title.AsString().isEmpty())
            title.SetAsString(name.AsString());
    };
    tblZestawienia->BeforeDelete = [this](TDataSet &) { deleteRowsOfMaster(*tblActZest); };
}
