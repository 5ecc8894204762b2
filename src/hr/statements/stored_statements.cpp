#include "hr/statements/stored_statements.h"

#include "payroll/definition_tables.h"
#include "tables/upkeep.h"

using namespace Qt::StringLiterals;

StoredStatements::StoredStatements() {
    for (RADOTable *definitions : {tblZestGrp, tblLkMakiety})
        definitions->BeforeOpen = [definitions](TDataSet &) { placeDefinitions(*definitions); };

    tblZestawienia->BeforeOpen = [this](TDataSet &) {
        placeDefinitions(*tblZestawienia);
        upkeep::addColumns(*tblZestawienia, {u"RODZAJ", u"ICON", u"WIZZ", u"CHANGED"});
    };
    tblZestawienia->AfterOpen = [this](TDataSet &) { tblRightsZest->Reopen(); };
}
