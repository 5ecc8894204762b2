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
    ctDane1,
    ctDane2,
    ctDane3,
    ctDane4,
    ctDane5,
    ctDane6,
    ctDane7,
    ctDane8,
    ctZatr1,
    ctZatr2,
    ctZatr3,
    ctZatr4,
    ctZatr5,
    ctZatr6,
    ctZatr7,
    ctZatr8,
    ctEwid1,
    ctEwid2,
    ctEwid3,
    ctEwid4,
    ctEwid5,
    ctEwid6,
    ctEwid7,
    ctEwid8,
    ctKomornik,
    ctUmPraktAbs,
    ctZdarzenia,
    ctOkno1,
    ctOkno2,
    ctOkno3,
    ctOkno4,
    ctOkno5,
    ctOkno6,
    ctOkno7,
    ctOkno8,
    ctSQL,
    ctOceny,
    ctUser,
    ctSklOkr,
    ctDetail1,
    ctDetail2,
    ctDetail3,
    ctDetail4,
    ctDetail5,
    ctDetail6,
    ctDetail7,
    ctDetail8,
    ctUmZlecRozliczenie,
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
