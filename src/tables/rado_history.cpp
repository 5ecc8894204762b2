#include "tables/rado_history.h"

#include "platform/ado/ado_dataset.h"

namespace {

constexpr int highestShownCode = 255;

// Only a field's handlers know its texts, and they work on any field that is handed to them.
TField &standInFor(const TField &field, TADODataSet &scratch) {
    TField &code = scratch.AddField(TFieldType::SmallInt, field.FieldName);
    code.OnGetText = field.OnGetText;
    code.OnSetText = field.OnSetText;
    scratch.Open();
    scratch.Insert();
    return code;
}

} // namespace

int codeEnteredAs(const TField &field, const QString &text) {
    if (!field.OnSetText)
        return Variant(text).toInt();
    TADODataSet scratch;
    TField &code = standInFor(field, scratch);
    code.SetText(text);
    return code.AsInteger();
}

std::optional<int> codeShownAs(const TField &field, const QString &text) {
    TADODataSet scratch;
    TField &code = standInFor(field, scratch);
    for (int value = 0; value <= highestShownCode; ++value) {
        try {
            code.SetAsInteger(value);
            if (code.DisplayText() == text)
                return value;
        } catch (const Exception &) {
            // The handler has no text for this one.
        }
    }
    return std::nullopt;
}
