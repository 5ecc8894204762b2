#pragma once

#include <QStringView>

class TDataSet;
class TField;

// A contract's pay stands in numbered items, each a pay component with two values.
inline constexpr int mostPayItems = 20;

struct PayItem {
    TField &component; // X_ISkl01
    TField &given;     // X_01Zadany: the amount or rate agreed
    TField &computed;  // X_01Wyliczony: what the component's formula makes of it for this contract alone
};
PayItem payItem(const TDataSet &contract, int number); // from 1
int payItemCount(const TDataSet &contract);            // of those in use

// The column or field whose name has the number, with two digits, in the place of "%1".
QString numberedColumn(QStringView pattern, int number);
TField &numberedField(const TDataSet &row, QStringView pattern, int number);
