#pragma once

#include <QString>

// "Pracownik Nowak Anna": how messages of the benefit registers begin.
QString GetName();

// Of the benefit card that is being changed, unless people know it already.
void warnOfCard(const QString &warning);
