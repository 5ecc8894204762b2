#pragma once

#include <QString>

#include <bitset>
#include <span>

// What the tags of a template can be about. Numbers are part of what hosts and the catalogue agree on.
enum ctOps {
    ctUnknown,
    ctMainMenu,
    ctFirma,
    ctPracownik,
    ctLista,
    ctListaSkl,
    ctListaSys,
    ctPozList,
    ctPrzelew,
    ctPracDane,
    ctAdres,
    ctRachunki,
    ctRodzina,
    ctWyksztalcenie,
    ctObowObr,
    ctBadLek,
    ctBHP,
    ctNiepeln,
    ctUbezpiecz,
    ctSamochod,
    ctHistoria,
    ctUrzSkarb,
    ctZus,
    ctAktZatr,
    ctUmPraca,
    ctUmPracaSkladWz,
    ctUmPracaSkladWw,
    ctUmZlec,
    ctUmZlecRaty,
    ctUmDzielo,
    ctUmDzieloRaty,
    ctUmOrg,
    ctKartUrl,
    ctKartZas,
    ctNieobecn,
    ctEwKoszt,
    ctEwPotr,
    ctKontrahent,
    ctParamNalicz,
    ctOwner,
    ctRyczalty,
    ctWyposazenie,
    ctZasw,
    ctDaneDoNaliczen,
    ctBO,
    ctAkord,
    ctOddzial,
    ctKartSzkolen,
    ctSocjalne,
    ctDzial,
    ctZespol,
    ctDelegacje,
    ctKary,
    ctWklady,
    ctDane1, // of eight
    ctZatr1 = ctDane1 + 8,
    ctEwid1 = ctZatr1 + 8,
    ctKomornik = ctEwid1 + 8,
    ctUmPraktAbs,
    ctZdarzenia,
    ctOkno1, // of eight
    ctSQL = ctOkno1 + 8,
    ctOceny,
    ctUser,
    ctSklOkr,
    ctDetail1, // of eight
    ctUmZlecRozliczenie = ctDetail1 + 8,
    ctZgody,
    ctPPK,
    ctUmowyWspolpracy,
    ctListaObecn,
    ctKartaPracy,
    ctStanowiska,
    ctWnioskiKP,
    ctPracaZdalna,
    ctCount
};
using ctSet = std::bitset<ctCount>;

// Where a user's table stands for a category, its name takes the place of the description.
struct TagCategory {
    QString prefix;      // of its tags: "#P_Nazwisko#"
    QString description; // for menus and for "#LOOP Pracownik#"
};
std::span<TagCategory, ctCount> CategoryTable();

void resetCategoryNames(); // without those of users' tables

// By the description; empty for none.
QString CategoryPrefix(const QString &description);

// The order in menus; -1 is a separator.
std::span<const int> DataMenuOrder();
