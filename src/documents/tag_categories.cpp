/*
 * Names the categories that template tags belong to and gives their order in menus. A constant
 * table of names is expanded once into an array indexed by ctOps. CategoryTable hands out a
 * changeable copy of that array, which resetCategoryNames overwrites with the first names and
 * CategoryPrefix searches. Only position ties a name to its category, so the rows, the enum and
 * the numbers in DataMenuOrder must agree.
 */
#include "documents/tag_categories.h"

#include <algorithm>
#include <array>

using namespace Qt::StringLiterals;

namespace {

// Rows stand in the order of ctOps, and a row gets its number just by what comes before it. A row
// put in the wrong place would shift the names of the categories after it, so a new one goes into
// the enum and here at the same place.
constexpr struct {
    QStringView prefix, description;
    // A row with a count above 1 fills that many places in succession. DN%1 has 54 single entries
    // before it, so its count of 8 takes 54 to 61, as DN1 to DN8, and ZA1 follows at 62, which is
    // ctDane1 + 8.
    int count = 1; // so many, numbered at the "%1"
} namesByUs[] = {
    {u"UNK", u"UNKNOWN"},                                // ctUnknown
    {u"MEN", u"Menu główne - Raporty"},                  // ctMainMenu
    {u"F", u"Firma"},                                    // ctFirma
    {u"P", u"Pracownik"},                                // ctPracownik
    {u"L", u"Lista płac"},                               // ctLista
    {u"SKL", u"Lista - składniki wynagrodzenia"},        // ctListaSkl
    {u"SYS", u"Lista - pola systemowe"},                 // ctListaSys
    {u"PZL", u"Pozycje listy płac"},                     // ctPozList
    {u"PRZ", u"Przelew"},                                // ctPrzelew
    {u"D", u"Dane personalne"},                          // ctPracDane
    {u"A", u"Adresy"},                                   // ctAdres
    {u"B", u"Rachunki bankowe"},                         // ctRachunki
    {u"R", u"Członkowie rodziny"},                       // ctRodzina
    {u"W", u"Wykształcenie"},                            // ctWyksztalcenie
    {u"O", u"Obowiązek obrony"},                         // ctObowObr
    {u"BDL", u"Badania lekarskie"},                      // ctBadLek
    {u"BHP", u"Kursy BHP"},                              // ctBHP
    {u"N", u"Niepełnosprawność"},                        // ctNiepeln
    {u"U", u"Ubezpieczenia"},                            // ctUbezpiecz
    {u"S", u"Samochód prywatny"},                        // ctSamochod
    {u"H", u"Historia"},                                 // ctHistoria
    {u"US", u"Urząd skarbowy"},                          // ctUrzSkarb
    {u"ZUS", u"Rejestracja do ZUS"},                     // ctZus
    {u"AZ", u"Aktualne zatrudnienie"},                   // ctAktZatr
    {u"UP", u"Umowa o pracę"},                           // ctUmPraca
    {u"UPZ", u"Umowa o pracę - skł.wynagr.(zadane)"},    // ctUmPracaSkladWz
    {u"UPW", u"Umowa o pracę - skł.wynagr.(wyliczone)"}, // ctUmPracaSkladWw
    {u"UZ", u"Umowa zlecenia"},                          // ctUmZlec
    {u"UZR", u"Umowa zlecenia - raty"},                  // ctUmZlecRaty
    {u"UD", u"Umowa o dzieło"},                          // ctUmDzielo
    {u"UDR", u"Umowa o dzieło - raty"},                  // ctUmDzieloRaty
    {u"UO", u"Umowa org.stanowiące"},                    // ctUmOrg
    {u"URL", u"Karta urlopowa"},                         // ctKartUrl
    {u"ZAS", u"Karta zasiłkowa"},                        // ctKartZas
    {u"NIE", u"Nieobecności"},                           // ctNieobecn
    {u"EWK", u"Koszty"},                                 // ctEwKoszt
    {u"EWP", u"Potrącenia"},                             // ctEwPotr
    {u"KON", u"Kontrahenci"},                            // ctKontrahent
    {u"PRN", u"Parametry naliczania"},                   // ctParamNalicz
    {u"OWN", u"Właściciele"},                            // ctOwner
    {u"RY", u"Ryczałty i ekwiwalenty"},                  // ctRyczalty
    {u"WYP", u"Wyposażenie"},                            // ctWyposazenie
    {u"ZSW", u"Zaświadczenie"},                          // ctZasw
    {u"DNL", u"Dane do naliczeń"},                       // ctDaneDoNaliczen
    {u"BO", u"Bilans otwarcia"},                         // ctBO
    {u"AK", u"Akord"},                                   // ctAkord
    {u"ODD", u"Oddział"},                                // ctOddzial
    {u"SZK", u"Szkolenia"},                              // ctKartSzkolen
    {u"ZFS", u"ZFŚS"},                                   // ctSocjalne
    {u"DZI", u"Dział"},                                  // ctDzial
    {u"ZES", u"Zespół"},                                 // ctZespol
    {u"DEL", u"Delegacje"},                              // ctDelegacje
    {u"KAR", u"Kary i nagrody"},                         // ctKary
    {u"WKL", u"Wkłady"},                                 // ctWklady
    {u"DN%1", u"Dane#%1", 8},                            // ctDane1 and its successors
    {u"ZA%1", u"Zatrudnienie#%1", 8},                    // ctZatr1 and its successors
    {u"EW%1", u"Ewidencja#%1", 8},                       // ctEwid1 and its successors
    {u"KOM", u"Potrącenia komornicze"},                  // ctKomornik
    {u"UPA", u"Umowa o praktykę absolwencką"},           // ctUmPraktAbs
    {u"ZDA", u"Zdarzenia"},                              // ctZdarzenia
    {u"OK%1", u"Okno#%1", 8},                            // ctOkno1 and its successors
    {u"SQL", u"Zestawienia SQL"},                        // ctSQL
    {u"OC", u"Oceny"},                                   // ctOceny
    {u"USR", u"Użytkownik"},                             // ctUser
    {u"SOK", u"Składniki okresowe"},                     // ctSklOkr
    {u"DT%1", u"DoTabeli#%1", 8},                        // ctDetail1 and its successors
    {u"UZG", u"Umowa zlecenia - czas pracy"},            // ctUmZlecRozliczenie
    {u"ZGR", u"Zgody RODO"},                             // ctZgody
    {u"PPK", u"Pracownicze Plany Kapitałowe"},           // ctPPK
    {u"UWS", u"Umowa współpracy"},                       // ctUmowyWspolpracy
    {u"RKP", u"Roczna karta pracy"},                     // ctListaObecn
    {u"MKP", u"Miesięczna karta pracy"},                 // ctKartaPracy
    {u"STA", u"Stanowiska"},                             // ctStanowiska
    {u"WKP", u"Wnioski z karty pracy"},                  // ctWnioskiKP
    {u"PZD", u"Praca zdalna"},                           // ctPracaZdalna
};

const std::array<TagCategory, ctCount> &namedByUs() {
    static const auto categories = [] {
        std::array<TagCategory, ctCount> all;
        auto *next = all.begin();
        // The counts must add up to ctCount, now 110: next moves on without a check against the
        // end, and with fewer entries the last categories would keep empty names.
        for (const auto &[prefix, description, count] : namesByUs)
            for (int number = 1; number <= count; ++number) {
                // Prefix and description get the same number, so the fifth entry of EW%1 is EW5
                // with Ewidencja#5. Text without a %1 passes through unchanged.
                const auto numbered = [&](QStringView text) {
                    return text.toString().replace(u"%1"_s, QString::number(number));
                };
                *next++ = {numbered(prefix), numbered(description)};
            }
        return all;
    }();
    return categories;
}

} // namespace

// There is one copy for the whole program: a description changed through the span shows in menus
// and searches from then on. A reset writes into the same array, so a span that a caller has kept
// stays valid.
std::span<TagCategory, ctCount> CategoryTable() {
    static std::array<TagCategory, ctCount> categories = namedByUs();
    return categories;
}

void resetCategoryNames() { std::ranges::copy(namedByUs(), CategoryTable().begin()); }

// The whole description must match, letter case included: Pracownik gives P, pracownik gives
// nothing. If two categories bear the same description, the lower number wins. After a description
// has been replaced, its old text isn't found until a reset.
QString CategoryPrefix(const QString &description) {
    const auto found = std::ranges::find(CategoryTable(), description, &TagCategory::description);
    return found == CategoryTable().end() ? QString() : found->prefix;
}

std::span<const int> DataMenuOrder() {
    // The numbers are values of ctOps: 3 is ctPracownik, 107 is ctStanowiska. Each category from 0
    // to 109 stands here once, among five separators. A new one has to be added by hand, or the
    // menus built from this order leave it out even when the document offers it.
    static constexpr int order[] = {
        0,  1,   2,  39, 46, 49, 50,  107, 3,  4,  5,  6,   42,  7,  8,   81,  82, 83,  84, 85, 86, 87, 88,
        -1, 9,   10, 11, 12, 13, 14,  15,  47, 90, 16, 17,  18,  19, 20,  102, 54, 55,  56, 57, 58, 59, 60,
        61, -1,  21, 22, 78, 52, 80,  103, 23, 62, 63, 64,  65,  66, 67,  68,  69, -1,  44, 24, 25, 26, 27,
        28, 101, 29, 30, 31, 79, 104, 43,  92, 41, 35, 105, 106, 32, 33,  34,  51, 109, 45, 53, 36, 40, 48,
        70, 71,  72, 73, 74, 75, 76,  77,  -1, 37, 91, 38,  89,  -1, 108, 93,  94, 95,  96, 97, 98, 99, 100};
    return order;
}
