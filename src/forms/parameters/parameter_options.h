#pragma once

#include "payroll/system_fields/parameter_keys.h"

#include <QStringList>

// What a user can make of a parameter of a system field.
class ParameterOptions {
public:
    explicit ParameterOptions(ParameterKey key); // some options are rows of tables

    int placeOf(const QString &value) const; // the item that it stands for; -1 for none
    // None for a text that says nothing. Items may have the same text, so the place of the chosen one counts.
    std::optional<QString> valueOf(const QString &text, int chosen) const;

    const ParameterKind kind;
    QStringList items;   // what is chosen from
    QStringList letters; // of the items, where several may be chosen

private:
    int whenEmpty = 0;             // the item that an empty value stands for
    QStringView ofOtherTexts = {}; // the value of a text that is no item
};
