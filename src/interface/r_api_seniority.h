#pragma once

#include "platform/system/date_time.h"

#include <QString>

// The seniority of the current employee, and the closing dates of registers. The addresses are the host's, of
// a TOkres or a TOkresArray; they need not be aligned. A failure leaves empty periods there.
namespace RApi {

void StazNaDzien(int IZatrudnienie, int mode, TDateTime OdDnia, TDateTime NaDzien, void *Staze);
// Mode 0: all of it, 1: in the current employment, 2: apart from that. Any other writes nothing.
void GetStaz(int Staz, int Mode, TDateTime ADate, void *P);
TDateTime WhenStaz(int Staz, const void *P);
TDateTime WhenStazBegins(int Staz, TDateTime ADate); // had there been no break in it

bool DostepnaData(const QString &Nazwa, TDateTime Data, bool Silent, bool Blokada);

} // namespace RApi
