#include "tables/declared_fields.h"

#include "foundation/code_fields.h"
#include "tables/rado_table.h"

using tables::Type;

namespace {

constexpr int encryptedMark = 8;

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

// The handlers ask for the codes at every call, and work on any field that is handed to them.
void showAsWords(TField &field, const std::function<TSI()> &currentCodes) {
    field.OnGetText = [=](TField &sender, QString &text, bool) {
        const TSI codes = currentCodes();
        codes.Values.empty() ? SmallIntGetText(sender, text, codes.Texts)
                             : ExtSmallIntGetText(sender, text, codes.Texts, codes.Values);
    };
    field.OnSetText = [=](TField &sender, const QString &text) {
        const TSI codes = currentCodes();
        codes.Values.empty() ? SmallIntSetText(sender, text, codes.Texts)
                             : ExtSmallIntSetText(sender, text, codes.Texts, codes.Values);
    };
}

TField &addField(TDataSet &dataSet, const tables::Field &row) {
    TField &field = dataSet.AddField(fieldTypeOf(row.type), row.name.toString(), tables::sizeOf(row));
    field.Required = row.required;
    field.ReadOnly = row.readOnly || row.type == Type::identity;
    field.SetDisplayLabel(row.label.toString());
    field.DisplayFormat = row.format.toString();
    field.EditMask = row.mask.toString();
    field.Tag = row.tag | (row.encrypted ? encryptedMark : 0);
    field.Origin = row.origin.toString();
    if (row.calculated)
        field.FieldKind = TFieldKind::Calculated;
    if (!row.lookup.result.isEmpty()) {
        field.FieldKind = TFieldKind::Lookup;
        field.KeyFields = row.lookup.key.toString();
        field.LookupKeyFields = row.lookup.column.toString();
        field.LookupResultField = row.lookup.result.toString();
    }
    return field;
}

} // namespace

TFieldType fieldTypeOf(Type type) {
    switch (type) {
    case Type::string:
        return TFieldType::String;
    case Type::wideString:
        return TFieldType::WideString;
    case Type::memo:
        return TFieldType::Memo;
    case Type::wideMemo:
        return TFieldType::WideMemo;
    case Type::smallint:
        return TFieldType::SmallInt;
    case Type::integer:
        return TFieldType::Integer;
    case Type::identity:
        return TFieldType::AutoInc;
    case Type::boolean:
        return TFieldType::Boolean;
    case Type::real:
        return TFieldType::Float;
    case Type::currency:
        return TFieldType::Currency;
    case Type::date:
        return TFieldType::Date;
    case Type::time:
        return TFieldType::Time;
    case Type::dateTime:
        return TFieldType::DateTime;
    case Type::bytes:
        return TFieldType::Bytes;
    case Type::picture:
        return TFieldType::Graphic;
    }
    Q_UNREACHABLE();
}

TField &declareField(TDataSet &dataSet, const tables::Field &row) {
    TField &field = addField(dataSet, row);
    if (row.codes.size() > 0)
        showAsWords(field, [codes = codesOf(row)] { return codes; });
    return field;
}

TField &declareField(RADOTable &table, const tables::Field &row) {
    TField &field = addField(table, row);
    if (row.codes.size() == 0)
        return field;
    const TSI &declared = table.DeclaredCodes.emplace_back(codesOf(row));
    showAsWords(field, [&table, declared] {
        const TSI *inForce = table.CodeTexts(declared.FieldName);
        return inForce ? *inForce : declared;
    });
    return field;
}
