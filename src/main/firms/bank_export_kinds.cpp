/*
 * Translates a banking system between its place in the offered list, the number that databases
 * hold and its name. One constant table joins the three, and each function searches it by one
 * column and returns another. The two enums number the systems differently, expBGZ being 1 and
 * expV_BGZ 9, so a cast from one to the other would pick a wrong system.
 */
#include "main/firms/bank_export_kinds.h"

#include "foundation/lib_general.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// One row ties together the three ways to denote a system; each of them has to be unique in its
// column, since a search stops at the first match.
struct BankSystem {
    expOps offered;
    expV_Ops stored;
    QStringView name;
};

// The rows are searched by value, never by index, so their order carries no meaning for the
// functions below.
constexpr BankSystem bankSystems[] = {
    {expAssecoDEF, expV_AssecoDEF, u"Asseco DEF2500/CBE"},
    {expBGZ, expV_BGZ, u"BGŻ"},
    {expBS, expV_BS, u"Bank Spółdzielczy"},
    {expBoA, expV_BoA, u"Bank of America"},
    {expParibas, expV_Paribas, u"BNP Paribas Bank"},
    {expBSIVDB, expV_BSIVDB, u"BSI VDB"},
    {expBZWBK24, expV_BZWBK24, u"BZWBK24"},
    {expBZWBK24MT103PLA, expV_BZWBK24MT103PLA, u"BZWBK24 iBiznes (MT103.PLA)"},
    {expBZWBK24ToBZWBK24, expV_BZWBK24ToBZWBK24, u"BZWBK24 iBiznes (wewnętrzny)"},
    {expCiti, expV_Citi, u"Citibank"},
    {expDB, expV_DB, u"DB-Direct"},
    {expdefCOM, expV_defCOM, u"defCOM"},
    {expEIntegrum, expV_EIntegrum, u"e-Integrum"},
    {expGBPZ, expV_GBPZ, u"GBPZ"},
    {expGetin, expV_Getin, u"Getin Bank"},
    {expGoniec, expV_Goniec, u"Goniec"},
    {expHeuthes, expV_Heuthes, u"Heuthes-Baset"},
    {expHSBC, expV_HSBC, u"HSBC Bank Polska"},
    {expPKOBiznes, expV_PKOBiznes, u"iPKO biznes"},
    {expKB24, expV_KB24, u"KB24"},
    {expKomercniBanka, expV_KomercniBanka, u"Komercni Banka"},
    {expMinibank24, expV_Minibank24, u"Minibank24"},
    {expElixir0, expV_Elixir0, u"Multicash/Eliksir"},
    {expElixirOK_2, expV_ElixirOK_2, u"Multicash/Eliksir_OK (Eliksir 2)"},
    {expElixir3, expV_Elixir3, u"Multicash/Eliksir 3"},
    {expMT103, expV_MT103, u"Multicash INT (MT103)"},
    {expNetbank, expV_Netbank, u"Netbank"},
    {expPKOBiznes24, expV_PKOBiznes24, u"PekaoBIZNES24"},
    {expPKOBPMT103PLA, expV_PKOBPMT103PLA, u"PKOBP MT103 (PLA)"},
    {expPrzelewKB, expV_PrzelewKB, u"Przelew KB"},
    {expRaiffeisenPLA, expV_RaiffeisenPLA, u"Raiffeisen (PLA)"},
    {expSezam, expV_Sezam, u"Sezam BPH"},
    {expSpoldzielczaGrupaBankowa, expV_SpoldzielczaGrupaBankowa, u"Spółdzielcza Grupa Bankowa"},
    {expVideotel, expV_Videotel, u"VideoTEL"},
    {expVideotelSantander, expV_VideotelSantander, u"VideoTEL (Santander)"},
    {expZorbaPKOBP, expV_ZorbaPKOBP, u"Zorba PKO BP"},
    {expDeutscheBank, expV_DeutscheBank, u"Deutsche Bank"},
    {expPKO_przelewZagraniczny, expV_PKO_PrzelewZagraniczny, u"PKOBP biznes (Przelew zagraniczny MT103)"},
};

// The member pointer chooses the column to search. Number is deduced from both arguments, so
// looking for an expOps among the stored numbers doesn't compile. The result refers to the
// constant table and stays valid.
template <typename Number>
const BankSystem &systemWith(Number BankSystem::*member, Number number) {
    const BankSystem *found = std::ranges::find(bankSystems, number, member);
    if (found == std::end(bankSystems))
        Lib::RaiseException(u"Błąd w definicji systemów bankowych"_s);
    return *found;
}

} // namespace

expV_Ops ExpToExpV(expOps expMode) { return systemWith(&BankSystem::offered, expMode).stored; }
expOps ExpVToExp(expV_Ops expV_Mode) { return systemWith(&BankSystem::stored, expV_Mode).offered; }

QString bankSystemName(expOps system) { return systemWith(&BankSystem::offered, system).name.toString(); }

// The name must match exactly, capitals included. Unlike the other searches this one doesn't
// throw, because the text may come from a user.
std::optional<expOps> bankSystemNamed(const QString &name) {
    const BankSystem *found = std::ranges::find(bankSystems, QStringView(name), &BankSystem::name);
    return found == std::end(bankSystems) ? std::nullopt : std::optional(found->offered);
}
