#include "foundation/expression.h"

#include "platform/system/exception.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

QString calledSqlFunction;

namespace {

// Each keyword becomes one letter wherever it begins, tried in this order: "stazu" must come before "staz".
// Users may also write the letters themselves, and stored formulas do.
struct Keyword {
    QStringView word;
    char16_t letter;
};
constexpr Keyword keywords[] = {
    {u"or", u'$'},   {u"abs", u'a'},  {u"mod", u'a'},  {u"dod", u'b'},   {u"min", u'n'},   {u"max", u'x'},
    {u"and", u'&'},  {u"not", u'!'},  {u"ceil", u'c'}, {u"round", u'r'}, {u"trunc", u't'}, {u"day", u'd'},
    {u"cal", u'l'},  {u"wni", u'w'},  {u"sf_", u'f'},  {u"angz", u'A'},  {u"angw", u'B'},  {u"godz", u'C'},
    {u"danl", u'E'}, {u"skok", u'F'}, {u"par", u'D'},  {u"sys", u'S'},   {u"stazu", u'U'}, {u"staz", u'Z'},
};

constexpr int unaryRank = 1; // operators of this rank use the value on their right only

// Ranks are worked off in ascending order within one depth of parentheses.
struct Operator {
    char16_t letter;
    int rank;
    double (*compute)(double left, double right) = nullptr;
    int callback = 0; // computed by the caller as its function of this number
};
constexpr Operator operators[] = {
    {u'a', unaryRank, [](double, double x) { return std::abs(x); }},
    {u'b', unaryRank, [](double, double x) { return x >= 0 ? x : 0; }},
    {u'c', unaryRank, [](double, double x) { return std::trunc(x + 0.99); }},
    {u'r', unaryRank, [](double, double x) { return std::nearbyint(x); }}, // half to even
    {u't', unaryRank, [](double, double x) { return std::trunc(x); }},
    {.letter = u'd', .rank = unaryRank, .callback = 1},
    {.letter = u'l', .rank = unaryRank, .callback = 2},
    {.letter = u'w', .rank = unaryRank, .callback = 3},
    {.letter = u'f', .rank = unaryRank, .callback = 4},
    {.letter = u'A', .rank = unaryRank, .callback = 1},
    {.letter = u'B', .rank = unaryRank, .callback = 2},
    {.letter = u'C', .rank = unaryRank, .callback = 3},
    {.letter = u'D', .rank = unaryRank, .callback = 4},
    {.letter = u'E', .rank = unaryRank, .callback = 5},
    {.letter = u'F', .rank = unaryRank, .callback = 6},
    {.letter = u'S', .rank = unaryRank, .callback = 1},
    {.letter = u'U', .rank = unaryRank, .callback = 1},
    {.letter = u'Z', .rank = unaryRank, .callback = 3},
    {u'*', 2, [](double a, double b) { return a * b; }},
    {u'/', 2, [](double a, double b) { return b == 0 ? 0 : a / b; }},
    {u'+', 3, [](double a, double b) { return a + b; }},
    {u'-', 3, [](double a, double b) { return a - b; }},
    {u'<', 4, [](double a, double b) { return double(a < b); }},
    {u'=', 4, [](double a, double b) { return double(a == b); }},
    {u'>', 4, [](double a, double b) { return double(a > b); }},
    {u'!', 4, [](double a, double b) { return double(a != b); }},
    {u'n', 4, [](double a, double b) { return a < b ? a : b; }},
    {u'x', 4, [](double a, double b) { return a > b ? a : b; }},
    {u'$', 5, [](double a, double b) { return double(a + b > 0); }},
    {u'&', 5, [](double a, double b) { return a * b; }},
};

const Operator *operatorOf(char16_t letter) {
    const auto *found = std::ranges::find(operators, letter, &Operator::letter);
    return found == std::end(operators) ? nullptr : found;
}

// One character of the shortened expression and what became of it.
struct Place {
    char16_t letter;
    QString sqlFunction; // for "sf_"
    const Operator *operation = nullptr;
    int depth = 0; // of parentheses, after this character
    bool holdsValue = false;
    double value = 0;
};

[[noreturn]] void fail() { throw Exception(QStringLiteral("The formula can't be evaluated")); }

bool isDigit(char16_t c) { return c >= u'0' && c <= u'9'; }

std::vector<Place> shortened(QStringView text) {
    std::vector<Place> places;
    while (!text.isEmpty()) {
        const auto *keyword =
            std::ranges::find_if(keywords, [&](const Keyword &k) { return text.startsWith(k.word); });
        if (keyword == std::end(keywords)) {
            places.push_back({text.front().unicode()});
            text = text.sliced(1);
            continue;
        }
        places.push_back({keyword->letter});
        text = text.sliced(keyword->word.size());
        if (keyword->letter == u'f') {
            const qsizetype parenthesis = text.indexOf(u'(');
            const qsizetype nameEnd = parenthesis < 0 ? text.size() : parenthesis;
            places.back().sqlFunction = text.first(nameEnd).toString();
            text = text.sliced(nameEnd);
        }
    }
    return places;
}

// A line break is a carriage return and a line feed: both go.
void removeLineBreaks(std::vector<Place> &places) {
    for (auto at = places.begin(); at != places.end();) {
        if (at->letter == u'\r')
            at = places.erase(at, at + std::min<qsizetype>(2, places.end() - at));
        else
            ++at;
    }
}

class Expression {
public:
    Expression(std::vector<Place> places, const ReferenceCallback &reference,
               const FunctionCallback &function)
        : places(std::move(places)), reference(reference), function(function) {}

    double value() {
        readValues();
        for (const int at : order())
            compute(at);
        const int last = nearestValue(int(places.size()), -1);
        return last < 0 ? 0 : places[last].value;
    }

private:
    // Numbers and references stand as values on their last character; every other character may be an
    // operator.
    void readValues() {
        int depth = 0;
        for (int at = 0; at < int(places.size()); ++at) {
            const char16_t letter = places[at].letter;
            if (isDigit(letter) || letter == u'.')
                at = readNumber(at);
            else if (letter == u'[')
                at = readReference(at);
            else
                places[at].operation = operatorOf(letter);
            depth += letter == u'(' ? 1 : letter == u')' ? -1 : 0;
            places[at].depth = depth;
        }
    }

    // "E" belongs to a number only between digits; anywhere else it is the letter of "danl".
    int readNumber(int at) {
        QString text;
        for (; at < int(places.size()); ++at) {
            const char16_t letter = places[at].letter;
            const bool exponent =
                letter == u'E' && at + 1 < int(places.size()) && isDigit(places[at + 1].letter);
            if (!isDigit(letter) && letter != u'.' && !exponent)
                break;
            text += letter;
        }
        bool ok = false;
        setValue(at - 1, text.toDouble(&ok));
        if (!ok)
            fail();
        return at - 1;
    }

    int readReference(int at) {
        QString text;
        for (++at; at < int(places.size()) && places[at].letter != u']'; ++at)
            text += places[at].letter;
        if (at == int(places.size()))
            return at - 1; // never closed: no value
        bool ok = false;
        const int number = text.toInt(&ok);
        if (!ok)
            fail();
        setValue(at, reference(number));
        return at;
    }

    // The deepest parentheses first, then by rank, then from left to right. What stands behind a ")" that
    // closes nothing is never reached.
    std::vector<int> order() const {
        std::vector<int> order;
        for (int at = 0; at < int(places.size()); ++at)
            if (places[at].operation && places[at].depth >= 0)
                order.push_back(at);
        std::ranges::stable_sort(order, [this](int a, int b) {
            if (places[a].depth != places[b].depth)
                return places[a].depth > places[b].depth;
            return places[a].operation->rank < places[b].operation->rank;
        });
        return order;
    }

    // Operators take the nearest values still left on either side, whatever stands between: that alone makes
    // parentheses work, and stored formulas rely on its odd results ("2 3" is 3).
    void compute(int at) {
        Place &place = places[at];
        const bool isFunction = place.operation->rank == unaryRank;
        const bool unary = isFunction || (place.letter == u'-' && opensExpression(at));
        const double right = isFunction && nearestValue(at, 1) < 0 ? 0 : takeValue(at, 1); // "sf_staz()"
        const double left = unary ? 0 : takeValue(at, -1);
        if (place.operation->compute) {
            setValue(at, place.operation->compute(left, right));
            return;
        }
        const double argument = std::nearbyint(right);
        if (std::abs(argument) > std::numeric_limits<int>::max())
            fail();
        calledSqlFunction = place.sqlFunction;
        setValue(at, function(place.operation->callback, int(argument)));
    }

    bool opensExpression(int at) const {
        do
            --at;
        while (at >= 0 && QChar::isSpace(places[at].letter));
        return at < 0 || places[at].letter == u'(';
    }

    int nearestValue(int from, int step) const {
        for (int at = from + step; at >= 0 && at < int(places.size()); at += step)
            if (places[at].holdsValue)
                return at;
        return -1;
    }

    // Without its value an operator makes the whole formula 0: "3*-2" must not pass as 6.
    double takeValue(int from, int step) {
        const int at = nearestValue(from, step);
        if (at < 0)
            fail();
        places[at].holdsValue = false;
        return places[at].value;
    }

    void setValue(int at, double value) {
        if (!std::isfinite(value))
            fail();
        places[at].holdsValue = true;
        places[at].value = value;
    }

    std::vector<Place> places;
    const ReferenceCallback &reference;
    const FunctionCallback &function;
};

QString withoutComment(QString text) {
    const qsizetype open = text.lastIndexOf(u'{'), close = text.lastIndexOf(u'}');
    return open >= 0 && close > open ? text.remove(open, close - open + 1) : text;
}

// "condition ? above 0 : at 0". A negative condition leaves the text whole.
QString chosenPart(const QString &text, const ReferenceCallback &reference,
                   const FunctionCallback &function) {
    const qsizetype question = text.indexOf(u'?'), colon = text.indexOf(u':');
    if (question < 0 && colon < 0)
        return text;
    const double condition = Compile(text.left(std::max<qsizetype>(question, 0)), reference, function);
    if (condition < 0)
        return text;
    if (condition == 0)
        return colon < 0 ? QString() : text.sliced(colon + 1);
    const qsizetype end = colon < 0 ? text.size() : colon;
    return end > question ? text.sliced(question + 1, end - question - 1) : QString();
}

} // namespace

double Compile(const QString &expression, const ReferenceCallback &reference,
               const FunctionCallback &function) {
    try {
        std::vector<Place> places = shortened(expression);
        removeLineBreaks(places);
        return Expression(std::move(places), reference, function).value();
    } catch (const std::exception &) {
        return 0;
    }
}

double Analyze(QString text, const ReferenceCallback &reference, const FunctionCallback &function) {
    text = withoutComment(std::move(text));
    for (int condition = 0; condition < 2; ++condition)
        text = chosenPart(text, reference, function);
    return Compile(text, reference, function);
}
