/*
 * Prepares the table of templates at opening, fills a new template with starting values and
 * refuses an incomplete one before it is posted. The starting values stand in tables of column
 * names, so a further column needs just a row there. They leave the required choices open, so a
 * new template can't be posted until these are made.
 */
#include "payroll/lists/list_templates.h"

#include "foundation/main_var.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

struct StartValue {
    QStringView column;
    int value;
};
// So 0 means the next month, 1 the same and 2 the one before.
constexpr int sameMonth = 1, lastDay = 31; // codes of months count from the next one back
constexpr StartValue startValues[] = {
    {u"X_IOddzialOd", 0},
    {u"X_IOddzialDo", 0},
    {u"X_IDzialOd", 0},
    {u"X_IDzialDo", 0},
    {u"X_IZespolOd", 0},
    {u"X_IZespolDo", 0},
    {u"X_IGrupa", 0},
    {u"DzienWyplaty", lastDay},
    {u"MiesWyplaty", sameMonth},
    {u"DzienWynagrOd", 1},
    {u"DzienWynagrDo", lastDay},
    {u"DzienNieobOd", 1},
    {u"DzienNieobDo", lastDay},
    {u"MiesWynagrOd", sameMonth},
    {u"MiesWynagrDo", sameMonth},
    {u"MiesNieobOd", sameMonth},
    {u"MiesNieobDo", sameMonth},
    {u"MiesKartoteki", sameMonth},
};

constexpr QStringView switchedOn[] = {u"UmPraca", u"InsertPrac", u"CountPrac"};
// Written as false rather than left without a value. With Przel off, checkTemplate doesn't ask a
// new template for a bank account.
constexpr QStringView switchedOff[] = {u"UmZlec",      u"UmDzielo", u"UmOrg",     u"UmPrakt", u"ZUS",
                                       u"Socj",        u"Rycz",     u"Clear",     u"Sel",     u"NoZeroUmowy",
                                       u"DefZatrOnly", u"Multiple", u"OtherList", u"Print",   u"Przel"};

// Checked in this order, and the first column with 0 ends the post with its text. None of them is
// among startValues.
constexpr std::pair<QStringView, QStringView> requiredColumns[] = {
    {u"X_IGrupaSzabl", u"Brak zestawu szablonów"},
    {u"X_IDefList", u"Brak definicji listy"},
    {u"X_IRejestr", u"Brak rejestru listy"},
    {u"X_IRodzaj", u"Brak rodzaju listy"},
};

void checkTemplate(TDataSet &row) {
    for (const auto &[column, refusal] : requiredColumns)
        if (row.FieldByName(column).AsInteger() == 0)
            throw Exception(refusal.toString());
    // An account is demanded just of templates with Przel set; others may keep 0.
    if (row[u"Przel"].AsBoolean() && row[u"X_IBankAcc"].AsInteger() == 0)
        throw Exception(u"Brak rachunku bankowego"_s);
}

} // namespace

ListTemplates::ListTemplates() {
    SzablonT->BeforeOpen = handler(this, &ListTemplates::SzablonTBeforeOpen);
    SzablonT->OnNewRecord = newRow({.usually = handler(this, &ListTemplates::SzablonTNewRecord)});
    SzablonT->BeforePost = checkTemplate;
}

void ListTemplates::SzablonTBeforeOpen() {
    // Filled in the one opening that adds the column. Later openings leave X_J alone, so values
    // changed since then aren't overwritten.
    if (upkeep::addColumn(*SzablonT, u"X_J"))
        changeRows(databaseOf(*SzablonT), u"UPDATE SZABLON SET [X_J]=[X_I]"_s);
    if (MainVar::mainExDzial)
        SzablonT->SetSmallIntValTables(u"Order"_s, {u"Nazwisko i imię"_s, u"Identyfikator"_s,
                                                    u"Oddział/Nazwisko"_s, u"Oddział/Identyfikator"_s,
                                                    u"Dział/Nazwisko"_s, u"Dział/Identyfikator"_s,
                                                    u"Zespół/Nazwisko"_s, u"Zespół/Identyfikator"_s});
}

void ListTemplates::SzablonTNewRecord() {
    // FieldByName looks each column up at run time: a name in these tables that SzablonT lacks
    // shows up when a template is added, not when the program is built.
    for (const auto &[column, value] : startValues)
        SzablonT->FieldByName(column).SetAsInteger(value);
    for (const QStringView column : switchedOn)
        SzablonT->FieldByName(column).SetAsBoolean(true);
    for (const QStringView column : switchedOff)
        SzablonT->FieldByName(column).SetAsBoolean(false);
}
