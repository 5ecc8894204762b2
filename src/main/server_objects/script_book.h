#pragma once

#include <QHash>
#include <QStringList>

// The T-SQL of the built-in procedures and functions, which stands in data/server_*.sql. T-SQL can't share an
// expression or a condition between two functions, so these files are made of named sections that include
// each other:
//
//     --: DayValue, Buffer, Day          begins a section, here one with two parameters
//     -- A comment at the margin is for the reader of the file; an indented one also goes to the server.
//     SUBSTRING($(Buffer), 2 * $(Day), 1)
//
//     --: fn_Example
//     ... SET @Value = $(DayValue, @NDP, 5)          arguments hold neither commas nor parentheses
class ScriptBook {
public:
    // Texts that the scripts get from outside, used as sections without parameters are.
    explicit ScriptBook(QHash<QString, QString> given) : given(std::move(given)) {}

    QStringList lines(const QString &section) const { return expand(section, {}).split(u'\n'); }

private:
    QString expand(const QString &name, const QStringList &arguments) const;

    QHash<QString, QString> given;
};
