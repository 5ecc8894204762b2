/*
 * Describes the register of personal-data handling. Recipients and scopes are dictionaries, which
 * the processing, authorisation and breach tables refer to through X_IPodmiotu and X_IZakres.
 * Consent takes two tables: the request holds the text, and the answers are rows of their own, one
 * for a request and a person.
 */
#include "tables/description/table_data.h"

namespace tables {

// Stored as the place counted from 0: disclosure is 0 and collection 1. Status of both
// dataProcessing and dataBreaches uses these codes, so a new kind goes at the end; put first, it
// would change the meaning of the rows already stored.
constexpr List<Code> processingKinds = {u"udostępnienie danych", u"zbieranie danych"};

// clang-format off
#define LETTER \
    {.name = u"NazwaPisma", .size = 100, .label = u"Nazwa"}, \
    {.name = u"Zalacznik", .type = Type::picture, .label = u"Załącznik"}, \
    {.name = u"ZalacznikOpis", .size = 150, .label = u"Opis"}, \
    {.name = u"ZalacznikExt", .size = 10, .label = u"Typ pliku"}
// clang-format on

constexpr Table dataRecipients = {
    .name = u"RODO_PODMIOTY",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"NazwaPelna", .size = 255, .label = u"Nazwa pełna"},
            {.name = u"Adres", .size = 255},
            {.name = u"Uwagi", .type = Type::memo},
        },
};

// X_IZakres defaults to 0 in the four tables that have it, so a row written without a scope holds
// 0, which readers must take as none.
constexpr Table dataScopes = {
    .name = u"RODO_ZAKRES",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Opis", .type = Type::memo},
        },
};

// LETTER expands to four columns and ends without a comma, hence the comma after it here. The
// attachment column has the picture type, but ZalacznikExt names the type of file, so its content
// need not be an image.
constexpr Table dataProcessing = {
    .name = u"RODO_DOKUMENTY",
    .columns =
        {
            {.name = u"X_IPracownika", .type = Type::integer},
            {.name = u"Status", .type = Type::smallint, .codes = processingKinds},
            {.name = u"Data", .type = Type::date},
            {.name = u"X_IPodmiotu", .type = Type::integer},
            LETTER,
            {.name = u"Tresc", .type = Type::memo, .label = u"Treść"},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Zgoda", .type = Type::boolean, .label = u"Zgoda pracownika"},
            {.name = u"X_IZakres", .type = Type::integer, .defaultValue = u"0"},
        },
    .indexes = {{.name = u"IX_X_IPracownika", .columns = u"X_IPracownika"}},
};

constexpr Table dataAuthorisations = {
    .name = u"RODO_UPOWAZNIENIA",
    .columns =
        {
            {.name = u"Data", .type = Type::date},
            {.name = u"X_IPodmiotu", .type = Type::integer},
            LETTER,
            {.name = u"Tresc, Uwagi", .type = Type::memo},
            {.name = u"DataRozp", .type = Type::date, .label = u"Data rozpocz."},
            {.name = u"DataZak", .type = Type::date, .label = u"Data zakończ."},
            {.name = u"X_IZakres", .type = Type::integer, .defaultValue = u"0"},
        },
};

// An entry with several names, such as "Tresc, Uwagi", makes one column for each with the same
// type. dataProcessing lists these two apart because only Tresc has a label there.
constexpr Table dataBreaches = {
    .name = u"RODO_NARUSZENIA",
    .columns =
        {
            {.name = u"Status", .type = Type::smallint, .codes = processingKinds},
            {.name = u"Data", .type = Type::date},
            {.name = u"X_IPodmiotu", .type = Type::integer},
            {.name = u"Tresc, Uwagi", .type = Type::memo},
            {.name = u"X_IZakres", .type = Type::integer, .defaultValue = u"0"},
        },
};

constexpr Table consentRequests = {
    .name = u"ZGODYRODO",
    .columns =
        {
            {.name = u"DataKom", .type = Type::date, .label = u"Data"},
            {.name = u"Tytul", .size = 100, .label = u"Tytuł"},
            {.name = u"Tresc", .type = Type::memo, .label = u"Treść"},
            {.name = u"X_IZakres", .type = Type::integer, .defaultValue = u"0"},
        },
};

// Zgoda has three states here, unlike the boolean in dataProcessing: 0 is no answer, 1 agreement
// and 2 refusal. Test for 1, since a test for non-zero would count a refusal as consent.
constexpr Table consents = {
    .name = u"ZGODYRODOPRAC",
    .columns =
        {
            {.name = u"X_I_KOM, X_I_PRAC", .type = Type::integer},
            {.name = u"Zgoda", .type = Type::smallint, .codes = {u"-", u"Zgadzam się", u"Nie zgadzam się"}},
        },
    .indexes = {{.name = u"IX_X_I_KOM", .columns = u"X_I_KOM"},
                {.name = u"IX_X_I_PRAC", .columns = u"X_I_PRAC"}},
};

const Registration dataProtectionTables{dataRecipients, dataScopes,      dataProcessing, dataAuthorisations,
                                        dataBreaches,   consentRequests, consents};

} // namespace tables
