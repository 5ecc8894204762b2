#pragma once

#include <QString>

namespace RApi {

bool GetZatrIndParams(const QString &Nazwa);
void SetDontValidateZatr(bool Value);

} // namespace RApi
