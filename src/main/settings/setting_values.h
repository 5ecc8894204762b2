#pragma once

#include "platform/system/variant.h"

#include <optional>

// Settings are rows of DBASEINIT: a scope, a section, a key, a type and the value as text.

enum TIniType : quint8 { itInteger = 1, itDate, itBoolean, itString, itMemo, itTime };

inline constexpr int settingLength = 200; // longer texts are cut when they are stored

// The stored form, the same whatever the regional formats are. Not cut yet.
QString settingText(const Variant &value, TIniType type);
std::optional<Variant> settingValue(const QString &text, TIniType type); // none: the text is no such value
