#include "hr/registers/examinations.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "payroll/definition_tables.h"
#include "tables/description/create_sql.h"
#include "tables/description/upkeep.h"
#include "tables/row_by_key.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int basicExamination = 0; // Tag

// The columns of hazards that older databases lack.
constexpr struct {
    QStringView factor;
    std::initializer_list<QStringView> properties;
} laterHazards[] = {
    {u"czynnchem4", {u"czy", u"nazwa", u"czas", u"pomiary"}},
    {u"czynnchem5", {u"czy", u"nazwa", u"czas", u"pomiary"}},
    {u"czynnchem6", {u"czy", u"nazwa", u"czas", u"pomiary"}},
    {u"gruzlica", {u"czy", u"pomiary"}},
    {u"kzm", {u"czy", u"pomiary"}},
    {u"Borrelia", {u"czy", u"pomiary"}},
    {u"promwidz", {u"czy", u"czas", u"pomiary"}},
    {u"organizacja", {u"czy"}},
    {u"maszyny_pojazdy", {u"czy", u"pomiary"}},
    {u"kierowanie_pojazdy", {u"czy", u"pomiary"}},
    {u"inne_niebezpieczne", {u"czy", u"pomiary"}},
    {u"inne_uciazliwe", {u"czy", u"pomiary"}},
    {u"nie_wystepuja", {u"czy", u"pomiary"}},
    {u"wysokosc", {u"opis"}},
};

} // namespace

Examinations::Examinations() {
    bindExaminationKinds();
    ZestawBadanT->BeforeOpen = handler(this, &Examinations::ZestawBadanTBeforeOpen);
    ZestawBadanT->OnNewRecord = handler(this, &Examinations::ZestawBadanTNewRecord);
}

// --- Kinds

void Examinations::bindExaminationKinds() {
    RodzajeBadanT->BeforeInsert = RodzajeBadanT->BeforeDelete = refuseSilently;
    RodzajeBadanT->AfterOpen = handler(this, &Examinations::RodzajeBadanTAfterOpen);
    RodzajeBadanT->BeforeEdit = [this](TDataSet &) {
        if (RodzajeBadanT[u"Tag"].AsInteger() == basicExamination)
            Lib::RaiseException(u"Nie wolno zmieniać badań \"Podstawowe\""_s);
    };
    RodzajeBadanT[u"Tag"].OnValidate = [](TField &) {
        Lib::RaiseException(u"Nie wolno zmieniać wartości tego pola"_s);
    };
}

// A host finds an empty register as it is.
void Examinations::RodzajeBadanTAfterOpen() {
    if (MainVar::mainDLL || !RodzajeBadanT->IsEmpty())
        return;
    changeRows(tables::insertFirstRows(*tables::findTable(RodzajeBadanT->TableName)));
    showChanges(*RodzajeBadanT);
}

TSI Examinations::examinationKinds() const {
    constexpr int known = 8;
    TSI kinds{.FieldName = u"Rodzaj"_s, .Texts = {}, .Values = {}};
    for (const TDataSet &row : selectRows(
             u"SELECT TOP %1 [Nazwa], [Tag] FROM RODZBADAN WITH (NOLOCK) ORDER BY [X_I]"_s.arg(known))) {
        kinds.Texts += row[u"Nazwa"].AsString();
        kinds.Values.push_back(row[u"Tag"].AsInteger());
    }
    return kinds;
}

// --- Sets of hazards

void Examinations::ZestawBadanTBeforeOpen() {
    for (const auto &[factor, properties] : laterHazards)
        for (const QStringView property : properties)
            upkeep::addColumn(*ZestawBadanT, u"B_%1_%2"_s.arg(factor, property));
}

// No exposure yet: midnight of some day.
void Examinations::ZestawBadanTNewRecord() {
    for (TField *field : ZestawBadanT->Fields())
        if (field->FieldName.endsWith(u"_czas") && field->FieldName != u"B_promwidz_czas")
            field->SetAsDateTime(today());
}

int Examinations::DajZestawBadanWgAktualnegoStanowiska(TDateTime data) {
    const int position = BDM->DajAktualneStanowisko(data);
    return position == 0
               ? 0
               : valueByKey(u"SELECT [X_IZestawBadan] FROM STANOW WITH (NOLOCK)"_s, position).toInt();
}
