#pragma once

#include <QString>

namespace RApi {

bool GetZatrIndParams(const QString &Nazwa);
void SetDontValidateZatr(bool Value);

bool UmPracaBeforeInsert(int Kind);
void PrepareUmowa(int TypUmowy);

} // namespace RApi
