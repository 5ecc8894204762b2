#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the work-time module by name. Every topic of the module inherits it virtually.
class WorktimeComponents : public TableModule {
public:
    const ModuleTable tblKalendarz = table(u"tblKalendarz");
    const ModuleTable tblLataKalendarza = table(u"tblLataKalendarza");
    const ModuleTable tblLkKalendarz = table(u"tblLkKalendarz");
    const ModuleTable tblRokKalend = table(u"tblRokKalend");
    const ModuleTable tblParKartyPracy = table(u"tblParKartyPracy");
    const ModuleTable tblKartaPracy = table(u"tblKartaPracy");
    const ModuleTable tblTmpKartaPracy = table(u"tblTmpKartaPracy");
    const ModuleTable tblListaObecn = table(u"tblListaObecn");
    const ModuleTable tblPozKP = table(u"tblPozKP");
    const ModuleTable tblKartUrl = table(u"tblKartUrl");
    const ModuleTable tblTmpKartUrl = table(u"tblTmpKartUrl");
    const ModuleTable tblZlec = table(u"tblZlec");
    const ModuleTable tblGrupZlec = table(u"tblGrupZlec");
    const ModuleTable SK_ZlecT = table(u"SK_ZlecT");
    const ModuleTable tblRodzKoszt = table(u"tblRodzKoszt");
    const ModuleTable tblLkRodzKoszt = table(u"tblLkRodzKoszt");
    const ModuleTable tblKoszty = table(u"tblKoszty");
    const ModuleTable tblKosztyKP = table(u"tblKosztyKP");
    const ModuleTable tblPozKoszt = table(u"tblPozKoszt");
    const ModuleTable tblFKoszty = table(u"tblFKoszty");
    const ModuleTable tblProjKoszty1 = table(u"tblProjKoszty1");
    const ModuleTable tblProjKoszty2 = table(u"tblProjKoszty2");
    const ModuleTable tblProjKoszty3 = table(u"tblProjKoszty3");
    const ModuleTable tblStaze = table(u"tblStaze");
    const ModuleTable tblHCPKalendarza = table(u"tblHCPKalendarza");
    const ModuleTable tblLkHCPKal = table(u"tblLkHCPKal");
    const ModuleTable tblHCP = table(u"tblHCP");
    const ModuleTable tblLkHCP = table(u"tblLkHCP");
    const ModuleTable tblECP = table(u"tblECP");
    const ModuleTable tblLkECP = table(u"tblLkECP");
    const ModuleTable tblOriginECP = table(u"tblOriginECP");
    const ModuleTable tblKPInfo = table(u"tblKPInfo");
    const ModuleTable tblLkKPInfo = table(u"tblLkKPInfo");
    const ModuleTable tblKPNrImp = table(u"tblKPNrImp");
    const ModuleTable tblKPOdd = table(u"tblKPOdd");
    const ModuleTable tblKPWnioski = table(u"tblKPWnioski");
    const ModuleTable tblLkKPWnioski = table(u"tblLkKPWnioski");
    const ModuleTable tblHCPTempl = table(u"tblHCPTempl");
    const ModuleTable tblGrafikKal = table(u"tblGrafikKal");
    const ModuleTable tblUmPraca = table(u"tblUmPraca");
    const ModuleTable tblNieobecn = table(u"tblNieobecn");
    const ModuleTable tblCzasUmZlec = table(u"tblCzasUmZlec");
    const ModuleTable ProcesKrytT = table(u"ProcesKrytT");
    const ModuleTable ProcesKrytPracT = table(u"ProcesKrytPracT");

    TDataSource *const KalendarzS = source(u"KalendarzS");
    TDataSource *const ZlecS = source(u"ZlecS");
    TDataSource *const ProcesKrytS = source(u"ProcesKrytS");

    TADOQuery *const qryPozKP = query(u"qryPozKP");
    TADOQuery *const qryPozKP50_1 = query(u"qryPozKP50_1");
    TADOQuery *const qryPozKP50_2 = query(u"qryPozKP50_2");
    TADOQuery *const qryPozKP100_1 = query(u"qryPozKP100_1");
    TADOQuery *const qryPozKP100_2 = query(u"qryPozKP100_2");
    TADOQuery *const qryGetOddDate = query(u"qryGetOddDate");
    TADOQuery *const qryPozKP50 = query(u"qryPozKP50");
    TADOQuery *const qryPozKP100 = query(u"qryPozKP100");
    TADOQuery *const qryKartUrl = query(u"qryKartUrl");

    const ModuleMemoryTable tblTmpFKoszty = memoryTable(u"tblTmpFKoszty");

protected:
    WorktimeComponents();
};
