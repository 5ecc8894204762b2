#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the benefits module by name. Every topic of the module inherits it virtually.
class BenefitsComponents : public TableModule {
public:
    const ModuleTable KartZasT = table(u"KartZasT");
    const ModuleTable PozKartZasT = table(u"PozKartZasT");
    const ModuleTable TmpKartZasT = table(u"TmpKartZasT");
    const ModuleTable TmpPozKartZasT = table(u"TmpPozKartZasT");
    const ModuleTable BoT = table(u"BoT");
    const ModuleTable PozBoT1 = table(u"PozBoT1");
    const ModuleTable PozBoT2 = table(u"PozBoT2");
    const ModuleTable BzT = table(u"BzT");
    const ModuleTable PozBzT1 = table(u"PozBzT1");
    const ModuleTable PozBzT2 = table(u"PozBzT2");
    const ModuleTable PotrcnT = table(u"PotrcnT");
    const ModuleTable PozPotrcnT = table(u"PozPotrcnT");
    const ModuleTable TmpPozPotrcnT = table(u"TmpPozPotrcnT");
    const ModuleTable KomorT = table(u"KomorT");
    const ModuleTable PozKomorT = table(u"PozKomorT");
    const ModuleTable WkladyT = table(u"WkladyT");
    const ModuleTable PozWkladyT = table(u"PozWkladyT");
    const ModuleTable DzieciWnioskiUrlT = table(u"DzieciWnioskiUrlT");
    const ModuleTable EZlaT = table(u"EZlaT");
    const ModuleTable EZlaAllT = table(u"EZlaAllT");
    const ModuleTable RodzAkorT = table(u"RodzAkorT");
    const ModuleTable AkordT = table(u"AkordT");
    const ModuleTable PozAkordT = table(u"PozAkordT");
    const ModuleTable RyczaltT = table(u"RyczaltT");
    const ModuleTable tblRodzKurs = table(u"tblRodzKurs");
    const ModuleTable tblKursy = table(u"tblKursy");
    const ModuleTable tblRodzSzkola = table(u"tblRodzSzkola");
    const ModuleTable tblSzkoly = table(u"tblSzkoly");
    const ModuleTable PraktAbsT = table(u"PraktAbsT");
    const ModuleTable UmowaWspolpracyT = table(u"UmowaWspolpracyT");

    TDataSource *const KartZasS = source(u"KartZasS");
    TDataSource *const PozKartZasS = source(u"PozKartZasS");
    TDataSource *const BoS = source(u"BoS");
    TDataSource *const PozBoS1 = source(u"PozBoS1");
    TDataSource *const PozBoS2 = source(u"PozBoS2");
    TDataSource *const PotrcnS = source(u"PotrcnS");
    TDataSource *const PozPotrcnS = source(u"PozPotrcnS");
    TDataSource *const KomorS = source(u"KomorS");
    TDataSource *const WkladyS = source(u"WkladyS");
    TDataSource *const DzieciWnioskiUrlS = source(u"DzieciWnioskiUrlS");
    TDataSource *const AkordS = source(u"AkordS");
    TDataSource *const PozAkordS = source(u"PozAkordS");
    TDataSource *const dsKursy = source(u"dsKursy");
    TDataSource *const dsSzkoly = source(u"dsSzkoly");
    TDataSource *const PraktAbsS = source(u"PraktAbsS");
    TDataSource *const UmowaWspolpracyS = source(u"UmowaWspolpracyS");

    TADOQuery *const qryKartZas = query(u"qryKartZas");
    TADOQuery *const qryPozKartZas = query(u"qryPozKartZas");
    TADOQuery *const qryPozKartZasEt = query(u"qryPozKartZasEt");
    TADOQuery *const tblEtatPol = query(u"tblEtatPol");

    // While the personnel module has the rules of a card work out the base of childcare leave
    bool InCountPodstERWych = false;
    bool Odbruttow = true;        // bases are reduced by the employee's contributions
    bool DisableNewPodst = false; // the card's dates are not held against the last card
    bool ZeroMinKraj = false;     // the base is not raised to the minimum wage

    bool FromOwnerCalled = false; // meanwhile the balance of leave is not counted

protected:
    BenefitsComponents();
};
