#pragma once

#include <QString>

#include <vector>

// Takes apart and puts together the texts from which a table component builds its statements.
namespace rado {

// A SELECT from its own FROM or WHERE to the end; empty when it has none. Such a word inside parentheses,
// apostrophes, brackets or a comment belongs to a sub-select, a value or a name, and doesn't count.
QString fromPart(const QString &select);  // "FROM T WITH (NOLOCK) WHERE ([A]=1)"
QString wherePart(const QString &select); // "WHERE ([A]=1)"

// In filters "@" stands for "X_", except inside a text in apostrophes.
QString withSystemNames(const QString &filter);

// Whether it ends no parenthesis that it hasn't begun. Such a condition would end those around it.
bool isWholeCondition(const QString &condition);

// The names that a text holds in brackets, in order and each once.
QStringList bracketedNames(const QString &text);

struct OrderItem {
    QString name;
    bool descending = false;
};
std::vector<OrderItem> orderItems(const QString &order); // of "A;B DESC" or "A, B DESC"
QString orderBy(const QString &order);                   // " ORDER BY [A],[B] DESC"; empty without names

} // namespace rado
