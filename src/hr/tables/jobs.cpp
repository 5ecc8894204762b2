/*
 * Describes the queue of background jobs and what surrounds it. A scheduled job leads to a row in
 * the queue, servers that report with a heartbeat take up the work, and printouts and messages
 * hold the results. All of it lives in the common database, so a job has to say which company it
 * concerns. The shared macros give the schedule and the queue the same columns.
 */
#include "tables/description/table_data.h"

namespace tables {

// The job server, a program of its own, reads and writes these tables too.

// What a scheduled job hands on to the job that it queues.
// clang-format off
#define JOB_FILES \
    {.name = u"X_WAITBEFORE, X_EXECAFTER", .type = Type::boolean}, \
    {.name = u"FILE_EXECAFTER", .size = 80}, \
    {.name = u"FILE_WAITBEFORE", .size = 80}
// Used by both scheduledJobs and jobQueue, so a column added here appears in both and can be
// handed on under the same name.
#define JOB_NOTICES \
    {.name = u"SEND_MAIL, NO_NOTIFY, SEND_MAIL2, SEND_MAIL3", .type = Type::boolean}, \
    {.name = u"MAIL_TO", .size = 255}
// A row that sets neither format still asks for a PDF, because only X_PDF defaults to 1.
#define JOB_MAIL \
    {.name = u"MAIL_TITLE", .size = 512}, \
    {.name = u"MAIL_BODY", .type = Type::memo}, \
    {.name = u"X_PDF", .type = Type::boolean, .defaultValue = u"1"}, \
    {.name = u"X_EXCEL", .type = Type::boolean}
// clang-format on

constexpr Table jobServers = {
    .name = u"SRV_LIST",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I_USER", .type = Type::integer},
            {.name = u"KOMP", .size = 30},
            // The last heartbeat.
            {.name = u"HTB", .type = Type::dateTime},
        },
};

// STAN stores places from 0: ready 0, working 1, finished 2, released 3, waiting 4 and error 5.
// The order isn't that of a job's life, so compare with single codes and not with ranges such as
// "above 2".
constexpr Table jobQueue = {
    .name = u"SERVER",
    .database = Database::common,
    .columns =
        {
            {.name = u"TYP", .type = Type::integer},
            {.name = u"OPIS", .size = 255},
            {.name = u"X_I_USER", .type = Type::integer},
            {.name = u"KOMP"},
            {.name = u"STAN",
             .type = Type::smallint,
             .codes = {u"Gotowe", u"Pracuje", u"Zakończone", u"Zwolnione", u"Czeka", u"Błąd"}},
            {.name = u"PROC", .type = Type::integer},
            {.name = u"CZAS", .type = Type::time},
            {.name = u"PARAMS", .size = 4096},
            {.name = u"RESPONSE", .size = 255},
            {.name = u"X_I_FIRMA", .type = Type::integer},
            {.name = u"HARM", .type = Type::boolean},
            JOB_FILES,
            {.name = u"HARM_DATA_CZAS", .type = Type::dateTime},
            JOB_NOTICES,
            {.name = u"X_I_SERVER", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"X_START, X_END", .type = Type::dateTime},
            JOB_MAIL,
        },
};

// PRINT holds the content of the printout itself, and FILENAME only its name.
constexpr Table jobPrintouts = {
    .name = u"SRV_PRINT",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_ITRANS", .type = Type::integer},
            {.name = u"FILENAME", .size = 50},
            {.name = u"PRINT", .type = Type::picture},
        },
};

// ERRORS is a memo because a report of errors can outgrow the 255 characters of RESPONSE in the
// queue.
constexpr Table jobMessages = {
    .name = u"SRV_MSG",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_ITRANS", .type = Type::integer},
            {.name = u"ERRORS", .type = Type::memo},
        },
};

// KIND has explicit codes, so its list can be in any order: "na bieżąco" stands second but is
// stored as 4, and daily is 1. OPIS and PARAMS are as long as in jobQueue and should stay so, or a
// text that fits here might not fit there. The user is X_IUSER here but X_I_USER in the queue, so
// that value can't be handed on by name. FROM, TO and WHEN are reserved words in SQL and need
// quoting in queries.
constexpr Table scheduledJobs = {
    .name = u"SRV_JOBS",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I, TYP", .type = Type::integer},
            {.name = u"OPIS", .size = 255},
            {.name = u"X_I_FIRMA, X_IUSER, X_IGROUP", .type = Type::integer},
            {.name = u"KIND",
             .type = Type::smallint,
             .codes = {{0, u"jednorazowo"},
                       {4, u"na bieżąco"},
                       {1, u"codziennie"},
                       {2, u"raz w tygodniu"},
                       {3, u"raz w miesiącu"}}},
            {.name = u"TIME", .type = Type::time},
            {.name = u"WHEN", .type = Type::smallint},
            {.name = u"HOW", .type = Type::smallint, .defaultValue = u"0"},
            {.name = u"FROM, TO", .type = Type::dateTime},
            JOB_FILES,
            JOB_NOTICES,
            {.name = u"PARAMS", .size = 4096},
            {.name = u"LAST_GEN_DATE", .type = Type::dateTime},
            {.name = u"FIRMGROUP", .size = 30},
            JOB_MAIL,
            {.name = u"SEED", .type = Type::smallint, .defaultValue = u"1"},
        },
};

// Written and read only to measure the database.
constexpr Table speedCheck = {
    .name = u"CheckSpeed",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_M", .type = Type::memo},
        },
};

const Registration jobTables{jobServers, jobQueue, jobPrintouts, jobMessages, scheduledJobs, speedCheck};

} // namespace tables
