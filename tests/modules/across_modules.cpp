#include "foundation/rx_memory_data.h"
#include "foundation/sql_helpers.h"
#include "hr/administration_module.h"
#include "interface/r_api_editing.h"
#include "interface/r_api_field_info.h"
#include "interface/r_api_fields.h"
#include "interface/r_api_tables.h"
#include "interface/table_handles.h"
#include "main/r_data.h"
#include "modules/session.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace RApi;

TEST_F(Session, AMemoryTableLooksIntoAnotherModule) {
    ExecQuery(u"INSERT INTO Zawod (Nazwa) VALUES ('zdun')"_s, true, 60);
    TRxMemoryData &vacancies = *BDM->memoryTable(u"VacatT");
    vacancies.Open();
    vacancies.Append();
    vacancies.FieldByName(u"IZawodu").SetAsInteger(1);
    vacancies.Post();
    EXPECT_EQ(vacancies.FieldByName(u"Zawod").AsString(), u"zdun"_s);
}

TEST_F(Session, ARowThatARuleMarksInsteadCountsAsDeleted) {
    ExecQuery(u"INSERT INTO Zawod (Nazwa) VALUES ('zdun'), ('kowal')"_s, true, 60);
    const int trades = OpenTableEx(u"ZAWODY"_s, false, u"[X_Sys]=0"_s);
    RADOTable &table = *GetTable(trades);
    table.BeforeDelete = [&](TDataSet &) {
        table.SetBooleanField(u"X_Sys"_s, true);
        table.Requery();
        throw MadeOtherwise();
    };
    for (int left : {1, 0}) {
        EXPECT_TRUE(TableDelete(trades));
        EXPECT_EQ(MainVar::mainLastError, QString());
        EXPECT_EQ(table.RecordCount(), left);
    }
}

TEST_F(Session, ALookupDoesNotShowAHiddenColumn) {
    const int users = OpenTable(u"UŻYTKOWNICY"_s, false);
    QString group;
    EXPECT_TRUE(GetTableFieldAsString(users, u"Grupa"_s, group));
    RDM->RightsT->ColumnRights = {{.FieldName = u"NAZWA"_s, .Hidden = true}};
    EXPECT_FALSE(GetTableFieldAsString(users, u"Grupa"_s, group));
}

TEST_F(Session, ACodedColumnIsDecodedInTheHostsStatement) {
    const QScopedValueRollback coding(MainVar::mainFieldEncryption, true);
    QString item;
    GetEncryptedField(u"dbo."_s, u"Pesel"_s, u"P"_s, 11, item);
    EXPECT_EQ(item, u"(%1) AS P"_s.arg(DecodeFieldSQL(u"dbo."_s, u"Pesel"_s, 11)));
}
