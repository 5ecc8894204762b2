#include "interface/r_api_editing.h"
#include "interface/r_api_tables.h"
#include "interface/table_handles.h"
#include "modules/session.h"
#include "personnel/personnel_module.h"
#include "tables/rado_buffer.h"

using namespace Qt::StringLiterals;
using namespace RApi;

TEST_F(Session, ACopyHasWhatWasChosenForItsOriginal) {
    const struct {
        QString table;
        QStringView column;
        Variant chosen;
    } cases[] = {
        {u"KALENDARZE"_s, u"DZIEN", 7.0}, // hours, by which leave of part-timers counts
        {u"KALENDARZE"_s, u"PierwszyOkrRozl", Variant::dateTime(45000)},
        {u"REJESTRY LIST PŁAC"_s, u"Uklad_numeru", u"#/MM/RR"_s},
        {u"REJESTRY UMÓW"_s, u"Mies", true},
        {u"SKŁADNIKI"_s, u"Prec", 0},
        {u"STAŻE"_s, u"CIAGLY", true},
    };
    for (const auto &[name, column, chosen] : cases) {
        RADOTable &table = *GetTable(OpenTable(name, false));
        table.Insert();
        TField &field = table.FieldByName(column);
        field.SetValue(chosen);
        const QString inOriginal = field.AsString();
        table.Buffer->SaveRecord();
        table.Cancel();
        table._FromBufInsert = true;
        table.Insert();
        EXPECT_EQ(field.AsString(), inOriginal)
            << name.toStdString() << ' ' << column.toString().toStdString();
        table.Cancel();
    }
}

// Its original may have been paid elsewhere, as everything was before the firm used the program.
TEST_F(Session, ACopyIsForTheNextPayList) {
    OpenTable(u"PRACOWNICY"_s, false);
    PDM->PracownikT->Insert();
    PDM->PracownikT[u"Nazwisko"].SetAsString(u"Żak"_s);
    PDM->PracownikT[u"Imie"].SetAsString(u"Ewa"_s);
    PDM->PracownikT->Post();
    const struct {
        QString table;
        QStringView column;
    } cases[] = {
        {u"KARTA URLOPOWA"_s, u"WYPL_NA_KOL_L"},
        {u"KARTA ZASIŁKOWA"_s, u"WYPL_NA_KOL_L"},
        {u"KARY I NAGRODY"_s, u"WYPL_NA_KOL_L"},
        {u"EWIDENCJA ZFŚS"_s, u"WYPL_NA_KOL_L"},
        {u"EWIDENCJA AKORDU"_s, u"WYPL_NA_KOL"},
        {u"POZYCJE WKŁADÓW"_s, u"WKOL"},
        {u"UMOWY ORG.STANOWIĄCYCH"_s, u"Wyplacic_na_kolej_liscie"},
    };
    for (const auto &[name, column] : cases) {
        RADOTable &table = *GetTable(OpenTable(name, false));
        table.Insert();
        table.FieldByName(column).SetAsBoolean(false);
        table.Buffer->SaveRecord();
        table.Cancel();
        table._FromBufInsert = true;
        table.Insert();
        EXPECT_TRUE(table.FieldByName(column).AsBoolean()) << name.toStdString();
        table.Cancel();
    }
}
