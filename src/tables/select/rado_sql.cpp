/*
 * Takes SQL fragments apart by scanning, without a full parser: it finds clauses, checks
 * parentheses, collects names and rebuilds sort orders. The scans that count parentheses or look
 * for brackets move on by ado::passageEnd, so a passage it recognises is stepped over as a whole
 * and its contents don't count. The at + 1 beside it makes sure that they advance everywhere else.
 */
#include "tables/select/rado_sql.h"

#include "foundation/sql_helpers.h"

#include "platform/ado/query_text.h"

#include <QStringList>

using namespace Qt::StringLiterals;

namespace rado {

namespace {

// A position outside the text is no letter, so a word at the very start or end still counts as
// whole. The colon is included so that a parameter such as :From isn't taken for the word FROM.
bool isNameLetter(QStringView text, qsizetype at) {
    return at >= 0 && at < text.size() &&
           (text[at].isLetterOrNumber() || QStringView(u"_@#$:").contains(text[at]));
}

// Gives the text from the word to the end, or an empty one. In "SELECT (SELECT [A] FROM T) FROM U"
// the first FROM lies at depth 1 and is passed over, so the result is "FROM U". The word must
// begin with a capital, as the quick test compares it with the raised letter.
QString fromOutermost(const QString &select, QStringView word) {
    int depth = 0;
    for (qsizetype at = 0; at < select.size(); at = std::max(at + 1, ado::passageEnd(select, at))) {
        depth += (select[at] == u'(') - (select[at] == u')');
        if (depth == 0 && select[at].toUpper() == word.front() &&
            QStringView(select).sliced(at).startsWith(word, Qt::CaseInsensitive) &&
            !isNameLetter(select, at - 1) && !isNameLetter(select, at + word.size()))
            return select.sliced(at);
    }
    return {};
}

} // namespace

QString fromPart(const QString &select) { return fromOutermost(select, u"FROM"); }
QString wherePart(const QString &select) { return fromOutermost(select, u"WHERE"); }

QString withSystemNames(const QString &filter) {
    // With @A='@b' the pieces are "@A=", "@b" and an empty one; only the first and third are
    // changed, which gives X_A='@b'. A doubled apostrophe inside a text adds an empty piece
    // between, so the count stays right.
    QStringList pieces = filter.split(u'\''); // every second one stands between apostrophes
    for (qsizetype i = 0; i < pieces.size(); i += 2)
        pieces[i].replace(u'@', u"X_"_s);
    return pieces.join(u'\'');
}

// The depth is watched all the way, not just at the end: "A) OR (B" adds up to zero, yet falls to
// -1 at its first sign and gives false. Set between parentheses, such a text would break out of
// them.
bool isWholeCondition(const QString &condition) {
    int depth = 0;
    for (qsizetype at = 0; at < condition.size() && depth >= 0;
         at = std::max(at + 1, ado::passageEnd(condition, at)))
        depth += (condition[at] == u'(') - (condition[at] == u')');
    return depth >= 0;
}

QStringList bracketedNames(const QString &text) {
    QStringList names;
    for (qsizetype at = 0, end = 0; at < text.size(); at = std::max(at + 1, end)) {
        end = ado::passageEnd(text, at);
        if (text[at] != u'[' || text[end - 1] != u']')
            continue;
        // Names are compared without regard to case and the first spelling stays: [Name], [NAME],
        // [B] gives Name and B, in the order of the text.
        if (const QString name = text.sliced(at + 1, end - at - 2);
            !names.contains(name, Qt::CaseInsensitive))
            names += name;
    }
    return names;
}

// Semicolons separate as commas do, and empty parts are dropped. "[Data] desc; Nazwa asc" gives
// Data, descending, and Nazwa. The direction has to be cut off before the brackets, since until
// then the name doesn't end with one.
std::vector<OrderItem> orderItems(const QString &order) {
    std::vector<OrderItem> items;
    for (const QString &part : QString(order).replace(u';', u',').split(u',')) {
        QString name = part.trimmed();
        const bool descending = name.endsWith(u" DESC", Qt::CaseInsensitive);
        if (descending || name.endsWith(u" ASC", Qt::CaseInsensitive))
            name = name.left(name.lastIndexOf(u' ')).trimmed();
        if (name.startsWith(u'[') && name.endsWith(u']'))
            name = name.sliced(1, name.size() - 2);
        if (!name.isEmpty())
            items.push_back({name, descending});
    }
    return items;
}

// Begins with a blank, so it can be put right behind a statement, and is empty when no item is
// left. Names are bracketed anew, whether or not they came with brackets.
QString orderBy(const QString &order) {
    QStringList items;
    for (const OrderItem &item : orderItems(order))
        items += bracketed(item.name) + (item.descending ? u" DESC"_s : QString());
    return items.isEmpty() ? QString() : u" ORDER BY "_s + items.join(u',');
}

} // namespace rado
