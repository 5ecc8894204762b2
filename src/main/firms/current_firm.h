#pragma once

#include "platform/system/variant.h"

#include <QStringView>

// Columns of FIRM, wherever a host has left FirmT.
//
// The connected firm has the data, the definitions and the rights. Where employers are treated as firms,
// several share them, each with a row of FIRM of its own, which says what he pays for his people and how he
// is named.

Variant firmValue(int firm, QStringView column); // null while no firm is connected

int chosenFirm(); // of the employer whom the user has chosen; the connected one without
int payingFirm(); // of the one who employs the current employee, else the chosen one
inline Variant chosenFirmValue(QStringView column) { return firmValue(chosenFirm(), column); }
inline Variant currentFirmValue(QStringView column) { return firmValue(payingFirm(), column); }

// What such a column of the paying firm held on that day. The history has earlier values only: after the
// last, the present one counts.
Money firmAmountOn(const QString &column, TDateTime day);

enum class UnitKind { other, school, healthService, temporaryWorkAgency }; // Rodzaj_jednostki
inline UnitKind firmUnitKind() { return UnitKind(currentFirmValue(u"Rodzaj_jednostki").toInt()); }
inline bool isBudgetUnit() { return currentFirmValue(u"RodzajPodatnika").toInt() == 3; }

// Who employs the current employee, 0 when nobody says. The personnel module tells it.
inline int (*employerOfEmployee)() = nullptr;
