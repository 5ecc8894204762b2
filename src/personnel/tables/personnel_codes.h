#pragma once

#include "tables/description/table_data.h"

namespace tables {

inline constexpr QStringView insuranceTitleMask = u"9999-9-9;0;_";

// Of the tables whose contracts are numbered by register and year.
inline constexpr Index numberSeries = {.name = u"IX_Numer", .columns = u"X_IRejestr;Data_zawarcia_umowy"};

inline constexpr List<Code> earningCosts = {u"brak", u"normalne", u"podwyższone"};
inline constexpr List<Code> taxReliefs = {u"brak", u"x1", u"x2"};

// Contract, change of terms, notice of changed terms, termination.
inline constexpr List<Code> contractRowKinds = {u"U", u"Z", u"W", u"K"};

// How an employment ends. The mode of ending is counted within the way: each way has its own list below.
inline constexpr List<Code> waysOfEnding = {u"rozwiązanie", u"szczególne przypadki", u"wygaśnięcie", u" "};
inline constexpr List<Code> dissolutionModes = {
    u"za porozumieniem stron",
    u"przez pracodawcę za wypowiedzeniem",
    u"przez pracodawcę bez wypow.z przyczyn zawin.przez pracow.",
    u"przez pracodawcę bez wypow.z przyczyn niezawin.przez pracow.",
    u"przez pracownika za wypowiedzeniem",
    u"przez pracownika bez wypowiedzenia",
    u"z upływem czasu, na który była zawarta",
    u"z dniem ukończ.pracy, dla której wykonania była zawarta",
    u"inne",
};
inline constexpr List<Code> specialCaseModes = {
    u"przez pracown.bez wypow.za 7 dniowym uprzedzeniem",
    u"przez pracown.bez wypow.za 3 dniowym uprzedzeniem",
    u"przez syndyka lub likwidatora bez wypowiedzenia",
    u"inne",
};
inline constexpr List<Code> expiryModes = {u"z powodu śmierci pracodawcy", u"z powodu śmierci pracownika",
                                           u"z powodu tymczasowego aresztowania pracownika", u"inne"};

inline constexpr List<Code> deregistrationReasons = {
    u"100-ustanie tytułu do ubezpieczeń/ubezpieczenia",
    u"500-zgon osoby ubezpieczonej",
    u"600-inna przyczyna wyrejestrowania",
    u"700-zawieszenie wykonywania pozarolniczej działalności na podstawie przepisów o swobodzie działalności "
    u"gospodarczej",
    u"800-wyrejestrowanie pracownika w związku z przejściem zakładu pracy lub jego części na innego "
    u"pracodawcę w trybie art.231 KP",
};

} // namespace tables
