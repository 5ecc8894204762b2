/*
 * Describes, as compile-time constants, the tables of the common database that hold what users add
 * to the program, from fields and triggers to exports and addons. The Registration at the end
 * takes all the descriptions together. Definition rules read and fill these columns by name, so a
 * column renamed here must be renamed there too. An entry may name several columns separated by
 * commas, which then share its type and size.
 */
#include "tables/description/table_data.h"

namespace tables {

// One row defines one field. The texts in codes stand for numbers counted from 0, so FIELDTYPE 0
// is String, 1 is Integer and 12 is WideText; a text put in the middle would change the meaning of
// rows already stored. TRIGGER has no codes here, but its number is copied unchanged into
// USERTRIGGERS when former definitions are converted.
constexpr Table userFields = {
    .name = u"USERFIELDS",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"TABLENAME", .size = 40, .label = u"Nazwa tabeli"},
            {.name = u"FIELDNAME", .size = 30, .label = u"Nazwa pola"},
            {.name = u"FIELDKIND",
             .type = Type::smallint,
             .label = u"Rodzaj pola",
             .codes = {u"Data", u"Lookup", u"Calculated"}},
            {.name = u"DISPLAYLABEL", .size = 50, .label = u"Etykieta"},
            {.name = u"SIZE", .type = Type::integer, .label = u"Rozmiar"},
            {.name = u"LABEL", .size = 50, .label = u"Opis pola"},
            {.name = u"FIELDTYPE",
             .type = Type::smallint,
             .label = u"Typ pola",
             .codes = {u"String", u"Integer", u"SmallInt", u"Currency", u"Float", u"Date", u"Time",
                       u"DateTime", u"Boolean", u"Text", u"Graphic", u"WideString", u"WideText"}},
            {.name = u"LOOKUPTABLE", .size = 40},
            {.name = u"KEYFIELD, LOOKUPKEYFIELD, LOOKUPRESULTFIELD", .size = 30},
            {.name = u"LEFT, TOP, WIDTH, HEIGHT", .type = Type::integer},
            {.name = u"VISIBLE", .type = Type::boolean},
            {.name = u"L_LEFT, L_TOP", .type = Type::integer},
            {.name = u"DEF", .type = Type::memo, .label = u"Definicja"},
            {.name = u"READONLY, ADDON", .type = Type::boolean},
            {.name = u"DEFTYPE", .type = Type::smallint, .label = u"Typ def."},
            {.name = u"TRIGGER", .type = Type::smallint},
            {.name = u"DEFVAL", .size = 50, .label = u"Wartość domyślna"},
            {.name = u"FTRIGGER",
             .type = Type::smallint,
             .label = u"Wykonanie",
             .codes = {u"AfterInsert", u"OnNewRecord", u"AfterEdit", u"BeforePost", u"OnFieldChange"}},
            {.name = u"CALCVALUE", .type = Type::memo, .label = u"Definicja kalk."},
            {.name = u"PERSONAL, STATUS", .type = Type::boolean},
            {.name = u"X_IModul", .type = Type::integer},
        },
};

// TRIGGER states each number, since they have gaps and don't follow the order of the list:
// NewRecord is 11 yet stands between 1 and 2. A text may move but must keep its number. TYPE
// counts from 0, so triggers converted from fields, written with 0, become Akcja. X_J keeps the
// order of triggers, and where it is null it is filled from X_I.
constexpr Table userTriggers = {
    .name = u"USERTRIGGERS",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"TABLENAME", .size = 40, .label = u"Nazwa tabeli"},
            {.name = u"TRIGGER",
             .type = Type::smallint,
             .label = u"Wyzwalacz",
             .codes = {{0, u"BeforeInsert"},
                       {1, u"AfterInsert"},
                       {11, u"NewRecord"},
                       {2, u"BeforeEdit"},
                       {3, u"AfterEdit"},
                       {4, u"BeforePost"},
                       {14, u"AlwaysBeforePost"},
                       {5, u"AfterPost"},
                       {15, u"AlwaysAfterPost"},
                       {6, u"BeforeDelete"},
                       {7, u"AfterDelete"},
                       {20, u"OnFieldChange"},
                       {30, u"AfterScroll"}}},
            {.name = u"DEF", .type = Type::memo},
            {.name = u"ACTIVE", .type = Type::boolean, .label = u"A"},
            {.name = u"KOMUNIKAT", .type = Type::memo},
            {.name = u"TYPE",
             .type = Type::smallint,
             .label = u"Typ komunikatu",
             .codes = {u"Akcja", u"Akcja warunkowa", u"Komunikat (Info)", u"Komunikat (Ostrzeżenie)",
                       u"Błąd"}},
            {.name = u"DOALWAYS", .type = Type::boolean},
            {.name = u"CONDITION", .type = Type::memo, .label = u"Warunek"},
            {.name = u"X_IModul, X_J", .type = Type::integer},
        },
};

// Nazwa must be filled in and be unique without regard to case. Bin starts at 0 in a new row.
constexpr Table userViews = {
    .name = u"USERVIEWS",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"Funkcja", .type = Type::memo},
            {.name = u"Bin", .type = Type::boolean},
            {.name = u"X_IModul", .type = Type::integer},
        },
};

// Has the columns of USERVIEWS and also Rodzaj, where the start value 0 makes a new row a Funkcja
// and 1 is a Procedura.
constexpr Table userFunctions = {
    .name = u"USERFUNCS",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"Funkcja", .type = Type::memo},
            {.name = u"Bin", .type = Type::boolean},
            {.name = u"X_IModul", .type = Type::integer},
            {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"Funkcja", u"Procedura"}},
        },
};

// KIND carries explicit numbers because the list is in another order: a new row starts with 0,
// Biblioteka, though Okno podstawowe with 5 stands first. X_LPR counts from 0 by position and is a
// column apart from the flag LPR.
constexpr Table tablesOfUsers = {
    .name = u"USERTABLES",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"NAME", .size = 30, .label = u"Nazwa"},
            {.name = u"TABLENAME", .size = 30, .label = u"Nazwa tabeli"},
            {.name = u"BIN, LPR, VISIBLE, ADDON, AUTO, READONLY", .type = Type::boolean},
            {.name = u"KIND",
             .type = Type::smallint,
             .label = u"Rodzaj",
             .codes = {{5, u"Okno podstawowe"},
                       {0, u"Biblioteka"},
                       {4, u"Do tabeli"},
                       {1, u"Dane podstawowe"},
                       {2, u"Zatrudnienie"},
                       {3, u"Rozliczenie pracy"}}},
            {.name = u"ICON", .type = Type::picture},
            {.name = u"MASTERTABLE", .size = 30},
            {.name = u"X_LPR",
             .type = Type::smallint,
             .codes = {u"Lista", u"Lista/Pozycja/Razem", u"Pozycja"}},
            {.name = u"PFILTER, CFILTER", .type = Type::memo},
            {.name = u"ORDER", .size = 255},
            {.name = u"OPIS", .size = 100},
            {.name = u"X_IModul", .type = Type::integer},
        },
};

// GRUSERMESS has an index of the same name. That works because SQL Server wants index names to be
// unique only within one table.
constexpr Table rightsToUserTables = {
    .name = u"UPRTABLES",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I_TABLE", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"X_I_GRUPY", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_TABLE", .columns = u"X_I_TABLE"}},
};

// The rules for UserModulesT create a lacking table but don't mark it as growing, so a column
// added here also needs that mark to reach a table that already exists.
constexpr Table userModules = {
    .name = u"USERMODS",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Opis", .type = Type::memo},
        },
};

// The day lists count from 0, so a stored number is one less than the day: DzienMc 0 is the 1st
// and 30 the 31st, DzienTyg 0 is poniedziałek and 6 niedziela. A new row has 0 in both and the day
// after the current one in OneDate.
constexpr Table userNotifications = {
    .name = u"USERMESS",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Powiadomienie", .type = Type::memo},
            {.name = u"Kiedy", .type = Type::smallint},
            {.name = u"DzienMc",
             .type = Type::smallint,
             .label = u"Dzień mc",
             .codes = {u"1",  u"2",  u"3",  u"4",  u"5",  u"6",  u"7",  u"8",  u"9",  u"10", u"11",
                       u"12", u"13", u"14", u"15", u"16", u"17", u"18", u"19", u"20", u"21", u"22",
                       u"23", u"24", u"25", u"26", u"27", u"28", u"29", u"30", u"31"}},
            {.name = u"DzienTyg",
             .type = Type::smallint,
             .label = u"Dzień tyg.",
             .codes = {u"poniedziałek", u"wtorek", u"środa", u"czwartek", u"piątek", u"sobota",
                       u"niedziela"}},
            {.name = u"Moment",
             .type = Type::smallint,
             .codes = {u"Po uruchomieniu", u"O konkretnej godzinie"}},
            {.name = u"Godz", .type = Type::time},
            {.name = u"Aktywny", .type = Type::boolean},
            {.name = u"OneDate", .type = Type::date, .label = u"Okr.dzień"},
        },
};

constexpr Table notifiedGroups = {
    .name = u"GRUSERMESS",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_I_TABLE, X_I_GRUPY", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_TABLE", .columns = u"X_I_TABLE"}},
};

// NAME and TABLENAME must be filled in before a post, but neither has to be unique. ACTIVE starts
// at 0.
constexpr Table userExports = {
    .name = u"USEREXPORTS",
    .database = Database::common,
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"TABLENAME", .size = 40},
            {.name = u"DEF", .type = Type::memo},
            {.name = u"ACTIVE", .type = Type::boolean, .label = u"A"},
            {.name = u"NAME", .size = 40},
            {.name = u"FONTDEF", .type = Type::smallint},
        },
};

// Aktywny gets its 1 in two places, as the default here and as a start value in the rules for
// AddonsT. Change both together, or the state of a row will depend on how it was added.
constexpr Table addons = {
    .name = u"ADDONS",
    .database = Database::common,
    .columns =
        {
            {.name = u"Nazwa", .size = 30},
            {.name = u"Path", .size = 100},
            {.name = u"X_IUser", .type = Type::integer},
            {.name = u"Machine", .size = 40},
            {.name = u"Aktywny", .type = Type::boolean, .defaultValue = u"1"},
        },
};

// The descriptions are constexpr, so they are ready before this object is built, whatever the
// order of initialization among files. A table added above must be named here as well.
const Registration userExtensionTables{userFields,     userTriggers,       userViews,   userFunctions,
                                       tablesOfUsers,  rightsToUserTables, userModules, userNotifications,
                                       notifiedGroups, userExports,        addons};

} // namespace tables
