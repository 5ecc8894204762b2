/*
 * Describes the log of documents and the files attached to employees or to rows of other tables.
 * Both tables keep contents in the database itself, in memo and picture columns, so a query for a
 * mere list should name its columns and leave the large ones out.
 */
#include "tables/description/table_data.h"

namespace tables {

// DATA and CZAS split the moment of an entry into two columns, so sorting by time needs both,
// whereas PUB_TIME and ACC_TIME hold date and time together. PUBLISHED defaults to 1, so an entry
// that must not count as published has to say so when it is stored.
constexpr Table documentLog = {
    .name = u"LOG",
    .columns =
        {
            {.name = u"RODZAJ, PODRODZAJ", .type = Type::smallint},
            {.name = u"X_I#", .type = Type::integer, .count = 4},
            {.name = u"DATA", .type = Type::date},
            {.name = u"CZAS", .type = Type::time},
            {.name = u"OPIS", .size = 100},
            {.name = u"X_IUSER", .type = Type::integer},
            {.name = u"IDENTYFIKACJA", .size = 50},
            {.name = u"DOKUMENT", .type = Type::smallint},
            {.name = u"FILENAME"},
            {.name = u"IL_STRON, STATUS, SEND_STATUS", .type = Type::smallint},
            {.name = u"DOK_IMAGE, UPO_IMAGE", .type = Type::memo},
            {.name = u"SIGNED_BY, REF_ID", .size = 100},
            {.name = u"DOK_STATUS", .size = 10},
            {.name = u"DOK_MODE", .type = Type::integer},
            {.name = u"PUBLISHED", .type = Type::boolean, .defaultValue = u"1", .label = u"P"},
            {.name = u"ACCEPTED", .type = Type::boolean, .label = u"A"},
            {.name = u"PACZKA", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"PDF_IMAGE", .type = Type::picture},
            {.name = u"PUB_TIME, ACC_TIME", .type = Type::dateTime},
            {.name = u"PDF_SIGNED_BY", .size = 100, .label = u"Podpisany PDF"},
        },
};

// X_ITabeli identifies a row only together with Tabela, because two tables can both have a row 7.
// The index covers X_ITabeli alone, so a search has to compare Tabela as well. DocFile is the one
// field marked as encrypted; the name, the description and the type of the file are not.
constexpr Table attachments = {
    .name = u"DOKZAL",
    .columns =
        {
            {.name = u"X_IPracownika", .type = Type::integer},
            {.name = u"Data", .type = Type::date},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Opis", .size = 150},
            {.name = u"DocFile", .type = Type::picture, .label = u"Zawartość pliku", .encrypted = true},
            {.name = u"DocExt", .size = 10, .label = u"Typ pliku"},
            // The section of the personal file.
            {.name = u"Teczka", .type = Type::smallint, .codes = {u"-", u"A", u"B", u"C", u"D"}},
            // The table and the row that the document belongs to.
            {.name = u"Tabela"},
            {.name = u"X_ITabeli", .type = Type::integer},
            {.name = u"Pdf_signed_by", .size = 100},
        },
    .indexes = {{.name = u"IX_X_ITabeli", .columns = u"X_ITabeli"},
                {.name = u"IX_X_IPracownika", .columns = u"X_IPracownika"}},
};

const Registration storedDocumentTables{documentLog, attachments};

} // namespace tables
