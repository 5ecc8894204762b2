#pragma once

#include <QString>

// The register of tax offices as tax returns name them (data/tax_offices.tsv). Both throw for an empty code
// and for one that the register lacks. The file has never been compared with the official register.

QString GetKodNaczUrz(const QString &kod); // "0202 - NACZELNIK URZĘDU SKARBOWEGO W BOLESŁAWCU"
// The code itself. The info names the form or the party that it belongs to, for the message.
QString GetKodUrzeduSkarbowego(const QString &kod, const QString &info);
