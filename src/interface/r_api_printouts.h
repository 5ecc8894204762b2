#pragma once

#include <QString>

// Printouts about the current rows. Each writes one page in HTML to the host's path; a failure is left in
// mainLastError.
namespace RApi {

void GetGrafikDruk(const QString &FileName, bool drukKolorowy, bool DontUseImages, bool cbNieobecnosci);
void GetEwPrzebiegu(const QString &FileName, int Mc, int Rok, int Podzial, bool Sluzbowy, bool Prywatny,
                    bool Publiczny);
void GetKartaECP(const QString &FileName);
void GetZ15a(const QString &FileName, int Page);
void GetZ15b(const QString &FileName, int Page);

} // namespace RApi
