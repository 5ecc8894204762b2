// Earlier values of columns (FIELDHIST). An edit begins by writing a row for each history column; at the post
// only the rows of those groups stay in which something changed. A row holds the value that was valid up to
// its day "Do".

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "platform/system/window_messages.h"
#include "tables/field_crypt.h"
#include "tables/notes_of_edit.h"
#include "tables/rado_edit_support.h"
#include "tables/rado_history.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

constexpr QStringView ofColumn =
    u" WHERE [X_TableName]=:TableName AND [X_IRec]=:Key AND [X_FieldName]=:FieldName";

QString ofLatestRow() { return u"%1 AND [X_I]=(SELECT MAX([X_I]) FROM FIELDHIST%1)"_s.arg(ofColumn); }

SqlParameters columnOf(const RADOTable &table, const THistoryField &entry) {
    return {{u"TableName"_s, table.TableName},
            {u"Key"_s, table.FieldByName(table.PrimaryKeyField).Value()},
            {u"FieldName"_s, entry.Name}};
}

struct HistoryOfEdit {
    std::vector<Variant> values; // of HistoryFields when it began; none: it writes no history
    std::map<int, int> groups;   // the X_Trans of its rows
};

// A rollback may have taken them away, or brought them back.
constexpr QStringView ofEdit =
    u" FROM FIELDHIST WHERE [X_TableName]=:TableName AND [X_IRec]=:Key AND [X_Group]=:Group AND "
    u"[X_Trans]=:Trans";

SqlParameters rowsOfEdit(const RADOTable &table, int group) {
    return {{u"TableName"_s, table.TableName},
            {u"Key"_s, table.FieldByName(table.PrimaryKeyField).Value()},
            {u"Group"_s, group},
            {u"Trans"_s, noteOfEdit<HistoryOfEdit>(table).groups[group]}};
}

bool isGroupWritten(const RADOTable &table, int group) {
    return findValue(u"SELECT TOP 1 [X_I]%1"_s.arg(ofEdit), rowsOfEdit(table, group)).has_value();
}

void deleteGroup(const RADOTable &table, int group) {
    changeUncounted(companyDatabase, u"DELETE%1"_s.arg(ofEdit), rowsOfEdit(table, group));
}

// Null for the types of which no history is kept.
Variant historyText(const TField &field) {
    switch (field.DataType()) {
    case TFieldType::String:
    case TFieldType::WideString:
    case TFieldType::Integer:
    case TFieldType::Date:
    case TFieldType::DateTime:
        return field.AsString();
    case TFieldType::SmallInt:
    case TFieldType::Boolean:
        return field.DisplayText();
    case TFieldType::Float:
        return floatToStr(field.AsFloat());
    case TFieldType::Currency:
        return currToStr(field.AsCurrency());
    case TFieldType::Time:
        return timeToStr(field.AsDateTime());
    case TFieldType::Memo:
    case TFieldType::WideMemo:
        return MemoToStr(field);
    default:
        return {};
    }
}

// One statement, so that a group is never half there.
void writeGroup(const RADOTable &table, int group) {
    HistoryOfEdit &history = noteOfEdit<HistoryOfEdit>(table);
    history.groups[group] = selectValue(u"SELECT MAX([X_Trans]) FROM FIELDHIST"_s).toInt() + 1;
    SqlParameters parameters = rowsOfEdit(table, group);
    parameters.emplace_back(u"To"_s, Variant::dateTime(mainCurDate));
    if (mainPracAsFirm)
        parameters.emplace_back(u"Employer"_s, mainPcdIde);
    QStringList rows;
    for (size_t i = 0; i < history.values.size() && i < table.HistoryFields.size(); ++i) {
        if (table.HistoryFields[i].Group != group)
            continue;
        rows += u"(:TableName, :Group, :Trans, :Key, :Name%1, NULL, :To, :Value%1%2)"_s.arg(
            QString::number(i), mainPracAsFirm ? u", :Employer"_s : QString());
        parameters.emplace_back(u"Name%1"_s.arg(i), table.HistoryFields[i].Name);
        parameters.emplace_back(u"Value%1"_s.arg(i), history.values[i]);
    }
    if (rows.isEmpty())
        return;
    changeUncounted(
        companyDatabase,
        u"INSERT INTO FIELDHIST ([X_TableName], [X_Group], [X_Trans], [X_IRec], [X_FieldName], [Od], "
        u"[Do], [Value]%1)"
        u" VALUES %2"_s.arg(mainPracAsFirm ? u", [X_IPCD]"_s : QString(), rows.join(u", "_s)),
        parameters);
}

// A reference that is given for the first time has no past worth keeping.
bool isReference(const TField &field) {
    const TFieldType type = field.DataType();
    return type == TFieldType::Integer || (field.LookupDataSet && (isTextType(type) || isMemoType(type)));
}

void endLatestRowOn(TDateTime day, SqlParameters column) {
    column.insert(column.end(), {{u"From"_s, Variant::dateTime(0)}, {u"To"_s, Variant::dateTime(day)}});
    changeUncounted(companyDatabase, u"UPDATE FIELDHIST SET [Od]=:From, [Do]=:To"_s + ofLatestRow(), column);
}

// Each value is valid from the day after the one before it; the first one keeps its beginning.
void chainDates(const SqlParameters &column) {
    const auto rows =
        selectRows(u"SELECT [X_I], [Od], [Do] FROM FIELDHIST%1 ORDER BY [Do],[X_I]"_s.arg(ofColumn), column);
    if (rows->IsEmpty())
        return;
    const TField &to = rows->FieldByName(u"Do");
    TDateTime previous = to.AsDateTime();
    for (rows->Next(); !rows->Eof(); rows->Next()) {
        rows->Edit();
        rows->FieldByName(u"Od").SetAsDateTime(std::min(previous + 1, to.AsDateTime()));
        rows->Post();
        previous = to.AsDateTime();
    }
}

} // namespace

// Nothing is listed twice: the handler that lists runs also when the table is only prepared for another's
// lookups.
void RADOTable::AddHistoryField(const QString &s, int n, int Master, const QString &Default) {
    const auto isSame = [&](const THistoryField &entry) { return entry.Name == s && entry.Group == n; };
    if (DoHistory && std::ranges::none_of(HistoryFields, isSame))
        HistoryFields.push_back(
            {.Name = s, .Value = {}, .DefValue = Default, .Group = n, .Master = n == 0 ? Master : 0});
}

bool RADOTable::IsHistoryField(const QString &s, int &Group, int &Master, QString &Default) const {
    const auto entry = std::ranges::find(HistoryFields, s, &THistoryField::Name);
    if (entry == HistoryFields.end())
        return false;
    Group = entry->Group;
    Master = entry->Master;
    Default = entry->DefValue;
    return true;
}

void RADOTable::AddFieldGroup(const QString &s) {
    if (DoHistory && !FieldGroups.contains(s))
        FieldGroups += s;
}

// --- Writing and dropping the rows of an edit

void RADOTable::InsertIntoHTable() {
    if (!FindField(PrimaryKeyField))
        return;
    HistoryOfEdit &history = noteOfEdit<HistoryOfEdit>(*this);
    history.values.clear();
    for (const THistoryField &entry : HistoryFields) {
        const TField *field = entry.Group > 0 ? &FieldByName(entry.Name) : nullptr;
        const Variant text = field ? historyText(*field) : Variant();
        const bool coded = field && isMarkedForCoding(*field) && isTextType(field->DataType());
        history.values.push_back(coded ? EncodeFieldString(text.toString()) : text);
    }
    for (int group = 1; group <= FieldGroups.size(); ++group)
        writeGroup(*this, group);
}

void rado::dropHistoryOfEdit(RADOTable &table) {
    for (const auto &[group, number] : noteOfEdit<HistoryOfEdit>(table).groups)
        deleteGroup(table, group);
}

void RADOTable::DeleteFromHTable(bool All) {
    for (int group = 1; FindField(PrimaryKeyField) && group <= FieldGroups.size(); ++group)
        if (All || !changedHistoryField(group, false))
            deleteGroup(*this, group);
}

// --- Comparing

// The group's first column whose value is not that of its latest row.
const THistoryField *RADOTable::changedHistoryField(int Group, bool EmptyIsEqual) const {
    const auto showsAnotherRowAfterPost = [this](const TField &field) { // until then it keeps its text
        const size_t place = size_t(std::ranges::find(Fields(), &field) - Fields().begin());
        return Editing() && isSubSelect(field) && place < FKeys.size() && lookupKeyOf(field) != FKeys[place];
    };
    for (const THistoryField &entry : HistoryFields) {
        if (entry.Group != Group)
            continue;
        const TField &field = FieldByName(entry.Name);
        const auto latest =
            findValue(u"SELECT [Value] FROM FIELDHIST"_s + ofLatestRow(), columnOf(*this, entry));
        if (!latest || (EmptyIsEqual && latest->toString().isEmpty() && isReference(field)))
            continue;
        if (latest->toString() != historyText(field).toString() || showsAnotherRowAfterPost(field))
            return &entry;
    }
    return nullptr;
}

bool RADOTable::CheckHTable() {
    QStringList changed;
    for (int group = 1; FindField(PrimaryKeyField) && group <= FieldGroups.size(); ++group)
        if (const THistoryField *entry = changedHistoryField(group, true)) {
            HistRec = {this, _LFormHandle, entry->Name};
            changed += u'"' + FieldGroups[group - 1] + u'"';
        }
    if (!changed.isEmpty())
        HistChangedGroups = changed.join(u", "_s);
    return !changed.isEmpty();
}

// --- The post

// The history date ends only values that this edit changed: the latest row of another group is an older one,
// with a date of its own.
void RADOTable::UpdateHistoryDates() {
    for (const THistoryField &entry : HistoryFields) {
        if (entry.Group <= 0)
            continue;
        if (HistDate > 0 &&
            (noteOfEdit<HistoryOfEdit>(*this).values.empty() || isGroupWritten(*this, entry.Group)))
            endLatestRowOn(HistDate, columnOf(*this, entry));
        chainDates(columnOf(*this, entry));
    }
}

void RADOTable::settleHistory() {
    if (noteOfEdit<HistoryOfEdit>(*this).values.empty() || State() != TDataSetState::Edit)
        return;
    for (int group = 1; group <= FieldGroups.size(); ++group)
        if (!isGroupWritten(*this, group)) // a post that failed has dropped it
            writeGroup(*this, group);

    HistDate = std::max(DllHistDate, 0.0);
    const bool keep =
        CheckHTable() &&
        (SilentHistory || sendWindowMessage(MainFormHandle, keepHistoryQuestion) > 0 || DllHistDate > 0);
    DeleteFromHTable(!keep);
    UpdateHistoryDates();
}

// The host's history window had written another value into the row; the cancel takes that back too.
void RADOTable::writeBackHistoryValue(const THistoryField &Entry) {
    const TField &field = FieldByName(Entry.Name);
    if (isTextType(field.DataType()))
        SetStringField(Entry.Name, Entry.Value.left(field.Size));
    else if (field.DataType() == TFieldType::SmallInt)
        SetIntegerField(Entry.Name, codeEnteredAs(field, Entry.Value));
    else if (field.DataType() == TFieldType::Integer)
        SetIntegerField(Entry.Name, Variant(Entry.Value).toInt());
    else if (field.DataType() == TFieldType::Boolean)
        SetBooleanField(Entry.Name, Entry.Value == u"Tak");
    else
        return;
    _Refresh(false, true);
}
