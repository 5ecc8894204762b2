#pragma once

#include "hr/components/unit_fields.h"
#include "hr/tables/hr_codes.h"

// Trainings and health-and-safety courses.

namespace tables::administration {

constexpr List<Field> requiredTrainingFields = {
    {.name = u"Nazwa",
     .lookup = {.key = u"X_ISzkolenia", .component = u"RodzajeSzkolenT", .result = u"Nazwa"}},
    {.name = u"PrzyslugujePo",
     .lookup = {.key = u"X_ISzkolenia", .component = u"RodzajeSzkolenT", .result = u"PrzyslugujePo"}},
    {.name = u"Okres",
     .lookup = {.key = u"X_ISzkolenia", .component = u"RodzajeSzkolenT", .result = u"Okres"}},
};

constexpr List<Field> trainingFields = {
    {.name = u"Okres", .size = 30, .calculated = true},
    {.name = u"RodzSzkol",
     .lookup = {.key = u"X_IRodzSzkol", .component = u"RodzajeSzkolenT", .result = u"Nazwa"}},
    {.name = u"Grupa", .lookup = {.key = u"X_IGrupa", .component = u"GrupaT", .result = u"Nazwa"}},
    {.name = u"Organizator",
     .lookup = {.key = u"X_IOrganizator", .component = u"KDM.LkKontrT", .result = u"Skrot"}},
};

constexpr List<Field> trainingCardFields = {
    {.name = u"Nazwa", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Nazwa"}},
    {.name = u"Od", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Od"}},
    {.name = u"Do", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Do"}},
    {.name = u"RodzSzkol",
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"RodzSzkol"}},
    {.name = u"Wynik_max",
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Wynik_max"}},
    {.name = u"Termin_zadania",
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Termin_zadania"}},
    {.name = u"Grupa", .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Grupa"}},
    {.name = u"Planowane",
     .codes = trainingStates,
     .lookup = {.key = u"X_ISzkolenia", .component = u"SzkoleniaT", .result = u"Planowane"}},
};

constexpr List<Field> participantFields = {
    {.name = u"Nazwisko",
     .lookup = {.key = u"X_IPracownika", .component = u"LDM.LkPracownikT", .result = u"Nazwisko_Imie"}},
    {.name = u"X_IStanowisko",
     .lookup = {.key = u"X_IPracownika", .component = u"LDM.LkPracownikT", .result = u"X_IStanowisko"}},
    {.name = u"Stanowisko",
     .lookup = {.key = u"X_IStanowisko", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    UNIT_KEYS_OF("X_IPracownika"),
};

constexpr Component RodzajeSzkolenT = {.name = u"RodzajeSzkolenT",
                                       .table = u"RDZSZK",
                                       .outwardName = u"RODZAJE SZKOLEŃ",
                                       .details = u"Biblioteka rodzajów szkoleń",
                                       .source = u"RodzajeSzkolenS",
                                       .confirmDelete = true};

constexpr Component SzkoleniaWymaganeT = {.name = u"SzkoleniaWymaganeT",
                                          .table = u"SZKWYM",
                                          .outwardName = u"SZKOLENIA WYMAGANE",
                                          .details = u"Szkolenia wymagane na stanowisku",
                                          .source = u"SzkoleniaWymaganeS",
                                          .master = {.source = u"StanowiskaS", .column = u"X_IStanowiska"},
                                          .fields = requiredTrainingFields,
                                          .confirmDelete = true};

constexpr Component SzkoleniaT = {.name = u"SzkoleniaT",
                                  .table = u"SZKOL",
                                  .outwardName = u"SZKOLENIA",
                                  .details = u"Biblioteka szkoleń",
                                  .source = u"SzkoleniaS",
                                  .fields = trainingFields,
                                  .confirmDelete = true};

constexpr Component KartSzkolenT = {.name = u"KartSzkolenT",
                                    .table = u"KARTSZK",
                                    .outwardName = u"EWIDENCJA SZKOLEŃ",
                                    .details = u"Ewidencja szkoleń",
                                    .source = u"KartSzkolenS",
                                    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownika"},
                                    .fields = trainingCardFields,
                                    .confirmDelete = true};

constexpr Component KartSzkolenLockT = {.name = u"KartSzkolenLockT",
                                        .table = u"KARTSZK",
                                        .outwardName = u"POZYCJE SZKOLEŃ",
                                        .details = u"Kartoteka szkoleń dla firmy",
                                        .source = u"KartSzkolenLockS",
                                        .master = {.source = u"SzkoleniaS", .column = u"X_ISzkolenia"},
                                        .fields = participantFields,
                                        .confirmDelete = true};

constexpr Component KursyBHPRodzajT = {.name = u"KursyBHPRodzajT",
                                       .table = u"KURSYBHPRODZAJ",
                                       .outwardName = u"RODZAJE KURSÓW BHP",
                                       .details = u"Biblioteka rodzajów kursów BHP",
                                       .source = u"KursyBHPRodzajS",
                                       .confirmDelete = true};

constexpr Component ST_RodzKursT = {
    .name = u"ST_RodzKursT",
    .table = u"ST_RODZKURS",
    .outwardName = u"KURSY STANOWISKOWE BHP",
    .details = u"Rodzaje kursów stanowiskowych",
    .source = u"ST_RodzKursS",
    .master = {.source = u"StanowiskaS", .column = u"X_I_STANOWISKA"},
    .fields = {{.name = u"Rodzaj_kursu",
                .lookup = {.key = u"X_IRODZKURS", .component = u"KursyBHPRodzajT", .result = u"Nazwa"}}},
    .confirmDelete = true};

} // namespace tables::administration
