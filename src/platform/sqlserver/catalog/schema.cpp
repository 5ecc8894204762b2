/*
 * Compares, splits and quotes names, and finds columns and keys in a table's description. Names
 * are compared without regard to case throughout, while a column's place is its position in the
 * list and not its id.
 */
#include "platform/sqlserver/catalog/schema.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace sqlserver {

bool sameName(QStringView a, QStringView b) {
    return a.size() == b.size() && a.compare(b, Qt::CaseInsensitive) == 0;
}

// Takes one part per round, from where the last one ended: bracketed, in double quotes or bare. A
// part that ends in a dot promises another, so "a." gives "a" and "", and an empty text gives one
// empty part. Text that doesn't fit, such as an unclosed bracket, gives an empty list.
QStringList partsOfName(const QString &text) {
    static const QRegularExpression part(
        uR"~(\s*+(?:\[((?:[^\]]|\]\])*+)\]\s*|"([^"]*)"\s*|([^.\["]*))(\.|$))~"_s);
    QStringList parts;
    for (qsizetype at = 0;;) {
        const QRegularExpressionMatch match = part.match(text, at, QRegularExpression::NormalMatch,
                                                         QRegularExpression::AnchorAtOffsetMatchOption);
        if (!match.hasMatch())
            return {};
        // At most one of the three captures holds text. "[a]]b]" becomes "a]b"; only a bare name
        // loses its outer blanks.
        parts += match.captured(1).replace(u"]]"_s, u"]"_s) + match.captured(2) + match.captured(3).trimmed();
        if (match.capturedLength(4) == 0)
            return parts;
        at = match.capturedEnd();
    }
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

// The pointer leads into indexes and is good only until that list changes.
const Index *Table::key() const {
    auto found = std::ranges::find(indexes, true, &Index::primary);
    if (found == indexes.end())
        found = std::ranges::find(indexes, true, &Index::unique);
    return found == indexes.end() ? nullptr : &*found;
}

} // namespace sqlserver
