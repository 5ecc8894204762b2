/*
 * Carries stored settings into the global variables of MainVar. Three constant tables list the
 * options for three moments of the program's start, and readOptions walks the one it is given from
 * the first row to the last. Each row points at its global, and the callbacks of the OptionReader
 * supply the value written there. A row may depend on a global that an earlier row has just set,
 * so the order within a table is part of its meaning.
 */
#include "foundation/option_switches.h"

#include "foundation/main_var.h"

using namespace MainVar;

namespace {

// With another spelling the stored value would no longer be found, and mainJBC would take its
// standard.
constexpr char16_t taxComparisonKey[] = u"JebacPIS"; // stored under this key in companies' databases
// Rows that name no section use the default one of OptionSwitch.
constexpr char16_t payDefinitions[] = u"Definicje plac";

// A new switch: declare its global in main_var.h and add a row here. A switch named by onlyWith or keptWhile
// stands before the rows that name it.

constexpr OptionSwitch afterLogin[] = {
    {.target = &mainReadCaching, .key = u"ReadCaching"},
    {.target = &mainFuncCaching, .key = u"FuncCaching"},
    {.target = &mainKPCaching, .key = u"KPCaching"},
    {.target = &mainErrReport, .key = u"Raport"},
    {.target = &UseStoredProc, .key = u"UseStoredProc"},
    {.target = &mainAlwaysRefresh, .key = u"AlwaysRefresh"},
    {.target = &mainTranslateAddr, .key = u"TranslateAddr"},
    {.target = &mainTranslateKey, .key = u"TranslateKey"},
};

// These rows name no standard, so the reader gets 0 for a number and false for a flag.
constexpr OptionSwitch beforeCompanyOpens[] = {
    {.target = &mainHistory, .key = u"History"},
    {.target = &mainGroupOnly, .key = u"GroupOnly"},
    {.target = &mainRapHist, .key = u"RapHist"},
    {.target = &mainZlecHist, .key = u"ZlecHist"},
};

// The switches named by onlyWith come first so that the value just read for this company decides,
// and not one left from an earlier read: mainUrlNoZero before mainUrlNoZeroNoStudent,
// mainPracodawcy before mainPracAsFirm. mainExDzial_F is the target of no row in these tables, so
// it counts with the value it holds when reading begins. A standard of true is kept as the int 1.
constexpr OptionSwitch onceCompanyIsOpen[] = {
    {.target = &mainAveCounting, .key = u"AveCounting"},
    {.target = &mainFillUrlop, .key = u"FillUrlop"},
    {.target = &mainUmZlecDz, .key = u"UmZlecDz"},
    {.target = &mainPlacagodzBezNadg, .key = u"PlacagodzBezNadg"},
    {.target = &mainMinKrajBezKasy, .key = u"MinKrajBezKasy"},
    {.target = &mainUrlZmAng, .key = u"UrlZmAng"},
    {.target = &mainSklZmAng, .key = u"SklZmAng"},
    {.target = &mainUrlEkwWypl, .key = u"UrlEkwWypl"},
    {.target = &mainKontrWyposaz, .key = u"KontrWyposaz"},
    {.target = &mainChorGodz, .key = u"ChorGodz", .standard = true},
    {.target = &mainEkwiwGodz, .key = u"EkwiwGodz", .standard = true},
    {.target = &mainBezUlgiPoZwolnieniu, .key = u"BezUlgiPoZwolnieniu"},
    {.target = &mainObnKosztPoZwolnieniu, .key = u"ObnKosztPoZwolnieniu"},
    {.target = &mainSrKartUrl, .key = u"SrKartUrl"},
    {.target = &mainAngWgUrl, .key = u"AngWgUrl"},
    {.target = &mainBezNieobChor, .key = u"BezNieobChor"},
    {.target = &mainPartKoszt, .key = u"PartKoszt"},
    {.target = &mainNoKCOgr, .key = u"NoKCOgr"},
    {.target = &mainCountKarty, .key = u"CountKarty"},
    {.target = &mainDontCountKZ, .key = u"DontCountKZ"},
    {.target = &mainKomorWypl, .key = u"KomorWypl"},
    {.target = &mainNoUmorgList, .key = u"NoUmorgList"},
    {.target = &mainEkwiwAllGp, .key = u"EkwiwAllGp"},
    {.target = &mainPropMinKraj, .key = u"PropMinKraj"},
    {.target = &mainAutoNadgMinus, .key = u"AutoNadgMinus"},
    {.target = &mainOdbruttDataWypl, .key = u"OdbruttDataWypl"},
    {.target = &mainAutoIdent, .key = u"AutoIdent"},
    {.target = &mainOgrKasaChorBezZUS, .key = u"OgrKasaChorBezZUS"},
    {.target = &mainUjmPodstOpodat, .key = u"UjmPodstOpodat"},
    {.target = &mainDietyOddelWypl, .key = u"DietyOddelWypl"},
    {.target = &mainObnChorNN, .key = u"ObnChorNN"},
    {.target = &mainUsunStalyUrlop, .key = u"UsunStalyUrlop"},
    {.target = &mainCheckZmEtat, .key = u"CheckZmEtat"},
    {.target = &mainKorektGrosz, .key = u"KorektGrosz"},
    {.target = &mainUwzglednijWnioski, .key = u"UwzglednijWnioski"},
    {.target = &mainZerujChor, .key = u"ZerujChor"},
    {.target = &mainUlga26Prog, .key = u"Ulga26Prog"},
    {.target = &mainKoszty50_26, .key = u"Koszty50_26"},
    {.target = &mainWynCzasChorDM, .key = u"WynCzasChorDM"},
    {.target = &mainPPKRodzOpod, .key = u"PPKRodzOpod"},
    {.target = &mainPomnChorAngaz, .key = u"PomnChorAngaz"},
    {.target = &mainJBC, .key = taxComparisonKey},
    {.target = &mainUrlNoZero, .key = u"UrlNoZero"},
    {.target = &mainUrlNoZeroNoStudent, .key = u"UrlNoZeroNoStudent", .onlyWith = &mainUrlNoZero},
    {.target = &mainNewCountOkres, .key = u"NewCountOkres"},
    {.target = &mainShowAktStaz, .key = u"ShowAktStaz"},
    {.target = &mainPonadLimit, .key = u"PonadLimit"},
    {.target = &mainRozdzielOkresy, .key = u"RozdzielOkresy"},
    {.target = &mainExDzial, .key = u"ExDzial", .keptWhile = &mainExDzial_F},
    {.target = &mainVacat, .key = u"Vacat"},
    {.target = &mainProjektywKosztach, .key = u"ProjektywKosztach"},
    {.target = &mainPracodawcy, .key = u"Pracodawcy"},
    {.target = &mainPracAsFirm, .key = u"PracAsFirm", .onlyWith = &mainPracodawcy},

    {.target = &mainOdWX, .key = u"OdWX", .section = payDefinitions},
    {.target = &mainDoWX, .key = u"DoWX", .section = payDefinitions},
    {.target = &mainOdEX, .key = u"OdEX", .section = payDefinitions},
    {.target = &mainDoEX, .key = u"DoEX", .section = payDefinitions},
    {.target = &mainNSFOn, .key = u"NSFOn", .section = payDefinitions},
    {.target = &mainNSFMcOd, .key = u"NSFMcOd", .standard = 9, .section = payDefinitions},
    {.target = &mainNSFRokOd, .key = u"NSFRokOd", .standard = 2002, .section = payDefinitions},
    {.target = &mainNSFMcDo, .key = u"NSFMcDo", .standard = 1, .section = payDefinitions},
    {.target = &mainNSFRokDo, .key = u"NSFRokDo", .standard = 2003, .section = payDefinitions},
    {.target = &mainNSFPrzez, .key = u"NSFPrzez", .standard = 150, .section = payDefinitions},
    {.target = &mainNSWOn, .key = u"NSWOn", .section = payDefinitions},
    {.target = &mainNSWMcOd, .key = u"NSWMcOd", .standard = 8, .section = payDefinitions},
    {.target = &mainNSWRokOd, .key = u"NSWRokOd", .standard = 2002, .section = payDefinitions},
    {.target = &mainNSWMcDo, .key = u"NSWMcDo", .standard = 5, .section = payDefinitions},
    {.target = &mainNSWRokDo, .key = u"NSWRokDo", .standard = 2003, .section = payDefinitions},
    {.target = &mainNSWPrzez, .key = u"NSWPrzez", .standard = 270, .section = payDefinitions},
    {.target = &mainStLocal, .key = u"StLocal", .section = payDefinitions},
    {.target = &mainPodliczGlobal, .key = u"G", .standard = true, .section = u"Przeliczanie"},
};

// Gives one global its value. The pointer type held in target picks the callback: get_if gives
// null for a type that isn't held, and once bool and int are ruled out only QString * is left, so
// std::get can't throw in the last branch. A further type in the variant needs a branch of its own
// before that one.
void readOption(const OptionSwitch &option, const OptionReader &settings) {
    // An option whose onlyWith switch is off is still written, with its standard, so nothing stays
    // behind from an earlier read. When mainUrlNoZero is false, mainUrlNoZeroNoStudent goes back
    // to its standard whatever the settings hold.
    const bool read = !option.onlyWith || *option.onlyWith;
    // Without a length fromUtf16 reads up to the terminating zero, which the literals in the
    // tables have. A key or section from elsewhere must end in one too.
    const QString section = QString::fromUtf16(option.section), key = QString::fromUtf16(option.key);
    if (bool *const *flag = std::get_if<bool *>(&option.target))
        **flag = read ? settings.readFlag(section, key, option.standard != 0) : option.standard != 0;
    else if (int *const *number = std::get_if<int *>(&option.target))
        **number = read ? settings.readNumber(section, key, option.standard) : option.standard;
    else
        *std::get<QString *>(option.target) = read ? settings.readText(section, key) : QString();
}

} // namespace

// The spans refer to tables that live as long as the program, so a caller may keep them.
std::span<const OptionSwitch> programOptions() { return afterLogin; }
std::span<const OptionSwitch> optionsBeforeCompanyOpens() { return beforeCompanyOpens; }
std::span<const OptionSwitch> optionsOnceCompanyIsOpen() { return onceCompanyIsOpen; }

// Both conditions are looked up through their pointers when the row's turn comes, so they see what
// earlier rows of the same call wrote. They differ in effect: keptWhile leaves the global
// untouched, while onlyWith resets it.
void readOptions(std::span<const OptionSwitch> options, const OptionReader &settings) {
    for (const OptionSwitch &option : options)
        if (!option.keptWhile || !*option.keptWhile)
            readOption(option, settings);
}
