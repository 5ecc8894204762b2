#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the pay-component module by name. Every topic of the module inherits it virtually.
class PayDefinitionComponents : public TableModule {
public:
    const ModuleTable SkladnikT = table(u"SkladnikT");
    const ModuleTable TmpSkladnikT = table(u"TmpSkladnikT");
    const ModuleTable PolaSysT = table(u"PolaSysT");
    const ModuleTable ZbiorowkaT = table(u"ZbiorowkaT");
    const ModuleTable WynagrodzeniaT = table(u"WynagrodzeniaT");
    const ModuleTable ZestawieniaKosztoweT = table(u"ZestawieniaKosztoweT");
    const ModuleTable ParametrPolaSysT = table(u"ParametrPolaSysT");
    const ModuleTable KluczT = table(u"KluczT");
    const ModuleTable PozKluczT = table(u"PozKluczT");
    const ModuleTable PozZbiorT = table(u"PozZbiorT");
    const ModuleTable PozWynagrT = table(u"PozWynagrT");
    const ModuleTable DekretT = table(u"DekretT");
    const ModuleTable PozDekrT = table(u"PozDekrT");
    const ModuleTable PozZestKosztT = table(u"PozZestKosztT");
    const ModuleTable PolaInitT = table(u"PolaInitT");
    const ModuleTable ExpDekrT = table(u"ExpDekrT");
    const ModuleTable RightsKluczT = table(u"RightsKluczT");
    const ModuleTable GrupyPremiiT = table(u"GrupyPremiiT");
    const ModuleTable TabelePremiiT = table(u"TabelePremiiT");
    const ModuleTable TabelePremiiWKolT = table(u"TabelePremiiWKolT");
    const ModuleTable AngazT = table(u"AngazT");
    const ModuleTable PracAlertsT = table(u"PracAlertsT");
    const ModuleTable RightsAlertsT = table(u"RightsAlertsT");
    const ModuleTable AlertResultsT = table(u"AlertResultsT");
    const ModuleTable GrupaDNT = table(u"GrupaDNT");
    const ModuleTable FilterKluczT = table(u"FilterKluczT");
    const ModuleTable PolaT = table(u"PolaT");
    const ModuleTable TmpPolaSysT = table(u"TmpPolaSysT");

    TDataSource *const ZbiorowkaS = source(u"ZbiorowkaS");
    TDataSource *const WynagrodzeniaS = source(u"WynagrodzeniaS");
    TDataSource *const ZestawieniaKosztoweS = source(u"ZestawieniaKosztoweS");
    TDataSource *const KluczS = source(u"KluczS");
    TDataSource *const DekretS = source(u"DekretS");
    TDataSource *const TabelePremiiS = source(u"TabelePremiiS");
    TDataSource *const PracAlertsS = source(u"PracAlertsS");
    TDataSource *const FilterKluczS = source(u"FilterKluczS");

    const ModuleMemoryTable PodstUrlT = memoryTable(u"PodstUrlT");
    const ModuleMemoryTable TempT = memoryTable(u"TempT");

protected:
    PayDefinitionComponents();
};
