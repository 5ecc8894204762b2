#include "documents/tag_categories.h"

#include <algorithm>
#include <array>

using namespace Qt::StringLiterals;

namespace {

const std::array<TagCategory, ctCount> &namedByUs() {
    static const std::array<TagCategory, ctCount> categories = {{
        {u"UNK"_s, u"UNKNOWN"_s},                                // ctUnknown
        {u"MEN"_s, u"Menu główne - Raporty"_s},                  // ctMainMenu
        {u"F"_s, u"Firma"_s},                                    // ctFirma
        {u"P"_s, u"Pracownik"_s},                                // ctPracownik
        {u"L"_s, u"Lista płac"_s},                               // ctLista
        {u"SKL"_s, u"Lista - składniki wynagrodzenia"_s},        // ctListaSkl
        {u"SYS"_s, u"Lista - pola systemowe"_s},                 // ctListaSys
        {u"PZL"_s, u"Pozycje listy płac"_s},                     // ctPozList
        {u"PRZ"_s, u"Przelew"_s},                                // ctPrzelew
        {u"D"_s, u"Dane personalne"_s},                          // ctPracDane
        {u"A"_s, u"Adresy"_s},                                   // ctAdres
        {u"B"_s, u"Rachunki bankowe"_s},                         // ctRachunki
        {u"R"_s, u"Członkowie rodziny"_s},                       // ctRodzina
        {u"W"_s, u"Wykształcenie"_s},                            // ctWyksztalcenie
        {u"O"_s, u"Obowiązek obrony"_s},                         // ctObowObr
        {u"BDL"_s, u"Badania lekarskie"_s},                      // ctBadLek
        {u"BHP"_s, u"Kursy BHP"_s},                              // ctBHP
        {u"N"_s, u"Niepełnosprawność"_s},                        // ctNiepeln
        {u"U"_s, u"Ubezpieczenia"_s},                            // ctUbezpiecz
        {u"S"_s, u"Samochód prywatny"_s},                        // ctSamochod
        {u"H"_s, u"Historia"_s},                                 // ctHistoria
        {u"US"_s, u"Urząd skarbowy"_s},                          // ctUrzSkarb
        {u"ZUS"_s, u"Rejestracja do ZUS"_s},                     // ctZus
        {u"AZ"_s, u"Aktualne zatrudnienie"_s},                   // ctAktZatr
        {u"UP"_s, u"Umowa o pracę"_s},                           // ctUmPraca
        {u"UPZ"_s, u"Umowa o pracę - skł.wynagr.(zadane)"_s},    // ctUmPracaSkladWz
        {u"UPW"_s, u"Umowa o pracę - skł.wynagr.(wyliczone)"_s}, // ctUmPracaSkladWw
        {u"UZ"_s, u"Umowa zlecenia"_s},                          // ctUmZlec
        {u"UZR"_s, u"Umowa zlecenia - raty"_s},                  // ctUmZlecRaty
        {u"UD"_s, u"Umowa o dzieło"_s},                          // ctUmDzielo
        {u"UDR"_s, u"Umowa o dzieło - raty"_s},                  // ctUmDzieloRaty
        {u"UO"_s, u"Umowa org.stanowiące"_s},                    // ctUmOrg
        {u"URL"_s, u"Karta urlopowa"_s},                         // ctKartUrl
        {u"ZAS"_s, u"Karta zasiłkowa"_s},                        // ctKartZas
        {u"NIE"_s, u"Nieobecności"_s},                           // ctNieobecn
        {u"EWK"_s, u"Koszty"_s},                                 // ctEwKoszt
        {u"EWP"_s, u"Potrącenia"_s},                             // ctEwPotr
        {u"KON"_s, u"Kontrahenci"_s},                            // ctKontrahent
        {u"PRN"_s, u"Parametry naliczania"_s},                   // ctParamNalicz
        {u"OWN"_s, u"Właściciele"_s},                            // ctOwner
        {u"RY"_s, u"Ryczałty i ekwiwalenty"_s},                  // ctRyczalty
        {u"WYP"_s, u"Wyposażenie"_s},                            // ctWyposazenie
        {u"ZSW"_s, u"Zaświadczenie"_s},                          // ctZasw
        {u"DNL"_s, u"Dane do naliczeń"_s},                       // ctDaneDoNaliczen
        {u"BO"_s, u"Bilans otwarcia"_s},                         // ctBO
        {u"AK"_s, u"Akord"_s},                                   // ctAkord
        {u"ODD"_s, u"Oddział"_s},                                // ctOddzial
        {u"SZK"_s, u"Szkolenia"_s},                              // ctKartSzkolen
        {u"ZFS"_s, u"ZFŚS"_s},                                   // ctSocjalne
        {u"DZI"_s, u"Dział"_s},                                  // ctDzial
        {u"ZES"_s, u"Zespół"_s},                                 // ctZespol
        {u"DEL"_s, u"Delegacje"_s},                              // ctDelegacje
        {u"KAR"_s, u"Kary i nagrody"_s},                         // ctKary
        {u"WKL"_s, u"Wkłady"_s},                                 // ctWklady
        {u"DN1"_s, u"Dane#1"_s},                                 // ctDane1
        {u"DN2"_s, u"Dane#2"_s},                                 // ctDane2
        {u"DN3"_s, u"Dane#3"_s},                                 // ctDane3
        {u"DN4"_s, u"Dane#4"_s},                                 // ctDane4
        {u"DN5"_s, u"Dane#5"_s},                                 // ctDane5
        {u"DN6"_s, u"Dane#6"_s},                                 // ctDane6
        {u"DN7"_s, u"Dane#7"_s},                                 // ctDane7
        {u"DN8"_s, u"Dane#8"_s},                                 // ctDane8
        {u"ZA1"_s, u"Zatrudnienie#1"_s},                         // ctZatr1
        {u"ZA2"_s, u"Zatrudnienie#2"_s},                         // ctZatr2
        {u"ZA3"_s, u"Zatrudnienie#3"_s},                         // ctZatr3
        {u"ZA4"_s, u"Zatrudnienie#4"_s},                         // ctZatr4
        {u"ZA5"_s, u"Zatrudnienie#5"_s},                         // ctZatr5
        {u"ZA6"_s, u"Zatrudnienie#6"_s},                         // ctZatr6
        {u"ZA7"_s, u"Zatrudnienie#7"_s},                         // ctZatr7
        {u"ZA8"_s, u"Zatrudnienie#8"_s},                         // ctZatr8
        {u"EW1"_s, u"Ewidencja#1"_s},                            // ctEwid1
        {u"EW2"_s, u"Ewidencja#2"_s},                            // ctEwid2
        {u"EW3"_s, u"Ewidencja#3"_s},                            // ctEwid3
        {u"EW4"_s, u"Ewidencja#4"_s},                            // ctEwid4
        {u"EW5"_s, u"Ewidencja#5"_s},                            // ctEwid5
        {u"EW6"_s, u"Ewidencja#6"_s},                            // ctEwid6
        {u"EW7"_s, u"Ewidencja#7"_s},                            // ctEwid7
        {u"EW8"_s, u"Ewidencja#8"_s},                            // ctEwid8
        {u"KOM"_s, u"Potrącenia komornicze"_s},                  // ctKomornik
        {u"UPA"_s, u"Umowa o praktykę absolwencką"_s},           // ctUmPraktAbs
        {u"ZDA"_s, u"Zdarzenia"_s},                              // ctZdarzenia
        {u"OK1"_s, u"Okno#1"_s},                                 // ctOkno1
        {u"OK2"_s, u"Okno#2"_s},                                 // ctOkno2
        {u"OK3"_s, u"Okno#3"_s},                                 // ctOkno3
        {u"OK4"_s, u"Okno#4"_s},                                 // ctOkno4
        {u"OK5"_s, u"Okno#5"_s},                                 // ctOkno5
        {u"OK6"_s, u"Okno#6"_s},                                 // ctOkno6
        {u"OK7"_s, u"Okno#7"_s},                                 // ctOkno7
        {u"OK8"_s, u"Okno#8"_s},                                 // ctOkno8
        {u"SQL"_s, u"Zestawienia SQL"_s},                        // ctSQL
        {u"OC"_s, u"Oceny"_s},                                   // ctOceny
        {u"USR"_s, u"Użytkownik"_s},                             // ctUser
        {u"SOK"_s, u"Składniki okresowe"_s},                     // ctSklOkr
        {u"DT1"_s, u"DoTabeli#1"_s},                             // ctDetail1
        {u"DT2"_s, u"DoTabeli#2"_s},                             // ctDetail2
        {u"DT3"_s, u"DoTabeli#3"_s},                             // ctDetail3
        {u"DT4"_s, u"DoTabeli#4"_s},                             // ctDetail4
        {u"DT5"_s, u"DoTabeli#5"_s},                             // ctDetail5
        {u"DT6"_s, u"DoTabeli#6"_s},                             // ctDetail6
        {u"DT7"_s, u"DoTabeli#7"_s},                             // ctDetail7
        {u"DT8"_s, u"DoTabeli#8"_s},                             // ctDetail8
        {u"UZG"_s, u"Umowa zlecenia - czas pracy"_s},            // ctUmZlecRozliczenie
        {u"ZGR"_s, u"Zgody RODO"_s},                             // ctZgody
        {u"PPK"_s, u"Pracownicze Plany Kapitałowe"_s},           // ctPPK
        {u"UWS"_s, u"Umowa współpracy"_s},                       // ctUmowyWspolpracy
        {u"RKP"_s, u"Roczna karta pracy"_s},                     // ctListaObecn
        {u"MKP"_s, u"Miesięczna karta pracy"_s},                 // ctKartaPracy
        {u"STA"_s, u"Stanowiska"_s},                             // ctStanowiska
        {u"WKP"_s, u"Wnioski z karty pracy"_s},                  // ctWnioskiKP
        {u"PZD"_s, u"Praca zdalna"_s},                           // ctPracaZdalna
    }};
    return categories;
}

} // namespace

std::span<TagCategory, ctCount> CategoryTable() {
    static std::array<TagCategory, ctCount> categories = namedByUs();
    return categories;
}

void resetCategoryNames() { std::ranges::copy(namedByUs(), CategoryTable().begin()); }

QString CategoryPrefix(const QString &description) {
    const auto found = std::ranges::find(CategoryTable(), description, &TagCategory::description);
    return found == CategoryTable().end() ? QString() : found->prefix;
}

std::span<const int> DataMenuOrder() {
    static constexpr int order[] = {
        0,  1,   2,  39, 46, 49, 50,  107, 3,  4,  5,  6,   42,  7,  8,   81,  82, 83,  84, 85, 86, 87, 88,
        -1, 9,   10, 11, 12, 13, 14,  15,  47, 90, 16, 17,  18,  19, 20,  102, 54, 55,  56, 57, 58, 59, 60,
        61, -1,  21, 22, 78, 52, 80,  103, 23, 62, 63, 64,  65,  66, 67,  68,  69, -1,  44, 24, 25, 26, 27,
        28, 101, 29, 30, 31, 79, 104, 43,  92, 41, 35, 105, 106, 32, 33,  34,  51, 109, 45, 53, 36, 40, 48,
        70, 71,  72, 73, 74, 75, 76,  77,  -1, 37, 91, 38,  89,  -1, 108, 93,  94, 95,  96, 97, 98, 99, 100};
    return order;
}
