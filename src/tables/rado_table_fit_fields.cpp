// Field objects that follow something else: the columns as they are in this database, or another table's
// fields.

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "tables/field_crypt.h"
#include "tables/rado_edit_support.h"

using namespace MainVar;

namespace {

constexpr quint8 nvarcharCode = 231, ntextCode = 99;

// The name is cut to TFL::nameLength before comparing, as CheckFieldsLength does with the table
// name, so two longer names that agree up to there find the same entry. Null means not listed. The
// pointer leads into arrFL and is dead once CheckFieldsLength clears that list.
const TFieldLength *declared(const RADOTable &table, const QString &fieldName) {
    const QStringView listed = QStringView(fieldName).left(TFL::nameLength);
    const auto found = std::ranges::find_if(table.arrFL, [&](const TFieldLength &entry) {
        return listed.compare(entry.Name, Qt::CaseInsensitive) == 0;
    });
    return found == table.arrFL.end() ? nullptr : &*found;
}

// A coded field has a length of its own: that of the plain text, and room for the coding.
void fit(TField &field, const TFieldLength &column, bool mayWiden) {
    const bool coded = mainFieldEncryption && isMarkedForCoding(field);
    // Size follows the column in both directions: a field of 50 over a column of 80 becomes 80,
    // one of 100 becomes 80 too. A listed length of zero or less changes nothing.
    if (isTextType(field.DataType()) && !coded && column.Len > 0 && field.Size != column.Len) {
        field.Size = column.Len;
        field.SetDisplayWidth(column.Len);
    }
    // A memo widens only over ntext, any other field only over nvarchar.
    if (mayWiden && column.Typ == (field.DataType() == TFieldType::Memo ? ntextCode : nvarcharCode))
        field.Widen();
}

// The brackets belong to the search: a column City is found in [City] but not in [CityCode].
bool isComputedFromWideText(const TField &field, const RADOTable &table) {
    return std::ranges::any_of(table.arrFL, [&](const TFieldLength &entry) {
        return entry.Typ == nvarcharCode &&
               field.Origin.contains(u'[' + entry.Name + u']', Qt::CaseInsensitive);
    });
}

TField &copyField(const TField &field, RADOTable &into) {
    into.FieldDefs.Add(field.FieldName, field.DataType(), field.Size);
    return into.AddField(field.DataType(), field.FieldName, field.Size);
}

} // namespace

// Customers widen columns, and turn them to Unicode. The field objects stay the same, with their handlers.
void RADOTable::CheckFieldsLength() {
    const TADOConnection *connection = sqlConnection(_Bin);
    if (!connection || FLConnectionString == connection->ConnectionString)
        return;
    // Noted before the lookups are visited, so tables that look each other up, or themselves, end
    // the recursion at the test above. A table without listed columns is noted as well and isn't
    // searched again for the same connection.
    FLConnectionString = connection->ConnectionString;
    arrFL.clear();
    const QString name = Lib::PLUpperCase(TableName.left(TFL::nameLength));
    for (const TFL &entry : _Bin ? FLBin : FLDaneX)
        if (entry.TableName.size() == name.size() && Lib::PLUpperCase(entry.TableName) == name)
            arrFL.push_back({entry.FieldName, entry.FieldLength, entry.Typ});
    if (arrFL.empty())
        return;

    // Decides for lookup fields only: without a wide column in this table they take the length of
    // their source column but stay narrow.
    const bool hasWideColumns = std::ranges::any_of(
        arrFL, [](const TFieldLength &entry) { return entry.Typ == nvarcharCode || entry.Typ == ntextCode; });
    for (TField *field : Fields()) {
        if (!isTextType(field->DataType()) && field->DataType() != TFieldType::Memo)
            continue;
        if (auto *source = dynamic_cast<RADOTable *>(field->LookupDataSet.get())) {
            // The source must load its own list first, since its column is searched there.
            source->CheckFieldsLength();
            if (const TFieldLength *column = declared(*source, field->LookupResultField))
                fit(*field, *column, hasWideColumns);
        } else if (field->FieldKind == TFieldKind::Data) {
            if (const TFieldLength *column = declared(*this, field->FieldName))
                fit(*field, *column, true);
            // A computed field has a name that no column bears, so its origin is searched for wide
            // columns instead.
            if (field->DataType() == TFieldType::String && isComputedFromWideText(*field, *this))
                field->Widen();
        }
    }
}

void RADOTable::forgetFields() {
    Close();
    ClearFields();
    FieldDefs.Clear();
    SystemFieldNames.clear();
    // Without this, the next CheckFieldsLength would take the new fields for fitted already and
    // return at once.
    FLConnectionString.clear();
    LpFieldCreated = FIsIdeField = FIsHighField = false;
}

// The source must be another table: forgetFields runs before its fields are read, so a table
// passed to itself would end with none. Of fields with the same name the first is taken.
void RADOTable::CreateFieldsFromTable(RADOTable &t) {
    forgetFields();
    for (const TField *field : t.Fields())
        if (rado::isOwnData(*field) && !FindField(field->FieldName))
            copyField(*field, *this);
}

// Lookup fields come along here with their links, and both tables then share the lookup dataset;
// only calculated fields stay out.
void RADOTable::CreateFieldsFromTable2(RADOTable &t) {
    forgetFields();
    for (const TField *field : t.Fields()) {
        if (field->FieldKind == TFieldKind::Calculated || FindField(field->FieldName))
            continue;
        TField &copy = copyField(*field, *this);
        copy.FieldKind = field->FieldKind;
        copy.LookupDataSet = field->LookupDataSet;
        copy.KeyFields = field->KeyFields;
        copy.LookupKeyFields = field->LookupKeyFields;
        copy.LookupResultField = field->LookupResultField;
        copy.ReadOnly = field->ReadOnly;
        copy.SetDisplayLabel(field->DisplayLabel());
        copy.OnGetText = field->OnGetText;
    }
}
