#include "documents/engine/conditions.h"

#include "documents/engine/tag_modifiers.h"

using namespace Qt::StringLiterals;

bool comparisonHolds(QString left, QChar comparison, QString right) {
    const auto compare = [&](const auto &a, const auto &b) {
        switch (comparison.unicode()) {
        case u'=':
            return a == b;
        case u'!':
            return a != b;
        case u'>':
            return a > b;
        case u'<':
            return a < b;
        default:
            return false;
        }
    };
    for (QString *value : {&left, &right})
        if (*value == emptyCell)
            value->clear();
    const auto leftAmount = readAmount(left), rightAmount = readAmount(right);
    return leftAmount && rightAmount ? compare(*leftAmount, *rightAmount) : compare(left, right);
}

TemplateCondition parsedCondition(const QString &text) {
    if (const qsizetype quotation = text.indexOf(u'"'); quotation > 0)
        return {.left = text.first(quotation - 1) + u'#',
                .right =
                    text.sliced(quotation + 1).chopped(std::min<qsizetype>(2, text.size() - quotation - 1)),
                .comparison = text[quotation - 1]};
    for (const QChar comparison : u"=><!"_s)
        if (const qsizetype at = text.indexOf(comparison); at >= 0)
            return {.left = text.first(at) + u'#',
                    .right = u'#' + text.sliced(at + 1),
                    .comparison = comparison,
                    .rightIsTag = true};
    return {.left = text};
}
