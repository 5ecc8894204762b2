#pragma once

#include <QString>

struct TDaneZusu {
    QString Ulica, Miasto, KodPocztowy, Telefon, Fax;
};

// Takes apart the address of a branch of ZUS, written so:
//
//     ul. Czerniakowska 16
//     00-701 Warszawa
//     Tel: 22 623 30 00, 22 623 30 01 Fax: 22 623 30 02
//
// Street and town keep the blank before them and the carriage return behind them.
TDaneZusu branchAddressParts(const QString &address);
