#include "tables/references.h"

#include "foundation/lib_text.h"
#include "foundation/sql_helpers.h"
#include "platform/system/exception.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// The server was busy: another time the statement would have had an answer.
bool isTimeOutOrDeadlock(const DatabaseError &error) {
    constexpr int deadlock = 1205, lockTimeOut = 1222;
    return error.nativeCode == deadlock || error.nativeCode == lockTimeOut ||
           error.message().contains(u"timeout expired", Qt::CaseInsensitive);
}

QStringList columnsOf(const TRIDetail &detail) { return detail.DetailField.split(u';'); }

} // namespace

int countReferences(const TRIDetail &detail, const Variant &key) {
    QStringList conditions;
    for (const QString &column : columnsOf(detail))
        conditions += bracketed(column) + u"=:ReferredKey"_s;
    QString count =
        u"SELECT COUNT(*) AS RCOUNT FROM %1 WHERE (%2)"_s.arg(detail.TableName, conditions.join(u" OR "_s));
    if (!detail.Filter.isEmpty())
        count += u" AND (%1)"_s.arg(detail.Filter);
    try {
        return selectValue(WhichDatabase(detail.BinMark == u"Bin"), count, {{u"ReferredKey"_s, key}}).toInt();
    } catch (const DatabaseError &error) {
        if (isTimeOutOrDeadlock(error))
            throw;
        return 0;
    }
}

QString referringColumn(const TRIDetail &detail, int count) {
    const QStringList columns = columnsOf(detail);
    const QString last = columns.size() > 1 ? u" - "_s + columns.back() : QString();
    return u"%1.[%2%3] (%4)"_s.arg(detail.DisplayName, columns.front(), last, QString::number(count));
}

QString referredRowText(int count, const QString &columns) {
    return u"Tej pozycji nie można usunąć, gdyż jest ona używana %1 %2 w tabelach:\r\n%3"_s.arg(
        QString::number(count), SetKoncowka_az(u"raz"_s, count), columns);
}
