/*
 * Reads a filter text into a tree of tests and checks rows against it. The Reader descends from OR
 * through AND to single comparisons, and compareNode brings each value into the column's stored
 * form once, so that testing a row only has to compare. Conditions can also be added without any
 * text by require, and equalities names those that an index can serve. Columns are kept by number,
 * so a filter fits only rows with the columns it was read for.
 */
#include "platform/ado/row_filter.h"

#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/system/exception.h"
#include "platform/system/nearest_letters.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// Each pair of brackets is a level of recursion, in reading and in testing a row.
constexpr int deepestBrackets = 200;

// "ab*": begins with; "*ab": ends with; "*ab*": contains. The first and the last piece stand at the ends.
bool isLike(QStringView text, const QStringList &pieces) {
    // Without a star there is one piece, which must be the whole text. "ab*" gives the pieces "ab"
    // and "", and "*ab*" gives "", "ab" and "".
    if (pieces.size() == 1)
        return text.compare(pieces.first(), Qt::CaseInsensitive) == 0;
    if (!text.startsWith(pieces.first(), Qt::CaseInsensitive))
        return false;
    // What a piece has matched is cut off, so that pieces can't overlap: "ab*ba" refuses "aba",
    // where only "a" is left for the end.
    text = text.sliced(pieces.first().size());
    for (qsizetype i = 1; i < pieces.size() - 1; ++i) {
        // The first place is enough, as it leaves the most text for the pieces that follow.
        const qsizetype place = text.indexOf(pieces[i], 0, Qt::CaseInsensitive);
        if (place < 0)
            return false;
        text = text.sliced(place + pieces[i].size());
    }
    return text.endsWith(pieces.last(), Qt::CaseInsensitive);
}

// Dates are written as people write them, or with the year first, as in conditions for the server.
Variant momentOf(const Variant &value) {
    const QString text = value.toString();
    // Only a text that begins with four digits is read here, such as 2024-12-31. Others, such as
    // 31-12-2024, go on unchanged, as does one that can't be read.
    if (text.size() < 8 || !std::all_of(text.begin(), text.begin() + 4, [](QChar c) { return c.isDigit(); }))
        return value;
    const auto read = sqlserver::readMoment(text.toUtf8(), sqlserver::Settings::DateOrder::ymd);
    return read.outcome == sqlserver::ReadMoment::Outcome::Read
               ? Variant::dateTime(fromServerTicks(read.ticks))
               : value;
}

} // namespace

// Reads: any ("OR" any), any: all ("AND" all), all: "(" ... ")" or column, comparison, value,
// or column, "IS", perhaps "NOT", "NULL".
class RowFilter::Reader {
public:
    // Keeps a reference and a view, so it must not outlive the rows and the text.
    Reader(const RowSet &rows, QStringView text) : rows(rows), text(text) {}

    Node readAll() {
        Node node = readAny();
        skipBlanks();
        // Text left over is an error: "A=1 B=2" stops at B, as no AND or OR joins the two.
        if (at != text.size())
            fail();
        return node;
    }

private:
    Node readAny() {
        // AND binds more tightly than OR: "A=1 OR B=2 AND C=3" becomes Any of A=1 and All of the
        // other two.
        return readJoined(Test::Any, u"OR",
                          [this] { return readJoined(Test::All, u"AND", [this] { return readOne(); }); });
    }

    template <typename Read>
    Node readJoined(Test test, QStringView word, Read read) {
        Node joined{.test = test};
        do
            joined.parts.push_back(read());
        while (takeWord(word));
        // A single part stands for itself, without a joining node around it. So the root of "A=1"
        // is the comparison, a case that equalities() looks for.
        return joined.parts.size() == 1 ? std::move(joined.parts.front()) : joined;
    }

    Node readOne() {
        if (take(u'(')) {
            // Counts the brackets open at the same time, not all in the text, since each closed
            // pair is taken off again below.
            if (++depth > deepestBrackets)
                fail();
            Node node = readAny();
            if (!take(u')'))
                fail();
            --depth;
            return node;
        }
        const QString name = readName();
        const int column = rows.findColumn(name);
        if (column < 0)
            throw DatabaseError(u"Filter: field '%1' not found"_s.arg(name));
        // Tried before the signs, and without a value to read: the empty Variant makes it a
        // comparison with null.
        if (takeWord(u"IS")) {
            const Test test = takeWord(u"NOT") ? Test::NotEqual : Test::Equal;
            if (!takeWord(u"NULL"))
                fail();
            return compareNode(rows, column, test, {});
        }
        const Test test = readTest();
        const Variant value = readValue();
        // LIKE works on the text as it was written, so its pattern must not be turned into a date.
        const bool isDay = test != Test::Like && isMoment(rows.columns()[size_t(column)].type);
        return compareNode(rows, column, test, isDay ? momentOf(value) : value);
    }

    QString readName() {
        skipBlanks();
        const qsizetype start = at;
        if (take(u'['))
            return readUntil(u']');
        while (at < text.size() && (text[at].isLetterOrNumber() || text[at] == u'_'))
            ++at;
        if (at == start)
            fail();
        return text.sliced(start, at - start).toString();
    }

    Test readTest() {
        // The signs of two letters come first. Otherwise "<=5" would be read as "<" with the value
        // "=5".
        static constexpr std::pair<QStringView, Test> tests[] = {
            {u"<>", Test::NotEqual}, {u"<=", Test::LessOrEqual}, {u">=", Test::GreaterOrEqual},
            {u"=", Test::Equal},     {u"<", Test::Less},         {u">", Test::Greater},
        };
        skipBlanks();
        for (const auto &[sign, test] : tests) {
            if (!text.sliced(at).startsWith(sign))
                continue;
            at += sign.size();
            return test;
        }
        if (!takeWord(u"LIKE"))
            fail();
        return Test::Like;
    }

    Variant readValue() {
        skipBlanks();
        // A value in quotes is always a text, even 'Null'. Only the bare word means null.
        for (const QChar quote : {u'\'', u'#'})
            if (take(quote))
                return readUntil(quote);
        const qsizetype start = at;
        // A closing bracket ends the value, so that "(A=1)" gives 1 and leaves the bracket to
        // readOne.
        while (at < text.size() && !text[at].isSpace() && text[at] != u')')
            ++at;
        if (at == start)
            fail();
        const QStringView word = text.sliced(start, at - start);
        return word.compare(u"Null", Qt::CaseInsensitive) == 0 ? Variant() : Variant(word.toString());
    }

    // The closing sign written twice stands for itself.
    QString readUntil(QChar closing) {
        QString content;
        for (; at < text.size(); ++at) {
            // Steps past the closing sign and looks at the next one. If it is the same sign again,
            // it is added once, so 'it''s' gives it's. On return, at is already behind the end.
            if (text[at] == closing && (++at == text.size() || text[at] != closing))
                return content;
            content += text[at];
        }
        fail();
    }

    // If the sign isn't there, only blanks have been passed, so the caller can try something else.
    bool take(QChar sign) {
        skipBlanks();
        if (at == text.size() || text[at] != sign)
            return false;
        ++at;
        return true;
    }

    bool takeWord(QStringView word) {
        skipBlanks();
        const QStringView rest = text.sliced(at);
        // A letter or digit right behind means a longer word: "ORDER" is not taken for OR, while
        // "OR(" is.
        if (!rest.startsWith(word, Qt::CaseInsensitive) ||
            (rest.size() > word.size() && rest[word.size()].isLetterOrNumber()))
            return false;
        at += word.size();
        return true;
    }

    void skipBlanks() {
        while (at < text.size() && text[at].isSpace())
            ++at;
    }

    [[noreturn]] void fail() const {
        throw DatabaseError(u"Wrong filter text at position %1: %2"_s.arg(at + 1).arg(text));
    }

    const RowSet &rows;
    QStringView text;
    qsizetype at = 0;
    int depth = 0;
};

RowFilter::RowFilter(const RowSet &rows, const QString &text) {
    // A blank text is not given to the reader, which would fail for want of a column name.
    if (!text.trimmed().isEmpty())
        root = Reader(rows, text).readAll();
}

RowFilter::Node RowFilter::compareNode(const RowSet &rows, int column, Test test, const Variant &value) {
    Node node{.test = test, .column = column};
    const Column &compared = rows.columns()[size_t(column)];
    // A narrow text column can't hold every letter, so the text is first brought to the nearest
    // ones it can be compared by.
    const bool isNarrow = storageOf(compared.type) == Storage::Text && !sqlserver::isWideText(compared.type);
    const Variant spelled =
        isNarrow && value.holds<QString>() ? Variant(nearestLetters(value.as<QString>())) : value;
    if (test == Test::Like)
        node.pieces = spelled.toString().replace(u'%', u'*').split(u'*');
    else
        node.value = storedValue(compared, spelled);
    return node;
}

void RowFilter::require(const RowSet &rows, int column, const Variant &value, bool partial) {
    // The new condition must hold together with all of the old. "A=1 OR B=2" therefore becomes one
    // part of an All; added to the Any itself, it would be just another choice.
    if (root.test != Test::All)
        root = Node{.parts = {std::move(root)}};
    // The pieces are made directly, so a star in the value stands for itself. An empty value would
    // begin every text, and equality is asked for instead.
    if (partial && !value.toString().isEmpty())
        root.parts.push_back(
            Node{.test = Test::Like, .column = column, .pieces = {value.toString(), QString()}});
    else
        root.parts.push_back(compareNode(rows, column, Test::Equal, value));
}

bool RowFilter::accepts(const RowSet &rows, RowId row) const {
    const RowSet::Version version = rows.version(row);
    // A row that has gone meets no condition, not even an empty one.
    return version != RowSet::none && holds(rows, version, root);
}

bool RowFilter::holds(const RowSet &rows, RowSet::Version version, const Node &node) {
    const auto part = [&](const Node &part) { return holds(rows, version, part); };
    if (node.test == Test::All)
        return std::ranges::all_of(node.parts, part);
    if (node.test == Test::Any)
        return std::ranges::any_of(node.parts, part);
    if (node.test == Test::Like)
        return isLike(rows.value(version, node.column).toString(), node.pieces);

    const int difference = rows.compare(version, node.column, node.value);
    // Answered before nulls are sorted out, so a null in the row equals a null that was asked for.
    // This is how IS NULL works.
    if (node.test == Test::Equal)
        return difference == 0;
    // Null differs from no value and stands in no order; only "<> Null" asks for whatever is not null.
    static const StoredValue null;
    // With A<>5 a row with null in A is refused here, though the comparison gives a difference.
    if (!node.value.isNull && rows.compare(version, node.column, null) == 0)
        return false;
    switch (node.test) {
    case Test::NotEqual:
        return difference != 0;
    case Test::Less:
        return difference < 0;
    case Test::LessOrEqual:
        return difference <= 0;
    case Test::Greater:
        return difference > 0;
    default:
        return difference >= 0;
    }
}

// Gives only what every accepted row must meet: the root itself or the direct parts of an All.
// "A=1 AND (B=2 OR C=3)" gives A=1 alone, as a row may pass without B=2. Equalities deeper in the
// tree are passed over, which costs speed but no rows, since indexedRows tests the whole
// condition.
std::vector<RowFilter::Equality> RowFilter::equalities() const {
    if (root.test == Test::Equal)
        return {{root.column, root.value}};
    std::vector<Equality> all;
    if (root.test == Test::All)
        for (const Node &part : root.parts)
            if (part.test == Test::Equal)
                all.push_back({part.column, part.value});
    return all;
}

} // namespace ado
