#pragma once

#include <QString>

#include <optional>

// The electronic-banking systems for which a file of transfers can be written.
//
// A new system: its place in expOps, the end of expV_Ops, and a row in bank_export_kinds.cpp.

// In the order in which they are offered.
enum expOps : int {
    expAssecoDEF,
    expBGZ,
    expBS,
    expBoA,
    expParibas,
    expBSIVDB,
    expBZWBK24,
    expBZWBK24MT103PLA,
    expBZWBK24ToBZWBK24,
    expCiti,
    expDB,
    expdefCOM,
    expEIntegrum,
    expGBPZ,
    expGetin,
    expGoniec,
    expHeuthes,
    expHSBC,
    expPKOBiznes,
    expKB24,
    expKomercniBanka,
    expMinibank24,
    expElixir0,
    expElixirOK_2,
    expElixir3,
    expMT103,
    expNetbank,
    expPKOBiznes24,
    expPKOBPMT103PLA,
    expPrzelewKB,
    expRaiffeisenPLA,
    expSezam,
    expSpoldzielczaGrupaBankowa,
    expVideotel,
    expVideotelSantander,
    expZorbaPKOBP,
    expDeutscheBank,
    expPKO_przelewZagraniczny
};

// In the order of the numbers that databases hold: none ever moves.
enum expV_Ops : int {
    expV_DB,
    expV_GBPZ,
    expV_Heuthes,
    expV_Minibank24,
    expV_Elixir0,
    expV_Netbank,
    expV_PrzelewKB,
    expV_Videotel,
    expV_ZorbaPKOBP,
    expV_BGZ,
    expV_BS,
    expV_defCOM,
    expV_Goniec,
    expV_Sezam,
    expV_EIntegrum,
    expV_Paribas,
    expV_Getin,
    expV_Citi,
    expV_BZWBK24,
    expV_KB24,
    expV_BoA,
    expV_BSIVDB,
    expV_MT103,
    expV_KomercniBanka,
    expV_PKOBiznes,
    expV_PKOBiznes24,
    expV_BZWBK24MT103PLA,
    expV_BZWBK24ToBZWBK24,
    expV_ElixirOK_2,
    expV_RaiffeisenPLA,
    expV_PKOBPMT103PLA,
    expV_Elixir3,
    expV_AssecoDEF,
    expV_VideotelSantander,
    expV_SpoldzielczaGrupaBankowa,
    expV_HSBC,
    expV_DeutscheBank,
    expV_PKO_PrzelewZagraniczny
};

// Both throw for a number that is no system.
expV_Ops ExpToExpV(expOps expMode);
expOps ExpVToExp(expV_Ops expV_Mode);

QString bankSystemName(expOps system);
std::optional<expOps> bankSystemNamed(const QString &name);
