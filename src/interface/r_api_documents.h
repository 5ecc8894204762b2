#pragma once

#include "platform/system/money.h"

#include <QString>

// Documents printed from templates.
namespace RApi {

bool CreateMakiety(); // once for each firm, after it was connected
// Writes the pages of a document about the current rows and gives the first one's file.
bool PreviewMakieta(int Ide, const QString &KoncowkaNazwyPliku, const QString &FilePrefix, QString &Value);
const char16_t *KwotaSlownie(Money Kwota, quint8 Flags); // in words; the text lasts until the next call

} // namespace RApi
