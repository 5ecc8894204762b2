#include "documents/bailiff_certificate/bailiff_options.h"

#include "documents/print_options.h"

namespace {

#define OPTION(name)                                                                                         \
    { u"" #name, &BailiffOptions::name }
constexpr PrintOption<BailiffOptions> options[] = {
    OPTION(mainZaswZPotracenia), OPTION(mainZaswMiesOd),       OPTION(mainZaswRokOd),
    OPTION(mainZaswMiesDo),      OPTION(mainZaswRokDo),        OPTION(mainZaswWgOkresu),
    OPTION(mainZaswRejestrOd),   OPTION(mainZaswRejestrDo),    OPTION(mainZaswZaznaczoneListy),
    OPTION(mainZaswTabelka),     OPTION(mainZaswDrukujCel),    OPTION(mainZaswCel),
    OPTION(mainZaswUwagi),       OPTION(mainZaswDzienWyplaty), OPTION(mainZaswZaMiesiace),
};
#undef OPTION

} // namespace

CountedLists BailiffOptions::lists() const {
    return {.monthFrom = mainZaswMiesOd,
            .yearFrom = mainZaswRokOd,
            .monthTo = mainZaswMiesDo,
            .yearTo = mainZaswRokDo,
            .basis = mainZaswWgOkresu,
            .registerFrom = mainZaswRejestrOd,
            .registerTo = mainZaswRejestrDo,
            .selectedOnly = mainZaswZaznaczoneListy};
}

bool BailiffOptions::showsWholePeriod() const {
    return mainZaswTabelka == oneSum || mainZaswTabelka == monthByMonth;
}

BailiffOptions bailiffOptions() {
    const auto chosen = chosenOptions<BailiffOptions>(options);
    chosen.lists().check();
    return chosen;
}
