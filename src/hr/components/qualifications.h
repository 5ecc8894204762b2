/*
 * Describes the qualification library and the tables that point into it: requirements of a post,
 * recruitment stages, qualification sets and assessment grades. Rows in those tables hold only a
 * key, and the name and description are looked up in KwalifikacjeT. Two physical tables are each
 * presented as several components, where a filter on flag columns decides which rows belong to
 * which. REKRKWAL is split in two by STANOWISKO, and OCENAKWAL in four by STANOWISKO and
 * PRZELOZONY. Each of these filtered components also marks its master link as custom, so a new one
 * should carry both settings.
 */
#pragma once

#include "tables/description/table_data.h"

// Qualifications, and their grades in assessments and recruitment stages.

namespace tables::administration {

// For tables whose key column is X_I_KWAL: the post's requirements and both recruitment lists.
// Tables keyed by X_IKwalifikacji need gradeFields instead.
constexpr List<Field> qualificationFields = {
    {.name = u"NAZWA", .lookup = u"X_I_KWAL -> KwalifikacjeT.NAZWA"},
    {.name = u"OPIS", .lookup = u"X_I_KWAL -> KwalifikacjeT.OPIS"},
};

// Shared by the four OCENAKWAL components, so a field added here appears in each of them. It reads
// the same library as qualificationFields but through another key column, which is why the two
// lists cannot be merged.
constexpr List<Field> gradeFields = {
    {.name = u"NAZWA", .lookup = u"X_IKwalifikacji -> KwalifikacjeT.NAZWA"},
    {.name = u"Opis", .lookup = u"X_IKwalifikacji -> KwalifikacjeT.OPIS"},
};

// Two independent keys into the same employee lookup, so a stage has room for two leaders at most.
// A third would need its own key column as well as an entry here.
constexpr List<Field> stageFields = {
    {.name = u"Prowadzacy1",
     .label = u"Prowadzący 1",
     .lookup = u"X_IProwadzacy1 -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"Prowadzacy2",
     .label = u"Prowadzący 2",
     .lookup = u"X_IProwadzacy2 -> LDM.LkPracownikT.Nazwisko_Imie"},
};

// Parent of the four grade components, which follow OcenaS through X_IOceny. Its link to the
// employee uses X_IPracownika, with a final "a", whereas the awards table uses X_IPracownik.
constexpr Component OcenaT = {.name = u"OcenaT",
                              .table = u"OCENA",
                              .outwardName = u"OCENY ROZWOJU",
                              .details = u"Oceny rozwoju",
                              .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownika"},
                              .autoTransact = true,
                              .confirmDelete = true};

// Most lookups in this header end here, at NAZWA or OPIS. Since rows elsewhere keep only the key,
// correcting a name here changes what is shown for old assessments and recruitments too.
constexpr Component KwalifikacjeT = {.name = u"KwalifikacjeT",
                                     .table = u"KWALIFIKACJE",
                                     .outwardName = u"KWALIFIKACJE",
                                     .details = u"Biblioteka kwalifikacji",
                                     .confirmDelete = true};

// Hosts and templates know the outward name in this spelling.
constexpr Component ST_KwalT = {.name = u"ST_KwalT",
                                .table = u"ST_KWAL",
                                .outwardName = u"KWALIFIKCJE STANOWISKA",
                                .details = u"Kwalifikacje na stanowisku",
                                .master = {.source = u"StanowiskaS", .column = u"X_I_STANOWISKA"},
                                .fields = qualificationFields,
                                .confirmDelete = true};

// Its source, RekrEtapyS, is the master of both recruitment qualification lists. They link by
// X_I_REKRUT, the same column that ties a stage to its recruitment, and not by a key of the stage
// itself.
constexpr Component RekrEtapyT = {.name = u"RekrEtapyT",
                                  .table = u"REKRETAP",
                                  .outwardName = u"ETAPY REKRUTACJI",
                                  .details = u"Etapy rekrutacji",
                                  .master = {.source = u"PDM.RekrutS", .column = u"X_I_REKRUT"},
                                  .fields = stageFields,
                                  .autoTransact = true,
                                  .confirmDelete = true};

// Shows the rows of REKRKWAL that come from the post. A new row must have STANOWISKO set to 1 to
// appear here; with 0 it shows up in RekrKwalDodT, and with null in neither, because an SQL
// comparison with null is not true.
constexpr Component RekrKwalT = {.name = u"RekrKwalT",
                                 .table = u"REKRKWAL",
                                 .outwardName = u"KWALIFIKACJE REKRUTACJI",
                                 .details = u"Kwalifikacje rekrutacji",
                                 .master = {.source = u"RekrEtapyS", .column = u"X_I_REKRUT", .custom = true},
                                 .filter = u"[STANOWISKO]=1",
                                 .fields = qualificationFields};

// The other half of REKRKWAL, for additional qualifications. Apart from names and texts, only the
// filter value differs from RekrKwalT, so keep the rest in step.
constexpr Component RekrKwalDodT = {
    .name = u"RekrKwalDodT",
    .table = u"REKRKWAL",
    .outwardName = u"KWALIFIKACJE DOD.REKRUTACJI",
    .details = u"Dodatkowe kwalifikacje rekrutacji",
    .master = {.source = u"RekrEtapyS", .column = u"X_I_REKRUT", .custom = true},
    .filter = u"[STANOWISKO]=0",
    .fields = qualificationFields};

// A library without a master, separate from KwalifikacjeT: this table holds kinds of
// qualifications, not the qualifications themselves.
constexpr Component RodzajeKwalifikacjiT = {.name = u"RodzajeKwalifikacjiT",
                                            .table = u"KWAL_RODZ",
                                            .outwardName = u"RODZAJE KWALIFIKACJI",
                                            .details = u"Biblioteka rodzajów kwalifikacji",
                                            .confirmDelete = true};

// Holds only the sets; what belongs to a set is kept in ZK_KwalifikacjeT, which follows this
// component's source.
constexpr Component ZestawyKwalifikacjiT = {.name = u"ZestawyKwalifikacjiT",
                                            .table = u"KWAL_ZEST",
                                            .outwardName = u"ZESTAWY KWALIFIKACJI",
                                            .details = u"Biblioteka zestawów kwalifikacji",
                                            .confirmDelete = true};

// Joins sets to qualifications: each row pairs X_IZestawu with X_IKwalifikacji, so one
// qualification can belong to several sets. Only the name is looked up, hence a field list of its
// own instead of gradeFields, which would add the description.
constexpr Component ZK_KwalifikacjeT = {
    .name = u"ZK_KwalifikacjeT",
    .table = u"KWAL_ZEST_KW",
    .outwardName = u"KWALIFIKACJE W ZESTAWIE",
    .details = u"Kwalifikacje w zestawie",
    .master = {.source = u"ZestawyKwalifikacjiS", .column = u"X_IZestawu"},
    .fields = {{.name = u"Nazwa", .lookup = u"X_IKwalifikacji -> KwalifikacjeT.NAZWA"}}};

// Grades given by the superior for qualifications of the post. The two flags pick exactly one of
// the four components: a row with STANOWISKO 1 and PRZELOZONY 1 lands here, and changing
// PRZELOZONY to 0 moves it to OcenaKwalStanPracT.
constexpr Component OcenaKwalStanPrzelT = {
    .name = u"OcenaKwalStanPrzelT",
    .table = u"OCENAKWAL",
    .outwardName = u"OCENA KWAL.STAN.PRZEŁOŻONY",
    .details = u"Ocena kwalifikacji stanowiskowych przełożony",
    .master = {.source = u"OcenaS", .column = u"X_IOceny", .custom = true},
    .filter = u"([STANOWISKO]=1) AND ([PRZELOZONY]=1)",
    .fields = gradeFields};

// The superior's grades for additional qualifications, flags 0 and 1. Code that adds a row must
// set both flags, or the row will not pass this filter.
constexpr Component OcenaKwalDodPrzelT = {
    .name = u"OcenaKwalDodPrzelT",
    .table = u"OCENAKWAL",
    .outwardName = u"OCENA KWAL.DOD.PRZEŁOŻONY",
    .details = u"Ocena kwalifikacji dodatkowych przełożony",
    .master = {.source = u"OcenaS", .column = u"X_IOceny", .custom = true},
    .filter = u"([STANOWISKO]=0) AND ([PRZELOZONY]=1)",
    .fields = gradeFields};

// The employee's own grades for qualifications of the post, flags 1 and 0. It shares the
// assessment key X_IOceny with the superior's list, so both sides can be set against each other
// for one assessment.
constexpr Component OcenaKwalStanPracT = {
    .name = u"OcenaKwalStanPracT",
    .table = u"OCENAKWAL",
    .outwardName = u"OCENA KWAL.STAN.PRACOWNIK",
    .details = u"Ocena kwalifikacji stanowiskowych pracownik",
    .master = {.source = u"OcenaS", .column = u"X_IOceny", .custom = true},
    .filter = u"([STANOWISKO]=1) AND ([PRZELOZONY]=0)",
    .fields = gradeFields};

// The employee's grades for additional qualifications, flags 0 and 0. Zero has to be stored
// explicitly, since a null flag matches none of the four filters.
constexpr Component OcenaKwalDodPracT = {
    .name = u"OcenaKwalDodPracT",
    .table = u"OCENAKWAL",
    .outwardName = u"OCENA KWAL.DOD.PRACOWNIK",
    .details = u"Ocena kwalifikacji dodatkowych pracownik",
    .master = {.source = u"OcenaS", .column = u"X_IOceny", .custom = true},
    .filter = u"([STANOWISKO]=0) AND ([PRZELOZONY]=0)",
    .fields = gradeFields};

} // namespace tables::administration
