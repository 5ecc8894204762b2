#include "main/server_objects/built_in_objects.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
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
    {.name = u"WriteProgramIni", .common = true},
    {.name = u"WriteSystemIni", .common = true},
    {.name = u"PzLstSetSys"},
    {.name = u"PzLstSetSkl"},
    {.name = u"InsPozKartZas"},
    {.name = u"GetNextI", .common = true},
    {.name = u"SetLock", .common = true},
    {.name = u"SetRefs", .common = true},
    {.name = u"PoleSysWgDatyWyplaty", .retired = true},
    {.name = u"PoleSysWgOkrWynagr", .retired = true},
    {.name = u"PoleSysWgKartoteki", .retired = true},
    {.name = u"SklWynWgDatyWyplaty", .retired = true},
    {.name = u"SklWynWgOkrWynagr", .retired = true},
    {.name = u"SklWynWgKartoteki", .retired = true},
    {.name = u"NDPKartyPracy", .retired = true},
    {.name = u"NGPKartyPracy", .retired = true},
    {.name = u"DPKartyPracy", .retired = true},
    {.name = u"Nieobecnosci"},
};

// A function may call one that stands below it, but the columns that it reads must exist: the ALTER_TABLE
// entries, which are plain batches, stand before their readers.
constexpr BuiltIn functionsBeforeCoding[] = {
    {.name = u"fn_Kod", .common = true},
    {.name = u"fn_Podsw", .common = true},
    {.name = u"fn_KP_CheckNieobExt"},
    {.name = u"ALTER_TABLE_HISTORIA_ADD_COLUMNS_B"},
    {.name = u"fn_KP_IsNieobExt"},
    {.name = u"fn_KP_IsNieob"},
    {.name = u"fn_KP_IsPZ"},
    {.name = u"fn_KP_DP"},
    {.name = u"fn_KP_OpisDP"},
    {.name = u"fn_KP_GP"},
    {.name = u"fn_KP_NarGP"},
    {.name = u"fn_KP_NarGZ"},
    {.name = u"fn_KP_NarGB"},
    {.name = u"fn_KP_NDP"},
    {.name = u"fn_KP_NGP"},
    {.name = u"fn_KP_SumDP"},
    {.name = u"fn_KP_SumDPx"},
    {.name = u"fn_KP_GUrl"},
    {.name = u"fn_KP_SumDGP"},
    {.name = u"fn_KP_XS"},
    {.name = u"fn_KP_SumGP"},
    {.name = u"fn_KP_SumNDP"},
    {.name = u"fn_KP_SumNGP"},
    {.name = u"fn_KP_SumKal"},
    {.name = u"fn_LP_Skl"},
    {.name = u"fn_ANG_Skl"},
    {.name = u"fn_LP_DSkl"},
    {.name = u"fn_LP_DSys"},
    {.name = u"fn_LP_KSkl"},
    {.name = u"fn_LP_KSys"},
    {.name = u"fn_LP_WSkl"},
    {.name = u"fn_LP_WSys"},
    {.name = u"fn_ANG_Zatr"},
    {.name = u"fn_ANG_SrZatr"},
    {.name = u"fn_BDate"},
    {.name = u"fn_EDate"},
    {.name = u"fn_X_IDzial"},
    {.name = u"fn_X_JDzial"},
    {.name = u"fn_X_IOddzial"},
    {.name = u"fn_X_JOddzial"},
    {.name = u"fn_X_IZespol"},
    {.name = u"fn_X_JZespol"},
    {.name = u"ALTER_TABLE_HISTORIA_ADD_COLUMN_X_IJednostka"},
    {.name = u"fn_X_IJednostka"},
    {.name = u"fn_X_JJednostka"},
    {.name = u"fn_Podziel"},
    {.name = u"fn_Kod_Chor"},
    {.name = u"fn_DateFromParts", .oldServersOnly = true},
    {.name = u"fn_KZ_Zal_Podat"},
    {.name = u"fn_Min_Date"},
    {.name = u"fn_Max_Date"},
    {.name = u"fn_LP_Okres_Wynagr"},
    {.name = u"fn_GetUrlMod"},
};

constexpr BuiltIn functionsAfterCoding[] = {
    {.name = u"fn_Max"},
    {.name = u"fn_PozFtr"},
    {.name = u"fn_UP_Wynagr"},
    {.name = u"fn_Przelozony"},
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
    for (const BuiltIn &object : objects) {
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
