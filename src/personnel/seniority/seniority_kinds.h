#pragma once

#include "foundation/dates/okres.h"

#include <array>

// The numbers are what hosts and formulas pass.
enum stazOps {
    stazStaz,              // general
    stazBranzowy,          // in the trade
    stazUrlop,             // for leave
    stazJubileuszowy,      // for jubilee awards
    stazStanowiskowy,      // in the position
    stazWylaczony,         // days on which seniority is switched off
    stazWspolneSwiadectwo, // within the common certificate of employment
};
inline constexpr int seniorityKindCount = 7;

struct TOkresArray {
    std::array<TOkres, seniorityKindCount> Okres;
};

// The kinds that a row of the history counts to, and an absence is taken off, by a flag of their own.
struct FlaggedSeniority {
    stazOps kind;
    QStringView counts, length; // columns of HISTORIA
    QStringView reduces;        // column of OkresHis
};
inline constexpr FlaggedSeniority flaggedSeniorities[] = {
    {stazStaz, u"Zaliczyc_do_stazu", u"Okres_do_stazu", u"Pomn_staz_staz"},
    {stazBranzowy, u"Zaliczyc_do_stazu_branz", u"Okres_do_stazu_branz", u"Pomn_staz_branz"},
    {stazUrlop, u"Zaliczyc_do_urlopu", u"Okres_do_urlopu", u"Pomn_staz_urlop"},
    {stazJubileuszowy, u"Zaliczyc_do_jubileuszu", u"Okres_do_jubileuszu", u"Pomn_staz_jubil"},
    {stazStanowiskowy, u"Zaliczyc_do_stanowiska", u"Okres_do_stanowiska", u"Pomn_staz_stanow"},
};

// Rodzaj_zatrudnienia of a row that is no current employment.
enum class Activity { unemployed, publicSector, privateSector, farming, schooling, trainee };

// Which of them a count admits. All work, public, private or on a farm, hangs on rzPozostale alone.
enum rzOps { rzBezrobotny, rzPanstwowy, rzPrywatny, rzRolnictwo, rzSzkola, rzPozostale };
class TSetOfrzOps {
public:
    constexpr TSetOfrzOps(std::initializer_list<rzOps> members) {
        for (const rzOps member : members)
            bits |= quint8(1 << member);
    }
    constexpr bool contains(rzOps member) const { return bits & 1 << member; }

private:
    quint8 bits = 0;
};
inline constexpr TSetOfrzOps usualActivities = {rzBezrobotny, rzSzkola, rzPozostale};

// In the place of an employment's X_I.
inline constexpr int allEmployments = 0, earlierEmploymentsOnly = -1;
