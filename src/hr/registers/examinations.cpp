/*
 * The constructor hangs handlers on two tables. RodzajeBadanT refuses inserted and deleted rows,
 * guards its basic kind and gets its first rows when it opens empty, while ZestawBadanT has its
 * columns completed before it opens and its time fields filled in a new row. The two lookups read
 * with SQL of their own, whatever row these tables stand on.
 */
#include "hr/registers/examinations.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "payroll/definition_tables.h"
#include "tables/description/create_sql.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int basicExamination = 0; // Tag

} // namespace

Examinations::Examinations() {
    bindExaminationKinds();
    ZestawBadanT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*ZestawBadanT); };
    ZestawBadanT->OnNewRecord = handler(this, &Examinations::ZestawBadanTNewRecord);
}

// --- Kinds

void Examinations::bindExaminationKinds() {
    // With inserting refused here, the first rows can't be added through this table, so
    // RodzajeBadanTAfterOpen stores them with a statement.
    RodzajeBadanT->BeforeInsert = RodzajeBadanT->BeforeDelete = refuseSilently;
    RodzajeBadanT->AfterOpen = handler(this, &Examinations::RodzajeBadanTAfterOpen);
    RodzajeBadanT->BeforeEdit = [this](TDataSet &) {
        if (RodzajeBadanT[u"Tag"].AsInteger() == basicExamination)
            Lib::RaiseException(u"Nie wolno zmieniać badań \"Podstawowe\""_s);
    };
    // Examinations store this code, so a changed one would part them from their kind.
    RodzajeBadanT[u"Tag"].OnValidate = [](TField &) {
        Lib::RaiseException(u"Nie wolno zmieniać wartości tego pola"_s);
    };
}

// A host finds an empty register as it is.
void Examinations::RodzajeBadanTAfterOpen() {
    if (MainVar::mainDLL || !RodzajeBadanT->IsEmpty())
        return;
    // The statement goes past the open table, which shows the new rows only after showChanges.
    changeRows(tables::insertFirstRows(*tables::findTable(RodzajeBadanT->TableName)));
    showChanges(*RodzajeBadanT);
}

TSI Examinations::examinationKinds() const {
    constexpr int known = 8;
    TSI kinds{.FieldName = u"Rodzaj"_s, .Texts = {}, .Values = {}};
    // Only the first eight kinds by key are listed. Text and code are added together, so equal
    // places in both lists belong to one kind.
    for (const TDataSet &row : selectRows(
             u"SELECT TOP %1 [Nazwa], [Tag] FROM RODZBADAN WITH (NOLOCK) ORDER BY [X_I]"_s.arg(known))) {
        kinds.Texts += row[u"Nazwa"].AsString();
        kinds.Values.push_back(row[u"Tag"].AsInteger());
    }
    return kinds;
}

// --- Sets of hazards

// No exposure yet: midnight of some day.
void Examinations::ZestawBadanTNewRecord() {
    for (TField *field : ZestawBadanT->Fields())
        if (field->FieldName.endsWith(u"_czas") && field->FieldName != u"B_promwidz_czas")
            field->SetAsDateTime(today());
}

int Examinations::DajZestawBadanWgAktualnegoStanowiska(TDateTime data) {
    // Without a position no query is made. A position that has no set gives 0 as well.
    const int position = BDM->DajAktualneStanowisko(data);
    return position == 0
               ? 0
               : valueByKey(u"SELECT [X_IZestawBadan] FROM STANOW WITH (NOLOCK)"_s, position).toInt();
}
