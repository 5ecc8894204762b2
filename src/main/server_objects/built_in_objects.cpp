#include "main/server_objects/built_in_objects.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/shared_rows.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "foundation/stored_proc.h"
#include "main/server_objects/script_book.h"
#include "tables/coding_functions.h"

#include <span>

using namespace Qt::StringLiterals;

namespace {

// A new object: a section of its name in data/server_*.sql and a row here. Companies get it with the next
// version of the library.
struct BuiltIn {
    QStringView name;
    bool common = false;         // belongs to the common database, else to each company's
    bool retired = false;        // earlier versions installed it; it is only dropped
    bool oldServersOnly = false; // newer ones bring their own
};

constexpr BuiltIn builtInProcedures[] = {
    {.name = u"WriteProgramIni, WriteSystemIni", .common = true},
    {.name = u"PzLstSetSys, PzLstSetSkl, InsPozKartZas"},
    {.name = u"GetNextI, SetLock, SetRefs", .common = true},
    {.name = u"PoleSysWgDatyWyplaty, PoleSysWgOkrWynagr, PoleSysWgKartoteki", .retired = true},
    {.name = u"SklWynWgDatyWyplaty, SklWynWgOkrWynagr, SklWynWgKartoteki, NDPKartyPracy", .retired = true},
    {.name = u"NGPKartyPracy, DPKartyPracy", .retired = true},
    {.name = u"Nieobecnosci"},
};

// A function may call one that stands below it, but the columns that it reads must exist: the ALTER_TABLE
// entries, which are plain batches, stand before their readers.
constexpr BuiltIn functionsBeforeCoding[] = {
    {.name = u"fn_Kod, fn_Podsw", .common = true},
    {.name = u"fn_KP_CheckNieobExt, ALTER_TABLE_HISTORIA_ADD_COLUMNS_B, fn_KP_IsNieobExt, fn_KP_IsNieob"},
    {.name = u"fn_KP_IsPZ, fn_KP_DP, fn_KP_OpisDP, fn_KP_GP, fn_KP_NarGP, fn_KP_NarGZ, fn_KP_NarGB"},
    {.name = u"fn_KP_NDP, fn_KP_NGP, fn_KP_SumDP, fn_KP_SumDPx, fn_KP_GUrl, fn_KP_SumDGP, fn_KP_XS"},
    {.name = u"fn_KP_SumGP, fn_KP_SumNDP, fn_KP_SumNGP, fn_KP_SumKal, fn_LP_Skl, fn_ANG_Skl, fn_LP_DSkl"},
    {.name = u"fn_LP_DSys, fn_LP_KSkl, fn_LP_KSys, fn_LP_WSkl, fn_LP_WSys, fn_ANG_Zatr, fn_ANG_SrZatr"},
    {.name = u"fn_BDate, fn_EDate, fn_X_IDzial, fn_X_JDzial, fn_X_IOddzial, fn_X_JOddzial, fn_X_IZespol"},
    {.name = u"fn_X_JZespol, ALTER_TABLE_HISTORIA_ADD_COLUMN_X_IJednostka, fn_X_IJednostka, fn_X_JJednostka"},
    {.name = u"fn_Podziel, fn_Kod_Chor"},
    {.name = u"fn_DateFromParts", .oldServersOnly = true},
    {.name = u"fn_KZ_Zal_Podat, fn_Min_Date, fn_Max_Date, fn_LP_Okres_Wynagr, fn_GetUrlMod"},
};

constexpr BuiltIn functionsAfterCoding[] = {
    {.name = u"fn_Max, fn_PozFtr, fn_UP_Wynagr, fn_Przelozony"},
};

// SQL Server 2005, 2008 and 2008 R2 have no DATEFROMPARTS.
bool serverIsOld() {
    constexpr QStringView versions[] = {u"9.0.", u"10.0.", u"10.5.", u"9.00.", u"10.00.", u"10.50."};
    return std::ranges::any_of(versions,
                               [](QStringView version) { return MainVar::ServerInfo.contains(version); });
}

void add(ServerObjects &list, std::span<const BuiltIn> objects) {
    const bool old = serverIsOld();
    const ScriptBook book({{u"Common"_s, bracketed(commonDatabaseName()) + u".dbo"_s},
                           {u"DateFromParts"_s, old ? u"dbo.fn_DateFromParts"_s : u"DATEFROMPARTS"_s}});
    for (const BuiltIn &object : withoutSharedRows(objects)) {
        if (object.oldServersOnly && !old)
            continue;
        const QString name = object.name.toString();
        list.entries.push_back(
            {.Name = name, .SQL = object.retired ? QStringList() : book.lines(name), .Bin = object.common});
    }
}

} // namespace

void addBuiltInProcedures(RStoredProc &procedures) {
    if (sqlDialect().can.serverObjects)
        add(procedures, builtInProcedures);
}

void addBuiltInFunctions(RFunc &functions) {
    if (!sqlDialect().can.serverObjects)
        return;
    add(functions, functionsBeforeCoding);
    addCodingFunctions(functions);
    add(functions, functionsAfterCoding);
}
