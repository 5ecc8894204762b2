#pragma once

#include "platform/system/variant.h"

#include <QStringView>

// A column of the connected firm, wherever a host has left FirmT. Null while no firm is connected.
Variant currentFirmValue(QStringView column);

// What such a column held on that day. The history has earlier values only: after the last, the present one
// counts.
Money firmAmountOn(const QString &column, TDateTime day);

enum class UnitKind { other, school, healthService, temporaryWorkAgency }; // Rodzaj_jednostki
inline UnitKind firmUnitKind() { return UnitKind(currentFirmValue(u"Rodzaj_jednostki").toInt()); }
inline bool isBudgetUnit() { return currentFirmValue(u"RodzajPodatnika").toInt() == 3; }
