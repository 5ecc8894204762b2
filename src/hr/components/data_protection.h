#pragma once

#include "hr/components/unit_fields.h"

// Announcements and requests for consent, which reach employees alike, and the data protection registers.

namespace tables::administration {

// clang-format off
// The server supplies the name, as the rows are sorted by it.
#define ADDRESSEE_IN(table) \
    {.name = u"NazwiskoImie", .size = 70, .readOnly = true, \
     .origin = u"select top 1 (A.[Nazwisko]+' '+A.[Imie]) from PRACOWNK A with (nolock) where " \
               u"A.[X_I]=" table ".[X_I_PRAC]"}, \
    UNIT_KEYS_OF("X_I_PRAC"), UNIT_NAMES

#define TEXT_FROM(from) \
    {.name = u"DataKom", .label = u"Data", .lookup = u"X_I_KOM -> " from ".DataKom"}, \
    {.name = u"Tytul", .label = u"Tytuł", .lookup = u"X_I_KOM -> " from ".Tytul"}, \
    {.name = u"Tresc", .label = u"Treść", .lookup = u"X_I_KOM -> " from ".Tresc"}
// clang-format on

constexpr Field dataScope = {.name = u"Zakres", .lookup = u"X_IZakres -> RodoZakresT.Nazwa"};

constexpr Field dataRecipient = {.name = u"Podmiot", .lookup = u"X_IPodmiotu -> RodoPodmiotyT.Nazwa"};

constexpr List<Field> processingFields = {
    {.name = u"NazwiskoImie", .lookup = u"X_IPracownika -> LDM.LkPracownikT.Nazwisko_Imie"},
    dataRecipient,
    dataScope,
};

constexpr List<Field> consentFields = {
    TEXT_FROM("ZgodyT"),
    {.name = u"X_IZakres", .lookup = u"X_I_KOM -> ZgodyT.X_IZakres"},
    dataScope,
    {.name = u"Opis_zakr", .label = u"Opis zakresu", .lookup = u"X_IZakres -> RodoZakresT.Opis"},
};

constexpr Component KomunikatyT = {.name = u"KomunikatyT",
                                   .table = u"KOMUNIKATY",
                                   .outwardName = u"KOMUNIKATY",
                                   .details = u"Komunikaty",
                                   .confirmDelete = true};

constexpr Component KomPracownicyT = {.name = u"KomPracownicyT",
                                      .table = u"KOMUNIKATYPRAC",
                                      .outwardName = u"POZYCJE KOMUNIKATÓW",
                                      .details = u"Pozycje komunikatów",
                                      .order = u"NazwiskoImie",
                                      .master = {.source = u"KomunikatyS", .column = u"X_I_KOM"},
                                      .fields = {ADDRESSEE_IN("KOMUNIKATYPRAC")}};

constexpr Component KomPracownikaT = {.name = u"KomPracownikaT",
                                      .table = u"KOMUNIKATYPRAC",
                                      .outwardName = u"PUBLIKACJE KOMUNIKATÓW",
                                      .details = u"Publikacje komunikatów",
                                      .like = u"KomPracownicyT"};

constexpr Component KomunikatyPracT = {.name = u"KomunikatyPracT",
                                       .table = u"KOMUNIKATYPRAC",
                                       .outwardName = u"KOMUNIKATY PRACOWNIKA",
                                       .details = u"Komunikaty pracownika",
                                       .master = {.source = u"PDM.PracownikS", .column = u"X_I_PRAC"},
                                       .fields = {TEXT_FROM("KomunikatyT")}};

constexpr Component RodoPodmiotyT = {.name = u"RodoPodmiotyT",
                                     .table = u"RODO_PODMIOTY",
                                     .outwardName = u"PODMIOTY RODO",
                                     .details = u"Biblioteka podmiotów",
                                     .confirmDelete = true};

constexpr Component RodoDokumentyT = {.name = u"RodoDokumentyT",
                                      .table = u"RODO_DOKUMENTY",
                                      .outwardName = u"PRZETWARZANIE RODO PRACOWNIKA",
                                      .details = u"Dokumenty RODO",
                                      .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownika"},
                                      .fields = processingFields,
                                      .confirmDelete = true};

constexpr Component ZgodyT = {.name = u"ZgodyT",
                              .table = u"ZGODYRODO",
                              .outwardName = u"ZGODY RODO",
                              .details = u"Zgody RODO",
                              .fields = {dataScope},
                              .confirmDelete = true};

constexpr Component ZgodPracownicyT = {.name = u"ZgodPracownicyT",
                                       .table = u"ZGODYRODOPRAC",
                                       .outwardName = u"POZYCJE ZGÓD RODO",
                                       .details = u"Pozycje zgód RODO",
                                       .order = u"NazwiskoImie",
                                       .master = {.source = u"ZgodyS", .column = u"X_I_KOM"},
                                       .fields = {ADDRESSEE_IN("ZGODYRODOPRAC")}};

constexpr Component ZgodPracownikaT = {.name = u"ZgodPracownikaT",
                                       .table = u"ZGODYRODOPRAC",
                                       .outwardName = u"PUBLIKACJE ZGÓD RODO",
                                       .details = u"Publikacje zgód RODO",
                                       .like = u"ZgodPracownicyT"};

constexpr Component ZgodyPracT = {.name = u"ZgodyPracT",
                                  .table = u"ZGODYRODOPRAC",
                                  .outwardName = u"ZGODY RODO PRACOWNIKA",
                                  .details = u"Zgody RODO pracownika",
                                  .master = {.source = u"PDM.PracownikS", .column = u"X_I_PRAC"},
                                  .fields = consentFields};

constexpr Component RodoDokumentyAllT = {.name = u"RodoDokumentyAllT",
                                         .table = u"RODO_DOKUMENTY",
                                         .outwardName = u"PRZETWARZANIE RODO (WSZYSTKIE)",
                                         .details = u"Przetwarzanie RODO (wszystkie)",
                                         .fields = processingFields,
                                         .confirmDelete = true};

constexpr Component RodoUpowaznieniaT = {.name = u"RodoUpowaznieniaT",
                                         .table = u"RODO_UPOWAZNIENIA",
                                         .outwardName = u"UPOWAŻNIENIA RODO",
                                         .details = u"Upoważnienia RODO",
                                         .fields =
                                             {
                                                 dataRecipient,
                                                 dataScope,
                                             },
                                         .confirmDelete = true};

constexpr Component RodoNaruszeniaT = {.name = u"RodoNaruszeniaT",
                                       .table = u"RODO_NARUSZENIA",
                                       .outwardName = u"NARUSZENIA RODO",
                                       .details = u"Naruszenia RODO",
                                       .fields =
                                           {
                                               dataRecipient,
                                               dataScope,
                                           },
                                       .confirmDelete = true};

constexpr Component RodoZakresT = {.name = u"RodoZakresT",
                                   .table = u"RODO_ZAKRES",
                                   .outwardName = u"ZAKRESY DANYCH RODO",
                                   .details = u"Biblioteka zakresów danych RODO",
                                   .confirmDelete = true};

} // namespace tables::administration
