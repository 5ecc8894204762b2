#include "legacy/data/assessment_keys.h"

#include "platform/system/exception.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

bool areNumberedByServer() {
    return selectRows(u"SELECT [X_I] FROM OCENA WHERE 0=1"_s)->FieldDefs[0].DataType == TFieldType::AutoInc;
}

} // namespace

// No server changes the column itself.
void numberAssessmentsByProgram(RADOTable &assessments) {
    const bool upkeepIsDue = assessments.FieldType(u"X_I"_s) != TFieldType::Unknown;
    if (!upkeepIsDue || !areNumberedByServer())
        return;
    inTransaction(companyDatabase, [&] {
        assessments._ExecSQL(u"ALTER TABLE OCENA ADD [TmpX_I] int NOT NULL DEFAULT 0"_s);
        assessments._ExecSQL(u"UPDATE OCENA SET [TmpX_I]=[X_I]"_s);
        const bool keyIsFree = assessments.DropPrimaryKey();
        assessments._ExecSQL(u"ALTER TABLE OCENA DROP COLUMN [X_I]"_s);
        assessments._ExecSQL(u"ALTER TABLE OCENA ADD [X_I] int NOT NULL DEFAULT 0"_s);
        assessments._ExecSQL(u"UPDATE OCENA SET [X_I]=[TmpX_I]"_s);
        if (!keyIsFree || !assessments.AddPrimaryKey(u"X_I"_s) || !assessments.DropField(u"TmpX_I"_s, false))
            throw DatabaseError(u"The key of OCENA can't be changed"_s);
    });
}
