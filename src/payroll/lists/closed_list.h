#pragma once

#include <QString>

// As the server knows it: another program may have closed the list since a register showed that it paid an
// entry. False for no list.
bool isListClosed(int list);
QString numberOfList(int list);
