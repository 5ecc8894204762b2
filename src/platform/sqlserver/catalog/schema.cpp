#include "platform/sqlserver/catalog/schema.h"

#include <algorithm>

namespace sqlserver {

bool sameName(QStringView a, QStringView b) {
    return a.size() == b.size() && a.compare(b, Qt::CaseInsensitive) == 0;
}

QStringList partsOfName(QStringView text) {
    QStringList parts(1);
    QChar closing;
    text = text.trimmed();
    for (qsizetype at = 0; at < text.size(); ++at) {
        const QChar c = text[at];
        if (closing.isNull() && c == u'.')
            parts.emplace_back();
        else if (closing.isNull() && parts.last().isEmpty() && (c == u'[' || c == u'"'))
            closing = c == u'[' ? u']' : u'"';
        else if (c != closing)
            parts.last() += c;
        else if (text.sliced(at + 1).startsWith(closing))
            parts.last() += text[++at];
        else
            closing = QChar();
    }
    return closing.isNull() ? parts : QStringList();
}

QByteArray quotedName(const QString &name) { return '"' + name.toUtf8().replace('"', "\"\"") + '"'; }

int Table::columnAt(QStringView wanted) const {
    const auto found =
        std::ranges::find_if(columns, [&](const Column &one) { return sameName(one.name, wanted); });
    return found == columns.end() ? -1 : int(found - columns.begin());
}

int Table::identityColumn() const {
    const auto found = std::ranges::find(columns, true, &Column::identity);
    return found == columns.end() ? -1 : int(found - columns.begin());
}

const Index *Table::key() const {
    auto found = std::ranges::find(indexes, true, &Index::primary);
    if (found == indexes.end())
        found = std::ranges::find(indexes, true, &Index::unique);
    return found == indexes.end() ? nullptr : &*found;
}

} // namespace sqlserver
