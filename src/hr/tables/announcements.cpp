/*
 * Describes an announcement and, apart from it, its delivery to people, so that each recipient has
 * read and publication marks of their own while the text is stored once.
 */
#include "tables/description/table_data.h"

namespace tables {

constexpr Table announcements = {
    .name = u"KOMUNIKATY",
    .columns =
        {
            {.name = u"DataKom", .type = Type::date, .label = u"Data"},
            {.name = u"Tytul", .size = 100, .label = u"Tytuł"},
            {.name = u"Tresc", .type = Type::memo, .label = u"Treść"},
            {.name = u"Publiczny", .type = Type::boolean},
        },
};

// The pair X_I_KOM, X_I_PRAC ties an announcement to a recipient, and the two separate indexes
// serve searches from either side.
constexpr Table announcementRecipients = {
    .name = u"KOMUNIKATYPRAC",
    .columns =
        {
            {.name = u"X_I_KOM, X_I_PRAC", .type = Type::integer},
            {.name = u"PRZECZYTANE", .type = Type::boolean, .label = u"P"},
            {.name = u"ReadTime", .type = Type::dateTime, .label = u"Przeczytano"},
            {.name = u"PublTime", .type = Type::dateTime, .label = u"Opublikowano"},
        },
    .indexes = {{.name = u"IX_X_I_KOM", .columns = u"X_I_KOM"},
                {.name = u"IX_X_I_PRAC", .columns = u"X_I_PRAC"}},
};

const Registration announcementTables{announcements, announcementRecipients};

} // namespace tables
