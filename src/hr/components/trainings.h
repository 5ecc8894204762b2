/*
 * Describes training kinds, the trainings held, the record of who took part, and the courses and
 * trainings that a post requires. The record table KARTSZK is presented twice, once from the
 * employee's side and once from the training's side. Lookups are chained: a record reads its
 * training, and the training in turn reads its kind and group. Fields that look plain in
 * SzkoleniaT may thus be lookups themselves, and renaming one breaks the records that read it.
 */
#pragma once

#include "hr/components/unit_fields.h"
#include "hr/tables/hr_codes.h"

// Trainings and health-and-safety courses.

namespace tables::administration {

// X_ISzkolenia points to a training kind here, although in trainingCardFields the same column name
// points to a training in SzkoleniaT. Do not reuse one list for the other table.
constexpr List<Field> requiredTrainingFields = {
    {.name = u"Nazwa", .lookup = u"X_ISzkolenia -> RodzajeSzkolenT.Nazwa"},
    {.name = u"PrzyslugujePo", .lookup = u"X_ISzkolenia -> RodzajeSzkolenT.PrzyslugujePo"},
    {.name = u"Okres", .lookup = u"X_ISzkolenia -> RodzajeSzkolenT.Okres"},
};

// Okres is calculated text of up to 30 characters here, unlike the Okres of a required training,
// which is looked up from the training kind. RodzSzkol and Grupa are read onward by
// trainingCardFields.
constexpr List<Field> trainingFields = {
    {.name = u"Okres", .size = 30, .calculated = true},
    {.name = u"RodzSzkol", .lookup = u"X_IRodzSzkol -> RodzajeSzkolenT.Nazwa"},
    {.name = u"Grupa", .lookup = u"X_IGrupa -> GrupaT.Nazwa"},
    {.name = u"Organizator", .lookup = u"X_IOrganizator -> KDM.LkKontrT.Skrot"},
};

// Everything comes from one training row through X_ISzkolenia. RodzSzkol takes two steps: the
// record finds the training in SzkoleniaT, whose own RodzSzkol then finds the name in
// RodzajeSzkolenT through X_IRodzSzkol. Planowane also carries the trainingStates codes, so a new
// state has to be added to that list as well.
constexpr List<Field> trainingCardFields = {
    {.name = u"Nazwa", .lookup = u"X_ISzkolenia -> SzkoleniaT.Nazwa"},
    {.name = u"Od", .lookup = u"X_ISzkolenia -> SzkoleniaT.Od"},
    {.name = u"Do", .lookup = u"X_ISzkolenia -> SzkoleniaT.Do"},
    {.name = u"RodzSzkol", .lookup = u"X_ISzkolenia -> SzkoleniaT.RodzSzkol"},
    {.name = u"Wynik_max", .lookup = u"X_ISzkolenia -> SzkoleniaT.Wynik_max"},
    {.name = u"Termin_zadania", .lookup = u"X_ISzkolenia -> SzkoleniaT.Termin_zadania"},
    {.name = u"Grupa", .lookup = u"X_ISzkolenia -> SzkoleniaT.Grupa"},
    {.name = u"Planowane", .codes = trainingStates, .lookup = u"X_ISzkolenia -> SzkoleniaT.Planowane"},
};

// X_IStanowisko is itself looked up from the employee and then serves as the key for Stanowisko.
// It has to stay in the list, ahead of the field that needs it, even if nobody displays it.
constexpr List<Field> participantFields = {
    {.name = u"Nazwisko", .lookup = u"X_IPracownika -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"X_IStanowisko", .lookup = u"X_IPracownika -> LDM.LkPracownikT.X_IStanowisko"},
    {.name = u"Stanowisko", .lookup = u"X_IStanowisko -> LkStanowiskaT.Nazwa"},
    UNIT_KEYS_OF("X_IPracownika"),
};

// Supplies Nazwa, PrzyslugujePo and Okres to the required trainings, and Nazwa to the trainings
// held.
constexpr Component RodzajeSzkolenT = {.name = u"RodzajeSzkolenT",
                                       .table = u"RDZSZK",
                                       .outwardName = u"RODZAJE SZKOLEŃ",
                                       .details = u"Biblioteka rodzajów szkoleń",
                                       .confirmDelete = true};

// Requirements belong to a post, not to a person, and name a kind of training instead of a
// particular one.
constexpr Component SzkoleniaWymaganeT = {.name = u"SzkoleniaWymaganeT",
                                          .table = u"SZKWYM",
                                          .outwardName = u"SZKOLENIA WYMAGANE",
                                          .details = u"Szkolenia wymagane na stanowisku",
                                          .master = {.source = u"StanowiskaS", .column = u"X_IStanowiska"},
                                          .fields = requiredTrainingFields,
                                          .confirmDelete = true};

// Has no master, so trainings exist apart from the people who attend them. Its source, SzkoleniaS,
// drives the participant list in KartSzkolenLockT.
constexpr Component SzkoleniaT = {.name = u"SzkoleniaT",
                                  .table = u"SZKOL",
                                  .outwardName = u"SZKOLENIA",
                                  .details = u"Biblioteka szkoleń",
                                  .fields = trainingFields,
                                  .confirmDelete = true};

// The employee's side of KARTSZK: the master fixes the person, so the fields describe the
// training.
constexpr Component KartSzkolenT = {.name = u"KartSzkolenT",
                                    .table = u"KARTSZK",
                                    .outwardName = u"EWIDENCJA SZKOLEŃ",
                                    .details = u"Ewidencja szkoleń",
                                    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownika"},
                                    .fields = trainingCardFields,
                                    .confirmDelete = true};

// The training's side of the same table: the master fixes the training, so the fields describe the
// person. A row with X_IPracownika 7 and X_ISzkolenia 3 appears here under training 3 and in
// KartSzkolenT under employee 7, and deleting it from either side removes the same record.
constexpr Component KartSzkolenLockT = {.name = u"KartSzkolenLockT",
                                        .table = u"KARTSZK",
                                        .outwardName = u"POZYCJE SZKOLEŃ",
                                        .details = u"Kartoteka szkoleń dla firmy",
                                        .master = {.source = u"SzkoleniaS", .column = u"X_ISzkolenia"},
                                        .fields = participantFields,
                                        .confirmDelete = true};

// Kinds of safety courses, kept apart from the training kinds in RodzajeSzkolenT; ST_RodzKursT
// reads Nazwa from here.
constexpr Component KursyBHPRodzajT = {.name = u"KursyBHPRodzajT",
                                       .table = u"KURSYBHPRODZAJ",
                                       .outwardName = u"RODZAJE KURSÓW BHP",
                                       .details = u"Biblioteka rodzajów kursów BHP",
                                       .confirmDelete = true};

// Follows the same StanowiskaS as SzkoleniaWymaganeT, but its link column is spelled
// X_I_STANOWISKA, not X_IStanowiska. Copying the master setting from one to the other would name a
// column of the wrong table.
constexpr Component ST_RodzKursT = {
    .name = u"ST_RodzKursT",
    .table = u"ST_RODZKURS",
    .outwardName = u"KURSY STANOWISKOWE BHP",
    .details = u"Rodzaje kursów stanowiskowych",
    .master = {.source = u"StanowiskaS", .column = u"X_I_STANOWISKA"},
    .fields = {{.name = u"Rodzaj_kursu", .lookup = u"X_IRODZKURS -> KursyBHPRodzajT.Nazwa"}},
    .confirmDelete = true};

} // namespace tables::administration
