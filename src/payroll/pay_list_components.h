#pragma once

#include "tables/rado_table.h"
#include "tables/table_module.h"

// The components of the pay-list module by name. Every topic of the module inherits it virtually.
class PayListComponents : public TableModule {
public:
    const ModuleTable DefListT = table(u"DefListT");
    const ModuleTable ListaT = table(u"ListaT");
    const ModuleTable RejestrT = table(u"RejestrT");
    const ModuleTable RodzListT = table(u"RodzListT");
    const ModuleTable PozListT = table(u"PozListT");
    const ModuleTable TmpListaT = table(u"TmpListaT");
    const ModuleTable TmpPozListT = table(u"TmpPozListT");
    const ModuleTable LkHistoriaT = table(u"LkHistoriaT");
    const ModuleTable LkPracownikT = table(u"LkPracownikT");
    const ModuleTable PozLSklT = table(u"PozLSklT");
    const ModuleTable PozLSysT = table(u"PozLSysT");
    const ModuleTable LkListaT = table(u"LkListaT");
    const ModuleTable LkPozListT = table(u"LkPozListT");
    const ModuleTable PozListExT = table(u"PozListExT");
    const ModuleTable LkDefListT = table(u"LkDefListT");
    const ModuleTable DefFirmT = table(u"DefFirmT");
    const ModuleTable TmpUmPracaT = table(u"TmpUmPracaT");
    const ModuleTable SzablonT = table(u"SzablonT");
    const ModuleTable GrupaSzablT = table(u"GrupaSzablT");
    const ModuleTable PozListPracT = table(u"PozListPracT");

    TDataSource *const ListaS = source(u"ListaS");
    TDataSource *const PozListS = source(u"PozListS");

    TADOQuery *const ListaQ = query(u"ListaQ");
    TADOQuery *const SklQ = query(u"SklQ");
    TADOQuery *const SklIQ = query(u"SklIQ");
    TADOQuery *const SklWgASQ = query(u"SklWgASQ");
    TADOQuery *const PolaQ = query(u"PolaQ");
    TADOQuery *const PolaWgNDKQ = query(u"PolaWgNDKQ");
    TADOQuery *const SklNomQ = query(u"SklNomQ");
    TADOQuery *const LPracQ = query(u"LPracQ");
    TADOQuery *const PolaWgOWQ = query(u"PolaWgOWQ");
    TADOQuery *const PozLQ = query(u"PozLQ");
    TADOQuery *const AktZatrQ = query(u"AktZatrQ");
    TADOQuery *const KorQ = query(u"KorQ");
    TADOQuery *const Kor2Q = query(u"Kor2Q");

    const ModuleMemoryTable DefListPolaT = memoryTable(u"DefListPolaT");
    const ModuleMemoryTable ParamsT = memoryTable(u"ParamsT");

    bool CountingKarty = false; // a position's cards are being recounted: the balance of leave is not
    int IAngazForUrl = 0;       // the engagement whose days count for the position being computed; 0: all
    bool ListaVisible = false;  // a window shows the current list

protected:
    PayListComponents();
};
