#include "interface/r_api_tables.h"
#include "interface/table_handles.h"
#include "modules/session.h"

using namespace Qt::StringLiterals;

// Whatever the rules do around it, storing an employee must cost the same among ten thousand.
TEST_F(Session, StoringAnEmployeeReadsNobodyElse) {
    RADOTable &employees = *RApi::GetTable(RApi::OpenTable(u"PRACOWNICY"_s, false));
    RADOTable &twin = *RApi::GetTable(RApi::OpenIntTable(u"LkPracownikT"_s, false));
    const auto store = [&](const QString &surname) {
        employees[u"Nazwisko"].SetAsString(surname);
        employees[u"Imie"].SetAsString(u"Anna"_s);
        employees.Post();
        EXPECT_EQ(employees[u"Nazwisko_Imie"].AsString(), surname + u" Anna"_s);
        EXPECT_TRUE(twin.Locate(u"Nazwisko"_s, surname, {}, true));
    };
    employees.Insert();
    store(u"Pierwsza"_s); // opens the details, and brings their tables up to date

    QStringList readWhole;
    for (RADOTable *table : {&employees, &twin})
        table->OnRecordsetChangeComplete = [&, held = table->Recordset()](TADODataSet &read) mutable {
            if (std::exchange(held, read.Recordset()) != read.Recordset())
                readWhole += read.Name;
        };
    employees.Insert();
    store(u"Nowak"_s);
    employees.Edit();
    store(u"Kowalska"_s);
    employees.Requery();
    employees.OnRecordsetChangeComplete = twin.OnRecordsetChangeComplete = nullptr;
    EXPECT_EQ(readWhole, QStringList());
}
