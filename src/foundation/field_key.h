#pragma once

#include "foundation/main_var.h"

// The key's byte for a place of a coded value. Values longer than the key start again at its first byte.
inline quint8 fieldKeyByte(int place) {
    return quint8(MainVar::mainFieldKey[place % MainVar::mainFieldKey.size()]);
}
