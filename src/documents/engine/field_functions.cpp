/*
 * Replaces functions in braces within a template's line by texts taken from tables.
 * ProcessFieldFunctions looks for the braces, and answerOf decides for each whether it is a
 * marker, a command to a table or a field. Markers go into the FieldMarkers of the line, for its
 * caller to act on. Commands move the shared table at once, so a function sees the row that those
 * to its left have chosen. The texts themselves are put in only after the whole line has been
 * read.
 */
#include "documents/engine/template_functions.h"

#include "foundation/lib_codes.h"
#include "foundation/main_var.h"
#include "platform/system/decimal_point.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "tables/column_rights.h"
#include "tables/description/user_references.h"
#include "tables/rado_table.h"
#include "tables/session_values.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

// What may stand before the name of a field, in this order.
struct Form {
    bool shown, number, decoded, sum;
};

bool takePrefix(QString &name, QStringView prefix) {
    const bool there = name.startsWith(prefix);
    name.remove(0, there ? prefix.size() : 0);
    return there;
}

// The braces of the initialiser are evaluated from left to right, so the prefixes are taken in
// this order only. "#%Name" sets shown and number, while "%#Name" sets number alone and leaves
// "#Name" as the field's name.
Form takeForm(QString &name) {
    return {takePrefix(name, u"#"), takePrefix(name, u"%"), takePrefix(name, u"&"),
            takePrefix(name, u"^SUM.")};
}

// Of all rows that the table shows. It keeps its row, and its details theirs.
Money sumOf(RADOTable &table, const TField &field) {
    const QScopedValueRollback silent(table.DisableAfterScroll, true);
    const TableWalk walk(table, {.filter = table.Filter(), .condition = table.CFilter});
    Money sum;
    for (table.First(); !table.Eof(); table.Next())
        sum += field.AsCurrency();
    return sum;
}

// For a type outside this list "^SUM." has no effect, and the field gives the value of the current
// row.
bool isSummed(TFieldType type) {
    return type == TFieldType::Integer || type == TFieldType::AutoInc || type == TFieldType::Float ||
           type == TFieldType::Currency;
}

QString sumText(RADOTable &table, const TField &field) {
    const Money sum = sumOf(table, field);
    return field.DataType() == TFieldType::Currency ? formatAmount(sum, 2) : floatToStr(sum, 19);
}

QString plainText(const TField &field, bool asNumber) {
    switch (field.DataType()) {
    case TFieldType::Integer:
    case TFieldType::AutoInc:
    case TFieldType::SmallInt:
        return asNumber ? QString::number(field.AsInteger()) : field.AsString();
    case TFieldType::Float:
        return floatToStr(field.AsFloat(), 15, withDecimalPoint());
    case TFieldType::Currency:
        return floatToStr(field.AsCurrency(), 19, withDecimalPoint());
    case TFieldType::Boolean:
        return field.AsBoolean() ? u"-1"_s : u"0"_s;
    case TFieldType::Date:
    case TFieldType::DateTime:
        // The cast keeps whole days and drops the time of day: 45000.75 becomes "45000".
        return asNumber ? QString::number(qint64(field.AsDateTime()))
                        : formatDateTime(MainVar::SQLDateFormat, field.AsDateTime());
    case TFieldType::Time:
        return floatToStr(timeOf(field.AsDateTime()), 15, withDecimalPoint());
    default:
        return {};
    }
}

QString fieldText(RADOTable &table, const TField &field, Form form) {
    // Stands before all forms, so that no prefix can bring a password out.
    if (holdsPassword(field))
        return {};
    const TFieldType type = field.DataType();
    if (isTextType(type) || isMemoType(type))
        return form.decoded && isTextType(type) ? DecodeString(field.AsString()) : field.AsString();
    // The sum goes before the shown form, so "#" changes nothing in a sum.
    if (form.sum && isSummed(type))
        return sumText(table, field);
    return form.shown ? shownText(field) : plainText(field, form.number);
}

// Recognised with an empty text is a full answer, as after a move of the table; it isn't the same
// as no answer.
struct Answer {
    bool recognised = false;
    QString text;
};

Answer tableCommand(RADOTable &table, const QString &name, FieldMarkers &asks) {
    if (name == u"^FIRST")
        table.First();
    else if (name == u"^LAST")
        table.Last();
    else if (name == u"^NEXT")
        table.Next();
    else if (name == u"^PRIOR")
        table.Prior();
    else if (name == u"^BEGINLOOP")
        asks.LoopTable = &table, asks.LoopStarted = true;
    else if (name == u"^ENDLOOP")
        asks.LoopEnded = true;
    else
        return {};
    return {true, {}};
}

// The table before the point. It is opened, as a host may have had no use for it yet.
RADOTable *takeTable(QString &name) {
    // The first point ends the table's name, as "^SUM." has a point of its own: "A.^SUM.B" leaves
    // "^SUM.B". Without a point the index is -1, and the name stays whole up to 255 characters.
    const qsizetype point = name.indexOf(u'.');
    RADOTable *table = point < 0 ? nullptr : RADOTable::FindTableByName(name.first(point));
    if (table && !table->Active())
        table->Reopen();
    name = name.mid(point + 1, 255);
    return table;
}

Answer answerOf(QString name, FieldMarkers &asks) {
    const struct {
        QStringView name;
        bool FieldMarkers::*marker;
        bool recognised; // else the line keeps its braces, and the rendering takes the marker away
    } marks[] = {
        {u"^IF", &FieldMarkers::IfStarted, false},     {u"^ELSE", &FieldMarkers::ElseStarted, true},
        {u"^ENDIF", &FieldMarkers::IfEnded, true},     {u"^COUNT", &FieldMarkers::CountStarted, false},
        {u"^WORD", &FieldMarkers::WordStarted, false}, {u"^SQL", &FieldMarkers::SQLStarted, false},
    };
    // Markers are compared before a table is looked for, as they have none in front.
    for (const auto &mark : marks)
        if (name == mark.name) {
            asks.*mark.marker = true;
            return {mark.recognised, {}};
        }
    RADOTable *table = takeTable(name);
    if (!table)
        return {};
    // Of the commands' "^" words only "^SUM." is a prefix, so "^FIRST" comes through to
    // tableCommand whole.
    const Form form = takeForm(name);
    if (const Answer moved = tableCommand(*table, name, asks); moved.recognised)
        return moved;
    const TField *field = table->FindField(name);
    return field ? Answer{true, fieldText(*table, *field, form)} : Answer{};
}

void expandSessionValues(LineText &line) {
    // Without a "<" the session values aren't walked at all, and a value is only asked for when
    // its mark stands in the line.
    if (line.text().contains(u'<'))
        for (const SessionValue &each : sessionValues())
            if (line.text().contains(each.mark))
                line.replaceAll(each.mark.toString(), each.value());
}

} // namespace

void ProcessFieldFunctions(LineText &line, FieldMarkers &asks) {
    struct Function {
        qsizetype at, length;
        QString text;
    };
    std::vector<Function> functions;
    bool recognised = false;
    // The positions below refer to this text, so the line mustn't change before the search is
    // over.
    const QString text = line.text();
    for (qsizetype at = text.indexOf(u'{'); at >= 0;) {
        const qsizetype end = text.indexOf(u'}', at);
        if (end < 0)
            break;
        // Braces right after "$SQL" are no field function and are left in the line.
        if (!QStringView(text).first(at).endsWith(u"$SQL")) {
            const Answer answer = answerOf(text.sliced(at + 1, end - at - 1), asks);
            recognised |= answer.recognised;
            functions.push_back({at, end + 1 - at, answer.text});
        }
        at = text.indexOf(u'{', end);
    }
    // One recognised function is enough for all braces collected here: the others are then
    // replaced by nothing. Without one the line keeps them, as in "{color:red}". The replacing
    // runs from the last to the first, because a text of another length would shift the places
    // behind it: with functions at 3 and 20, the one at 20 goes first and 3 still holds.
    if (recognised)
        for (const Function &function : functions | std::views::reverse)
            line.replace(function.at, function.length, function.text);
    if (recognised || asks.IfStarted || asks.CountStarted || asks.SQLStarted)
        expandSessionValues(line);
}
