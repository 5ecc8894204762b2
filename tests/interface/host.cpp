#include "interface/host.h"

#include "platform/ado/ado_query.h"

QStringList Host::run(const QString &sql, QStringView suffix) const {
    TADOConnection connection;
    connection.ConnectionString =
        installation.connectionString(Installation::prefix.toString().append(suffix));
    if (!sql.startsWith(u"SELECT")) {
        connection.Execute(sql);
        return {};
    }
    TADOQuery query;
    query.LockType = TLockType::ReadOnly;
    query.SetConnection(&connection);
    query.SetSQL(sql);
    QStringList rows;
    for (query.Open(); !query.Eof(); query.Next()) {
        QStringList values;
        for (const TField *field : query.Fields()) {
            const Variant value = field->Value();
            values += value.holds<bool>() ? QString::number(value.toBool()) : value.toString();
        }
        rows += values.join(u'|');
    }
    return rows;
}
