/*
 * Describes employees' disability rulings, with the code lists that give their stored numbers a
 * meaning. A ruling has a degree, an incapacity, a validity period and up to three causes. Codes
 * are stored as places in their lists, so the numbers printed at the start of the texts are not
 * necessarily the stored ones.
 */
#include "tables/description/common_codes.h"

namespace tables {

// The stored code is the place from 0, not the printed number: "11" is stored as 1, "20" as 7,
// "31" as 8 and "42" as 15. Anything that needs the official number must take it from the text. A
// new entry in the middle would shift the codes of all that follow it, and stored rows would then
// show another ruling.
constexpr List<Code> incapacities = {
    u"01 - brak orzeczenia",
    u"11 - częściowo na czas nieokreślony",
    u"12 - częściowo na czas określony",
    u"13 - całkowicie na czas nieokreślony",
    u"14 - całkowicie na czas określony",
    u"15 - całkowicie i niezdolna do samodz.egzyst.na czas nieokreślony",
    u"16 - całkowicie i niezdolna do samodz.egzyst.na czas określony",
    u"20 - orzeczenie przekwalifik.ze wzgl.na niezdolność do pracy w zawodzie",
    u"31 - III grupa inwalidzka na czas nieokreślony",
    u"32 - III grupa inwalidzka na czas określony",
    u"33 - II grupa inwalidzka na czas nieokreślony",
    u"34 - II grupa inwalidzka na czas określony",
    u"35 - I grupa inwalidzka na czas nieokreślony",
    u"36 - I grupa inwalidzka na czas określony",
    u"41 - stała niezdoln.w gosp.rolnym z zasiłkiem pielęgnacyjnym",
    u"42 - stała niezdoln.w gosp.rolnym bez zasiłku pielęgnacyjnego",
};

// Here the place and the printed number agree, because "brak" takes 0: "01-U" is stored as 1 and
// "12-C" as 12. Keep "brak" first and leave no gaps, or the two drift apart.
constexpr List<Code> disabilityCauses = {
    u"brak",
    u"01-U - upośledzenie umysłowe",
    u"02-P - choroby psychiczne",
    u"03-L - zaburzenia głosu, mowy i choroby słuchu",
    u"04-O - choroby narządu wzroku",
    u"05-R - upośledzenie narządu ruchu",
    u"06-E - epilepsja",
    u"07-S - choroby układu oddechowego i krążenia",
    u"08-T - choroby układu pokarmowego",
    u"09-M - choroby układu moczowo-płciowego",
    u"10-N - choroby neurologiczne",
    u"11-I - inne",
    u"12-C - całościowe zaburzenia rozwojowe np. autyzm",
};

// The index serves searches by employee, who may have several rows for successive periods. The
// three cause columns share one list and 0 means no cause in each. In Grupa_inwalidzka the code
// equals the group number, again because "brak" takes 0.
constexpr Table disabilities = {
    .name = u"Niepelno",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Grupa_inwalidzka",
             .type = Type::smallint,
             .label = u"Grupa inwalidzka",
             .codes = {u"brak", u"1", u"2", u"3"}},
            {.name = u"Stopien_niepelnosprawn",
             .type = Type::smallint,
             .label = u"Stopień niepełnosprawn.",
             .codes = disabilityDegrees},
            {.name = u"Data_przyznania", .type = Type::date},
            {.name = u"Termin_badan", .type = Type::date, .label = u"Termin badań"},
            {.name = u"Niezdolnosc_do_pracy",
             .type = Type::smallint,
             .label = u"Niezdolność do pracy",
             .codes = incapacities},
            {.name = u"Okres_od", .type = Type::date, .label = u"Od"},
            {.name = u"Okres_do", .type = Type::date, .label = u"Do"},
            {.name = u"Przyczyny_niepelnosprawn",
             .type = Type::smallint,
             .label = u"Przyczyny niepełnosprawn.",
             .codes = disabilityCauses},
            {.name = u"Przyczyny_niepelnosprawn2",
             .type = Type::smallint,
             .label = u"Przyczyny niepełnosprawn.2",
             .codes = disabilityCauses},
            {.name = u"Przyczyny_niepelnosprawn3",
             .type = Type::smallint,
             .label = u"Przyczyny niepełnosprawn.3",
             .codes = disabilityCauses},
            {.name = u"KosztySOD", .type = Type::currency, .label = u"Koszty SOD"},
            {.name = u"Portier", .type = Type::boolean, .label = u"Obniżenie ryczałtu"},
            {.name = u"Szczeg_schorz", .type = Type::boolean, .label = u"Szczególne schorz."},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_IPracownik", .columns = u"X_IPracownik"}},
};

const Registration disabilityTables{disabilities};

} // namespace tables
