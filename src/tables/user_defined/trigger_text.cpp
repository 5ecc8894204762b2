/*
 * Parts a user's trigger into statements, takes the directives out of them and finds the tables
 * they write. The Get functions change the string they are given, so a second call for the same
 * directive finds its next occurrence or nothing. changedTables leaves the statement as it is.
 */
#include "tables/user_defined/trigger_text.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace rado {
namespace {

QRegularExpression anyCase(const QString &pattern) {
    return QRegularExpression(pattern, QRegularExpression::CaseInsensitiveOption |
                                           QRegularExpression::MultilineOption |
                                           QRegularExpression::UseUnicodePropertiesOption);
}

// The whole line goes, also what stands before the directive.
QString takeLine(QString &statement, const QString &directive) {
    // From "doedit BANKI" the group holds "BANKI". Without a match captured(1) is empty, so an
    // absent directive and one that names nothing give the same result.
    const QRegularExpressionMatch match =
        anyCase(uR"([^\r\n]*\b%1([^\r\n]*)(?:\r?\n)?)"_s.arg(directive)).match(statement);
    if (match.hasMatch())
        statement.remove(match.capturedStart(), match.capturedLength());
    return match.captured(1).trimmed();
}

bool takeWord(QString &statement, const QString &word) {
    const qsizetype place = statement.indexOf(word, 0, Qt::CaseInsensitive);
    if (place >= 0)
        statement.remove(place, word.size());
    return place >= 0;
}

} // namespace

QStringList triggerStatements(const QString &definition) {
    // The \z branch also accepts a last "go" without a line break. leadingBreaks is built without
    // the multiline option, so it strips breaks at the start of a statement and leaves empty lines
    // inside it.
    static const QRegularExpression separator = anyCase(uR"(^[ \t]*go[ \t]*(?:\r?\n|\r?\z))"_s),
                                    leadingBreaks(uR"(^[\r\n]+)"_s);
    QStringList statements;
    for (QString statement : definition.split(separator))
        if (!statement.trimmed().isEmpty())
            statements += statement.remove(leadingBreaks);
    return statements;
}

QString GetOnChangeFields(QString &statement) { return takeLine(statement, u"onchange ?="_s); }
QString GetOnEdit(QString &statement) { return takeLine(statement, u"doedit "_s); }
QString GetOnPost(QString &statement) { return takeLine(statement, u"dopost "_s); }
bool GetOnScroll(QString &statement) { return takeWord(statement, u"doscroll"_s); }
bool GetOnCancel(QString &statement) { return takeWord(statement, u"docancel"_s); }

QStringList changedTables(const QString &statement) {
    // The (?| group numbers both alternatives 1, so a bracketed and a bare name arrive in the same
    // capture: "INSERT INTO Firma.dbo.[Moje Banki]" gives "Moje Banki".
    static const QRegularExpression target = anyCase(
        uR"(\b(?:UPDATE|INSERT\s+INTO|DELETE\s+FROM)\s+(?:[^\s(]*\.)?(?|\[([^\]]+)\]|([^\s(\[;]+)))"_s);
    QStringList tables;
    for (const QRegularExpressionMatch &match : target.globalMatch(statement))
        tables += match.captured(1);
    tables.removeDuplicates();
    return tables;
}

} // namespace rado
