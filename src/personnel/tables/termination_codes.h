#pragma once

#include "tables/description/table_data.h"

namespace tables {

// ZUS codes of how an employment ended. A code is entered by its text, so every blank counts, also the
// no-break and the double ones.
inline constexpr List<Code> zusTerminationCodes = {
    u"",
    u"20R - bez wypowiedzenia, przez pracownika w\u00A0związku przejściem zakładu pracy lub jego części na "
    u"innego pracodawcę",
    u"21R - w\u00A0wyniku nieuzgodnienia nowych warunków pracy i\u00A0płacy, zaproponowanych przez "
    u"pracodawcę z\u00A0dniem przejęcia zakładu pracy lub jego części",
    u"22R - na mocy porozumienia stron",
    u"23R - wypowiedzenie przez pracodawcę",
    u"24R - wypowiedzenie przez pracownika",
    u"25R - bez wypowiedzenia przez pracodawcę, naruszenie obowiązków pracowniczych",
    u"26R - bez wypowiedzenia, popełnienie przestępstwa",
    u"27R - bez wypowiedzenia, utrata koniecznych  uprawnień",
    u"28R - z\u00A0upływem czasu, na który była zawarta umowa o\u00A0pracę",
    u"29R - z\u00A0dniem ukończenia pracy, dla której wykonania była zawarta umowa",
    u"30R - ze skróconym okresem wypowiedzenia, w trybie art. 361 ustawy z dnia 26 czerwca 1974 r. – Kodeks  "
    u"pracy albo na podstawie przepisów innych ustaw",
    u"31R - przywrócenie do pracy i\u00A0zatrudnienie u\u00A0innego pracodawcy",
    u"32R - bez wypowiedzenia przez pracodawcę, niezdolność do pracy dłuższa niż 3 miesiące",
    u"33R - bez wypowiedzenia przez pracodawcę, wyczerpanie okresu zasiłkowego, pobierania świadczenia "
    u"rehabilitacyjnego",
    u"34R - bez wypowiedzenia przez pracodawcę, usprawiedliwiona nieobecność dłuższa niż 1\u00A0miesiąc",
    u"35R - bez wypowiedzenia przez pracownika, orzeczenie o\u00A0szkodliwym wpływie wykonywanej pracy na "
    u"zdrowie",
    u"36R - bez wypowiedzenia przez pracownika, naruszenie obowiązków przez pracodawcę",
    u"37R - w\u00A0przypadkach określonych w\u00A0przepisach szczególnych, innych niż określone "
    u"w\u00A0części XVI",
    u"38R - powołanie u\u00A0innego pracodawcy",
    u"39R - odwołanie",
    u"40R - odwołanie bez wypowiedzenia",
    u"41R - wygaśnięcie mandatu",
    u"42R - z\u00A0pracownikiem młodocianym w\u00A0związku z\u00A0orzeczeniem lekarskim o\u00A0pracy "
    u"zagrażającej zdrowiu",
    u"43R - z\u00A0przyczyn niedotyczących pracownika, grupowe zwolnienie – porozumienie stron",
    u"44R - z\u00A0przyczyn niedotyczących pracownika, grupowe zwolnienie – wypowiedzenie",
    u"45R - z\u00A0przyczyn niedotyczących pracownika, indywidualne zwolnienie – wypowiedzenie",
    u"46R - z\u00A0przyczyn niedotyczących pracownika, indywidualne zwolnienie – porozumienie stron",
    u"47W - brak powrotu do pracy po zakończeniu stosunku pracy z\u00A0wyboru",
    u"48W - śmierć pracownika",
    u"49W - śmierć pracodawcy",
    u"50W - tymczasowe aresztowanie",
    u"51W - powołanie do zawodowej służby wojskowej",
    u"52W - brak powrotu do pracy po zwolnieniu z\u00A0czynnej służby wojskowej",
    u"53W - w\u00A0przypadkach określonych w\u00A0przepisach szczególnych, innych niż określone "
    u"w\u00A0części XVI",
};

// ZUS codes of the legal basis of the end; there is no 456. The place in the list is what is stored.
inline constexpr List<Code> zusLegalBasisCodes = {
    u"",
    u"400",
    u"401",
    u"402 - art. 30 § 1 pkt 1 ustawy z\u00A0dnia 26 czerwca 1974 r. – Kodeks pracy",
    u"403",
    u"404",
    u"405",
    u"406",
    u"407",
    u"408 - art. 30 § 1 pkt 5 ustawy z\u00A0dnia 26 czerwca 1974 r. Kodeks pracy w\u00A0brzmieniu "
    u"obowiązującym do dnia 21 lutego 2016 r.",
    u"409",
    u"410",
    u"411",
    u"412",
    u"413",
    u"414",
    u"415",
    u"416",
    u"417",
    u"418",
    u"419",
    u"420",
    u"421",
    u"422",
    u"423",
    u"424",
    u"425",
    u"426",
    u"427",
    u"428",
    u"429",
    u"430",
    u"431",
    u"432",
    u"433",
    u"434",
    u"435",
    u"436",
    u"437",
    u"438",
    u"439",
    u"440",
    u"441",
    u"442",
    u"443",
    u"444",
    u"445",
    u"446",
    u"447",
    u"448",
    u"449",
    u"450",
    u"451",
    u"452",
    u"453",
    u"454",
    u"455",
    u"457",
    u"458",
    u"459",
    u"460",
    u"461",
    u"462",
    u"463",
    u"550 - inna niż określona w\u00A0kodach od 400 do 455 i\u00A0od 457 do 463 – podstawa prawna "
    u"rozwiązania lub wygaśnięcia stosunku pracy lub stosunku służbowego",
};

} // namespace tables
