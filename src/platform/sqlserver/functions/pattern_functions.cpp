#include "platform/sqlserver/functions/collation.h"
#include "platform/sqlserver/functions/function_bodies.h"

#include <QVarLengthArray>

#include <algorithm>

namespace sqlserver {

namespace {

// A pattern of LIKE: "%" is any run of characters, "_" any one, "[a-cx]" one of these, "[^a-c]" none of them.
// Ranges go by the order of texts, so [a-z] holds "Ł" too.
class Pattern {
public:
    Pattern(QStringView text, std::optional<QChar> escape) {
        while (!text.isEmpty()) {
            const QChar c = text.front();
            text = text.sliced(1);
            Element element{.firstRange = ranges.size()};
            if (c == escape) {
                text = readEscaped(text);
            } else if (c == u'[') {
                text = readSet(text, element);
            } else if (c == u'%' || c == u'_') {
                element.run = c == u'%';
                element.negated = true;
            } else {
                addRange(c, c);
            }
            element.endRange = ranges.size();
            elements.append(element);
        }
    }

    // Blanks at the end of the text don't count; those of the pattern do.
    bool matches(QStringView text) const {
        qsizetype needed = text.size();
        while (needed > 0 && text[needed - 1] == u' ')
            --needed;
        qsizetype element = 0, at = 0;
        qsizetype afterRun = -1, endOfRun = 0; // where to try again, with the last "%" one character longer
        while (element < elements.size() || at < needed) {
            const bool more = element < elements.size();
            if (more && elements[element].run) {
                afterRun = ++element;
                endOfRun = at;
            } else if (more && at < text.size() && accepts(elements[element], text[at])) {
                ++element, ++at;
            } else if (afterRun >= 0 && endOfRun < text.size()) {
                element = afterRun;
                at = ++endOfRun;
            } else {
                return false;
            }
        }
        return true;
    }

private:
    struct Range {
        quint32 lowest, highest;
    };
    struct Element {
        qsizetype firstRange = 0, endRange = 0;
        bool negated = false;
        bool run = false;
    };

    void addRange(QChar lowest, QChar highest) {
        ranges.append({weightOf(lowest.unicode()), weightOf(highest.unicode())});
    }

    // These two give the rest of the pattern. What is left unfinished matches nothing.
    QStringView readEscaped(QStringView text) {
        if (!text.isEmpty())
            addRange(text.front(), text.front());
        return text.mid(1);
    }

    QStringView readSet(QStringView text, Element &element) {
        const qsizetype end = text.indexOf(u']');
        if (end < 0)
            return {};
        element.negated = end > 1 && text.front() == u'^';
        for (qsizetype at = element.negated; at < end; ++at) {
            const QChar lowest = text[at];
            if (at + 2 < end && text[at + 1] == u'-')
                at += 2;
            addRange(lowest, text[at]);
        }
        return text.sliced(end + 1);
    }

    bool accepts(const Element &element, QChar c) const {
        const quint32 weight = weightOf(c.unicode());
        return element.negated !=
               std::any_of(ranges.begin() + element.firstRange, ranges.begin() + element.endRange,
                           [&](Range range) { return weight >= range.lowest && weight <= range.highest; });
    }

    QVarLengthArray<Element, 32> elements;
    QVarLengthArray<Range, 32> ranges;
};

void like(FunctionCall &call) {
    std::optional<QChar> escape;
    if (call.argumentCount() > 2) {
        const QString given = call.text(2);
        if (given.size() != 1)
            fail(Error::InvalidEscape, {given});
        escape = given.front();
    }
    call.giveInteger(Pattern(call.text(0), escape).matches(call.text(1)));
}

// The first place from which the pattern, without the "%" at its beginning, matches to the end.
void patIndex(FunctionCall &call) {
    const QString written = call.text(0), text = call.text(1);
    const bool anywhere = written.startsWith(u'%');
    const Pattern pattern(QStringView(written).sliced(anywhere), {});
    for (qsizetype at = 0; at == 0 || (anywhere && at < text.size()); ++at)
        if (pattern.matches(QStringView(text).sliced(at)))
            return call.giveInteger(at + 1);
    call.giveInteger(0);
}

} // namespace

void addPatternFunctions(Store &store) {
    addStrictFunction(store, "like", like);
    addStrictFunction(store, "patindex", patIndex);
}

} // namespace sqlserver
