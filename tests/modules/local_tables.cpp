#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "main/r_data.h"
#include "modules/session.h"
#include "tables/description/table_data.h"

using namespace Qt::StringLiterals;

namespace {

// Its columns with their types, and the number of its rows.
QStringList shapeOf(const QString &table, bool common) {
    QStringList shape;
    for (auto rows =
             ParseSQL(u"SELECT name, xtype, length FROM syscolumns WHERE id=OBJECT_ID(:Name) ORDER BY 1"_s,
                      {{u"Name"_s, table}}, common, 60);
         !rows->Eof(); rows->Next())
        for (const TField *fact : rows->Fields())
            shape += fact->AsString().toUpper();
    return shape << ParseSQL(u"SELECT COUNT(*) FROM "_s + bracketed(table), common, 60)
                        ->Fields()
                        .front()
                        ->AsString();
}

} // namespace

TEST_F(Session, AFirmWithOwnDefinitionsAndRightsGetsAFaithfulCopyOfEachTable) {
    ExecQuery(u"UPDATE FIRM SET [LocalDef]=1, [LocalRights]=1"_s, true, 60);
    DM->FirmT->Requery();
    ASSERT_TRUE(RApi::ConnectDaneX(1)) << MainVar::mainLastError.toStdString();
    EXPECT_FALSE(RDM->TbRightsT->_Bin);

    for (RADOTable *table : tablesOfAllModules()) {
        const tables::Table *stored = tables::findTable(table->TableName);
        if (!stored || stored->database != tables::Database::either)
            continue;
        SCOPED_TRACE(table->Name.toStdString());
        table->Close();
        ASSERT_NO_THROW(DM->MakeLocalTable(*table));
        EXPECT_FALSE(table->_Bin);
        EXPECT_EQ(shapeOf(table->TableName, false), shapeOf(table->TableName, true));
    }
}
