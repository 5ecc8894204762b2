/*
 * Replaces each name in brackets by the server's own form of it and copies the rest of the
 * statement unchanged.
 */
#include "legacy/sql/bracketed_names.h"

#include "legacy/sql/other_server.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QString withNamesOf(const OtherServer &server, const QString &sql) {
    // The group leaves out the brackets, so columnName gets the bare name.
    static const QRegularExpression bracketed(uR"(\[([^\]]+)\])"_s);
    QString result;
    qsizetype copied = 0;
    for (const QRegularExpressionMatch &name : bracketed.globalMatch(sql)) {
        // "copied" is the end of the last match: only the text since then is added.
        result += QStringView(sql).sliced(copied, name.capturedStart() - copied);
        result += server.columnName(name.captured(1));
        copied = name.capturedEnd();
    }
    // The rest after the last name, or the whole statement if it has none.
    return result + sql.sliced(copied);
}

} // namespace

QString OracleQuery(const QString &Query) { return withNamesOf(oracleDialect(), Query); }
QString DB2Query(const QString &Query) { return withNamesOf(db2Dialect(), Query); }
