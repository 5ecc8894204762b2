#pragma once

#include <QString>

#include <functional>
#include <vector>

// A formula is stored with the numbers of the components and system fields that it refers to, so that a
// renaming breaks nothing, and shown with their names: "wskl(12,3)+[12]" reads "wskl(Premia,3)+[Premia]".
// What names nothing stays as it is, both ways.
struct FormulaNames {
    using List = std::vector<std::pair<int, QString>>;
    List components; // matched exactly
    List fields;     // short names, matched in any letter case
};
QString formulaWithNumbers(QStringView shown, const FormulaNames &names);

struct FormulaNumbers { // an empty name for a number that has none
    std::function<QString(int)> nameOfComponent, nameOfField;
};
QString formulaWithNames(QStringView stored, const FormulaNumbers &numbers);
