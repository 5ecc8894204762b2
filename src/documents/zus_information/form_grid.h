#pragma once

#include <QString>

#include <initializer_list>
#include <vector>

// The insurer's forms lay their fields out on a grid of twenty equal columns: labels, and values in thin
// black boxes. What is written here are lines of a template, or markup for the value of a tag; system tags in
// it are filled when the page is made.

inline constexpr QStringView white = u"#bgBiały#", shaded = u"#bgPośredni#", black = u"#bgCzarny#";

struct FormCell {
    int columns;
    QString content = {};
    QStringView attributes = {};
};
using FormRow = std::vector<FormCell>;

QString formTable(QStringView colour, const std::vector<FormRow> &rows, int cellSpacing = 1);

QString formLabel(QStringView text);
QString boldText(QStringView text);

QString formHeading(QStringView text); // a line of its own

// What only some pages have: with the tag "#flag#" set to "Tak".
QString onlyIf(QStringView flag, const QString &content);

// A value in a box. H is its place: L, C or R, V: T, C or B; anything else leaves it to the browser.
QString RMUAPole(const QString &value, QStringView H = {}, QStringView V = {}, bool bold = true);

QString RMUALiniaCiemna(int n); // a rule across the page, n points thick
QString RMUAOdstep(int n);      // a gap
inline constexpr int blockGap = 4;
