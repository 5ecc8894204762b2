/*
 * Expands the references in texts and conditions written by users, has the server answer those
 * with a SELECT, and stores values in fields. Whether there is a SELECT is decided on the text as
 * written, before ParseUserObject puts values into it. userText and userHtml take the server's
 * answer when there is one, else the expanded text. Conditions are first offered to isFieldEmpty,
 * which may settle them without the server.
 */
#include "tables/user_defined/user_questions.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/user_defined/required_field.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace rado {
namespace {

// "select {Od}" answers with a text in the server's order of day and month, as references are written. Only
// those have points: what the program writes for people has dashes.
TDateTime momentIn(const Variant &answer) {
    // A text that can't be read in the server's format falls through to the general conversion
    // below.
    if (answer.holds<QString>() && answer.toString().contains(u'.')) {
        RegionalFormats asInSql = regionalFormats();
        asInSql.shortDate = MainVar::SQLDateFormat;
        if (const auto moment = readDateTime(answer.toString(), asInSql))
            return *moment;
    }
    return answer.toDateTime();
}

Variant converted(TFieldType type, const Variant &value) {
    // Null is passed on before the type is looked at, so it clears a field whatever its type.
    if (value.isNull())
        return {};
    if (isTextType(type) || isMemoType(type))
        return value.toString();
    switch (type) {
    case TFieldType::Integer:
    case TFieldType::SmallInt:
        return value.toInt();
    case TFieldType::Float:
        return value.toDouble();
    case TFieldType::Currency:
        return value.toMoney();
    case TFieldType::Boolean:
        return value.toBool();
    case TFieldType::Date:
    case TFieldType::Time:
    case TFieldType::DateTime:
        return Variant::dateTime(momentIn(value));
    default:
        return value;
    }
}

// None when the text asks nothing, or in vain.
std::optional<QString> answerOfServer(RADOTable &table, const QString &written,
                                      const StatementFailed &failed) {
    if (!asksServer(written))
        return std::nullopt;
    const QString statement = table.ParseUserObject(written);
    try {
        const auto rows = selectRows(companyDatabase, statement, {}, longStatementTimeout);
        // A SELECT without rows gives an empty text, which is still an answer: the callers then
        // show nothing instead of the SELECT itself.
        return rows->IsEmpty() ? QString() : RADOTable::RemoveSpecChar(rows->Fields().front()->AsString());
    } catch (const Exception &error) {
        if (failed)
            failed(statement, error.message());
        // Sends the callers to their fallback, as if the text had asked nothing.
        return std::nullopt;
    }
}

QString withValues(RADOTable &table, const QString &written) {
    return RADOTable::RemoveSpecChar(table.ParseUserObject(written, true));
}

} // namespace

bool isWholeStatement(const QString &definition) {
    return definition.contains(u"select", Qt::CaseInsensitive);
}

bool asksServer(const QString &written) { return written.contains(u"select ", Qt::CaseInsensitive); }

QString conditionStatement(RADOTable &table, const QString &condition) {
    // So the rules for required fields write a missing date, whatever the server's order of day and month.
    const QString missingDate = u"'30.12.1899'"_s;
    // The date is replaced in a copy, and before the expansion, so a value from the row with the
    // same characters stays as it is.
    const QString expanded = table.ParseUserObject(
        QString(condition).replace(missingDate, MyFormatDateTime(MainVar::SQLDateFormat, 0)), false);
    // "1 = 1" becomes "select 1 where 1 = 1". The condition as written decides, so a row's value
    // that contains "select" doesn't suppress the prefix.
    return isWholeStatement(condition) ? expanded : u"select 1 where "_s + expanded;
}

bool userConditionHolds(RADOTable &table, const QString &condition, bool Bin, int Timeout) {
    // True means that the field is empty, just as a row found by the server would. Bin and Timeout
    // play no part then.
    if (const auto isEmpty = isFieldEmpty(table, condition))
        return *isEmpty;
    return findValue(WhichDatabase(Bin), conditionStatement(table, condition), {}, Timeout).has_value();
}

QString userText(RADOTable &table, const QString &written, const StatementFailed &failed) {
    const std::optional<QString> answer = answerOfServer(table, written, failed);
    return answer ? *answer : withValues(table, written);
}

QString userHtml(RADOTable &table, const QString &written, const StatementFailed &failed) {
    if (const std::optional<QString> answer = answerOfServer(table, written, failed))
        return *answer;
    // A tag with a reference inside isn't matched as a whole: the reference matches alone, and its
    // value is escaped within the attribute.
    static const QRegularExpression reference(uR"(\{[^{}]*\}|<[^<>{}]*>)"_s);
    QString html;
    qsizetype end = 0;
    for (const QRegularExpressionMatch &match : reference.globalMatch(written)) {
        const QString mark = match.captured(), value = withValues(table, mark);
        // The text between the marks is expanded but not escaped. With "A&B" in Nazwa, "Bank
        // {Nazwa}" keeps "Bank " and gets "A&amp;B" behind it.
        html += withValues(table, written.sliced(end, match.capturedStart() - end)) +
                (value == mark ? mark : value.toHtmlEscaped()); // a tag is its own value
        end = match.capturedEnd();
    }
    return html + withValues(table, written.sliced(end));
}

void storeUserValue(TField &field, const Variant &value) {
    // The mark gets its former value back on leaving, also when SetValue throws.
    const QScopedValueRollback writable(field.ReadOnly, false);
    field.SetValue(converted(field.DataType(), value));
}

} // namespace rado
