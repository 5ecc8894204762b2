#pragma once

#include "platform/system/money.h"

#include <QString>

#include <optional>

// How people read and type the value of a pay component, by its Typ_pola_Wz or Typ_pola_Ww.
enum class ComponentValueType { amount, quantity, percentage, yesOrNo };

// A number that is 0 is left blank, and so is a value of any other type.
QString componentValueText(double value, ComponentValueType type, int decimalsOfAmount = 2);

// A list that was computed while the component had more decimals than today shows what it paid.
int decimalsOfPaid(Money amount, int decimalsToday);

// 0 when it is no number, none when the type is unknown.
std::optional<double> typedComponentValue(QString text, ComponentValueType type);
