// What tables do for their coded columns; the coding itself is in field_crypt.h.

#include "foundation/main_var.h"
#include "tables/field_crypt.h"
#include "tables/left_on_server.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

bool fitsCoded(const TField &field) {
    return field.AsString().size() + (writesCoded() ? codedTextGrowth : 0) <= field.Size;
}

bool isConverted(const TField &field) {
    const TFieldType type = field.DataType();
    return isMarkedForCoding(field) && isOwnData(field) && field.Origin.isEmpty() &&
           (type == TFieldType::String || type == TFieldType::Memo || type == TFieldType::WideMemo ||
            type == TFieldType::Graphic);
}

} // namespace

// Coded texts go with the row's own statement, so that neither is ever stored without the other.
// A text that is too long can't have been assigned. It was stored past the table or under another key, and
// coding it would cut it.
void RADOTable::keepCodedTexts(bool Reassign) {
    ado::ColumnValues EncrFields;
    for (TField *field : Fields()) {
        if (isLeftOnServer(*field) && Recordset()->isAssigned(field->FieldNo() - 1))
            EncrFields[field->FieldNo() - 1] = field->Value();
        if (!isCodedString(*field) || !fitsCoded(*field))
            continue;
        const int column = field->FieldNo() - 1;
        if (Recordset()->ownWrite(column) && !Recordset()->isAssigned(column))
            continue; // the row's text is older than the one that was written directly
        const Variant text = field->Value();
        EncrFields[column] = text.isNull() ? text : EncodeFieldString(text.toString());
        if (!Reassign || text.isNull() || field->ReadOnly)
            continue;
        // Nobody entered it anew: what follows from a PESEL, say, must not be set again at every post.
        const FieldRulesOff unnoticed(*field);
        field->SetValue(text);
    }
    Recordset()->storeBehind(std::move(EncrFields));
}

// The display width stays the length of the plain text: so many characters does the server decode. A field is
// widened once, its column in every database that it meets.
void RADOTable::EncryptFieldsLength() {
    if (!writesCoded())
        return;
    const QScopedValueRollback whateverItsVersion(NoLocalCreate, false); // coding may be switched on any day
    for (TField *field : Fields()) {
        if (!isCodedString(*field))
            continue;
        if (const int width = field->DisplayWidth(); field->Size < width + codedTextGrowth) {
            field->Size = width + codedTextGrowth;
            field->SetDisplayWidth(width);
        }
        if (FieldLength(field->FieldName) < field->Size)
            AlterField(field->FieldName, TFieldType::String, field->Size, true, 0, false);
    }
}

void RADOTable::EncryptTable(bool Mode, const QString &Filter) {
    if (!mainFieldEncryption)
        return;
    CreateTable(true);
    if (Mode)
        EncryptFieldsLength();
    QStringList columns;
    for (const TField *field : Fields())
        if (isConverted(*field))
            columns += bracketed(field->FieldName);
    const auto rows =
        selectRows(databaseOf(*this), u"select %1 from %2"_s.arg(columns.join(u','), rado::nameInSql(*this)) +
                                          (Filter.isEmpty() ? QString() : u" where "_s + Filter));
    // Reading gives the plain value; the mark decides in which form it is written back.
    for (TField *field : rows->Fields())
        field->Tag = Mode ? codedFieldMark : 0;
    for (rows->First(); !rows->Eof(); rows->Next()) {
        rows->Edit();
        for (TField *field : rows->Fields()) {
            if (Mode && field->DataType() == TFieldType::String && !fitsCoded(*field))
                throw DatabaseError(u"Tekst w polu %1.%2 jest za długi, aby go zaszyfrować"_s.arg(
                    TableName, field->FieldName));
            if (!field->IsNull())
                field->SetValue(field->Value());
        }
        rows->Post();
    }
}
