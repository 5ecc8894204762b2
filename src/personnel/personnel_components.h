#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the personnel module by name. Every topic of the module inherits it virtually.
class PersonnelComponents : public TableModule {
public:
    const ModuleTable PracownikT = table(u"PracownikT");
    const ModuleTable DzialT = table(u"DzialT");
    const ModuleTable PracDaneT = table(u"PracDaneT");
    const ModuleTable DzieciT = table(u"DzieciT");
    const ModuleTable AdresT = table(u"AdresT");
    const ModuleTable ObowObrT = table(u"ObowObrT");
    const ModuleTable WyksztalcenieT = table(u"WyksztalcenieT");
    const ModuleTable SamochodT = table(u"SamochodT");
    const ModuleTable BadaniaT = table(u"BadaniaT");
    const ModuleTable KursyBHPT = table(u"KursyBHPT");
    const ModuleTable UbezpieczeniaT = table(u"UbezpieczeniaT");
    const ModuleTable HistoriaT = table(u"HistoriaT");
    const ModuleTable OkresHisT = table(u"OkresHisT");
    const ModuleTable ZatrT = table(u"ZatrT");
    const ModuleTable OkresZatrT = table(u"OkresZatrT");
    const ModuleTable UmPracaT = table(u"UmPracaT");
    const ModuleTable UmZlecT = table(u"UmZlecT");
    const ModuleTable UmDzieloT = table(u"UmDzieloT");
    const ModuleTable UmOrgT = table(u"UmOrgT");
    const ModuleTable RachunkiT = table(u"RachunkiT");
    const ModuleTable RatyUmT = table(u"RatyUmT");
    const ModuleTable ZUST = table(u"ZUST");
    const ModuleTable UST = table(u"UST");
    const ModuleTable RatyUmDzT = table(u"RatyUmDzT");
    const ModuleTable UmPracaHisT = table(u"UmPracaHisT");
    const ModuleTable KartZasHisT = table(u"KartZasHisT");
    const ModuleTable SzkolaT = table(u"SzkolaT");
    const ModuleTable POdliczT = table(u"POdliczT");
    const ModuleTable SK_DzialT = table(u"SK_DzialT");
    const ModuleTable ST_DzialT = table(u"ST_DzialT");
    const ModuleTable LkDzialT = table(u"LkDzialT");
    const ModuleTable RekrutT = table(u"RekrutT");
    const ModuleTable LkDzialAllT = table(u"LkDzialAllT");
    const ModuleTable PPKT = table(u"PPKT");
    const ModuleTable ZatrAllT = table(u"ZatrAllT");
    const ModuleTable EmeryturyT = table(u"EmeryturyT");
    const ModuleTable PracaZdalnaT = table(u"PracaZdalnaT");
    const ModuleTable TmpPracaZdalnaT = table(u"TmpPracaZdalnaT");
    const ModuleTable UmowaLockT = table(u"UmowaLockT");
    const ModuleTable LkSamochod = table(u"LkSamochod");

    TDataSource *const PracownikS = source(u"PracownikS");
    TDataSource *const DzialS = source(u"DzialS");
    TDataSource *const PracDaneS = source(u"PracDaneS");
    TDataSource *const DzieciS = source(u"DzieciS");
    TDataSource *const AdresS = source(u"AdresS");
    TDataSource *const ObowObrS = source(u"ObowObrS");
    TDataSource *const WyksztalcenieS = source(u"WyksztalcenieS");
    TDataSource *const SamochodS = source(u"SamochodS");
    TDataSource *const BadaniaS = source(u"BadaniaS");
    TDataSource *const KursyBHPS = source(u"KursyBHPS");
    TDataSource *const UbezpieczeniaS = source(u"UbezpieczeniaS");
    TDataSource *const HistoriaS = source(u"HistoriaS");
    TDataSource *const OkresHisS = source(u"OkresHisS");
    TDataSource *const ZatrS = source(u"ZatrS");
    TDataSource *const OkresZatrS = source(u"OkresZatrS");
    TDataSource *const UmPracaS = source(u"UmPracaS");
    TDataSource *const UmZlecS = source(u"UmZlecS");
    TDataSource *const UmDzieloS = source(u"UmDzieloS");
    TDataSource *const UmOrgS = source(u"UmOrgS");
    TDataSource *const RachunkiS = source(u"RachunkiS");
    TDataSource *const RatyUmS = source(u"RatyUmS");
    TDataSource *const USS = source(u"USS");
    TDataSource *const RatyUmDzS = source(u"RatyUmDzS");
    TDataSource *const UmPracaHisS = source(u"UmPracaHisS");
    TDataSource *const KartZasHisS = source(u"KartZasHisS");
    TDataSource *const SzkolaS = source(u"SzkolaS");
    TDataSource *const POdliczS = source(u"POdliczS");
    TDataSource *const SK_DzialS = source(u"SK_DzialS");
    TDataSource *const ST_DzialS = source(u"ST_DzialS");
    TDataSource *const RekrutS = source(u"RekrutS");
    TDataSource *const EmeryturyS = source(u"EmeryturyS");
    TDataSource *const PracaZdalnaS = source(u"PracaZdalnaS");

    TADOQuery *const ZUSQ = query(u"ZUSQ");
    TADOQuery *const KluczQ = query(u"KluczQ");
    TADOQuery *const PlecQ = query(u"PlecQ");

    // --- State that several topics or modules share. What one topic alone needs lives there ---

    bool umChangedDates = false;         // a contract was posted or deleted: the spans must be gathered again
    bool zatrudnienieHasChanged = false; // the same for an employment, current or earlier

    // What is being removed. An employee is only ever marked, so nothing sets DeletingPracownik.
    bool DeletingPracownik = false, DeletingZatr = false, DeletingOkresHisZatrItems = false;

    bool DisablePracDaneAdres = false; // a new employee gets no personal data and no address
    bool FromRekrut = false;           // he is taken over from a candidate

    bool CheckLimUrlFlag = true;          // changes of the history check the leave limit again
    bool ShowKTUMessage = true;           // the checks of insurance titles may speak
    bool ShowBrakUmowyOPraceError = true; // the pay computation reports a missing contract
    bool ImportingContracts = false, ImportingContractsofMandate = false;

    // What the formula interpreter is computing, and for which days it asks about seniority.
    int CurrentISkladnik = 0, CurrentISystemowe = 0;
    bool CompilingKlucz = false, CompilingPlan = false;
    TDateTime StazDate = 0, StazDateOd = 0, StazDateDo = 0;

    // For windows: where in the organisation a new employment begins, by X_J. 0: in the first unit.
    int POdOddzialu = 0, POdDzialu = 0, POdZespolu = 0, POdJednostki = 0;

    // For before-insert handlers: a silent abort when the table's master has no row and is not getting one.
    static void CheckMaster(const RADOTable &Dataset);

protected:
    PersonnelComponents();
};
