#pragma once

#include <QString>

// The leave of the current employment.
namespace RApi {

int GetDniUrlChor(int YearP);
int GetGodzUrlPozostalo(int Rodzaj, int Year, int Mon, int Day, QString &Godz8Days);

} // namespace RApi
