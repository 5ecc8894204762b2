#pragma once

#include <QString>

// Compares as amounts where both are ones, else as texts. An empty value and a lone no-break space are equal.
// Any other operator than "=", ">", "<" and "!" (not equal) gives false.
bool comparisonHolds(QString left, QChar comparison, QString right);

// A condition "#Kwota>"1000"#" taken apart.
struct TemplateCondition {
    QString left, right; // tags with their "#", or literal texts
    QChar comparison;    // none: the tag's own truth
    bool rightIsTag = false;
};
TemplateCondition parsedCondition(const QString &text);
