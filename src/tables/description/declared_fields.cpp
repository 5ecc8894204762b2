/*
 * Turns a described row into a live field of a dataset, and translates between column types and
 * field types. Both declareField overloads let addField create the field, gather its code texts
 * with codesOf and have showAsWords attach the handlers that turn numbers into words and back.
 * They differ in where the handlers find the codes: a plain dataset's handlers carry them, those
 * of a RADOTable ask the table first.
 */
#include "tables/description/declared_fields.h"

#include "foundation/code_fields.h"
#include "tables/field_crypt.h"
#include "tables/rado_table.h"

using tables::Type;

namespace {

// The first row of a column's type gives the type of its field.
constexpr std::pair<Type, TFieldType> fieldTypes[] = {
    {Type::string, TFieldType::String},     {Type::wideString, TFieldType::WideString},
    {Type::memo, TFieldType::Memo},         {Type::wideMemo, TFieldType::WideMemo},
    {Type::smallint, TFieldType::SmallInt}, {Type::integer, TFieldType::Integer},
    {Type::identity, TFieldType::AutoInc},  {Type::boolean, TFieldType::Boolean},
    {Type::real, TFieldType::Float},        {Type::currency, TFieldType::Currency},
    {Type::currency, TFieldType::BCD},      {Type::date, TFieldType::Date},
    {Type::time, TFieldType::Time},         {Type::dateTime, TFieldType::DateTime},
    {Type::bytes, TFieldType::Bytes},       {Type::picture, TFieldType::Graphic},
};

// Values stays empty when no code has a number of its own, and showAsWords then counts by
// position. In a mixed list a code without a number takes its place: {u"a", {5, u"b"}} gives 0 and
// 5. As -1 marks such a code, it can't serve as a stored value.
TSI codesOf(const tables::Field &row) {
    TSI codes{.FieldName = row.name.toString()};
    const bool byPosition = std::ranges::all_of(
        row.codes, [](const tables::Code &code) { return code.value == tables::Code::byPosition; });
    for (const tables::Code &code : row.codes) {
        if (!byPosition)
            codes.Values.push_back(code.value == tables::Code::byPosition ? int(codes.Texts.size())
                                                                          : code.value);
        codes.Texts += code.text.toString();
    }
    return codes;
}

TField &addField(TDataSet &dataSet, const tables::Field &row) {
    TField &field = dataSet.AddField(fieldTypeOf(row.type), row.name.toString(), tables::sizeOf(row));
    field.Required = row.required;
    field.ReadOnly = row.readOnly || row.type == Type::identity;
    field.SetDisplayLabel(row.label.toString());
    field.DisplayFormat = row.format.toString();
    field.EditMask = row.mask.toString();
    field.Tag = row.tag | (row.encrypted ? codedFieldMark : 0);
    field.Origin = row.origin.toString();
    if (row.calculated)
        field.FieldKind = TFieldKind::Calculated;
    // Comes after the calculated case, so a row with both becomes a lookup.
    if (!row.lookup.result.isEmpty()) {
        field.FieldKind = TFieldKind::Lookup;
        field.KeyFields = row.lookup.key.toString();
        field.LookupKeyFields = row.lookup.column.toString();
        field.LookupResultField = row.lookup.result.toString();
    }
    return field;
}

} // namespace

// Takes the first match, so currency gives Currency and not BCD. The result is read without a
// check: a new Type needs its row in fieldTypes.
TFieldType fieldTypeOf(Type type) {
    return std::ranges::find(fieldTypes, type, &std::pair<Type, TFieldType>::first)->second;
}

// The reverse search reaches the second currency row too, so BCD leads back to currency.
std::optional<Type> columnTypeOfField(TFieldType type) {
    const auto *found = std::ranges::find(fieldTypes, type, &std::pair<Type, TFieldType>::second);
    return found == std::end(fieldTypes) ? std::nullopt : std::optional(found->first);
}

void showAsWords(TField &field, const std::function<const TSI *()> &currentCodes) {
    field.OnGetText = [=](TField &sender, QString &text, bool) {
        if (const TSI *codes = currentCodes())
            codes->Values.empty() ? SmallIntGetText(sender, text, codes->Texts)
                                  : ExtSmallIntGetText(sender, text, codes->Texts, codes->Values);
    };
    field.OnSetText = [=](TField &sender, const QString &text) {
        if (const TSI *codes = currentCodes())
            codes->Values.empty() ? SmallIntSetText(sender, text, codes->Texts)
                                  : ExtSmallIntSetText(sender, text, codes->Texts, codes->Values);
    };
}

TField &declareField(TDataSet &dataSet, const tables::Field &row) {
    TField &field = addField(dataSet, row);
    // The lambda owns the codes, so the pointer it returns is good as long as the handler that
    // holds it.
    if (row.codes.size() > 0)
        showAsWords(field, [codes = codesOf(row)] { return &codes; });
    return field;
}

TField &declareField(RADOTable &table, const tables::Field &row) {
    TField &field = addField(table, row);
    if (row.codes.size() == 0)
        return field;
    // The lambda below copies the codes, although declared is a reference, and so doesn't depend
    // on where DeclaredCodes keeps its elements. The table is captured by reference and must
    // outlive the handlers.
    const TSI &declared = table.DeclaredCodes.emplace_back(codesOf(row));
    showAsWords(field, [&table, declared] {
        const TSI *inForce = table.CodeTexts(declared.FieldName);
        return inForce ? inForce : &declared;
    });
    return field;
}
