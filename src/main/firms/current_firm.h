#pragma once

#include "platform/system/variant.h"

#include <QStringView>

// A column of the connected firm, wherever a host has left FirmT. Null while no firm is connected.
Variant currentFirmValue(QStringView column);
