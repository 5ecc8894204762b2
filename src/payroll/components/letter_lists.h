#pragma once

#include "payroll/kept_rows.h"
#include "payroll/pay_definition_components.h"

// One bit of a code that people read and enter as a letter.
struct TSkladLista {
    QString skrot; // the letter; empty for a bit that stands for nothing
    QString elem;
    int grupa = 0;
    bool aktywny = false;
};

// The kinds of engagement (Angaz) and the groups of calculation data (GrupaDN), and the letters by which a
// component names them.
class LetterLists : public virtual PayDefinitionComponents {
public:
    LetterLists();

    std::array<TSkladLista, 11> POB_Lista; // from bit 0 of Kod_POB
    std::array<TSkladLista, 16> WDN_Lista; // of Kod_WDN
    void RefreshAngaz();
    void RefreshGrupaDoNalicz();

    bool CheckGrupaDN() { return *anyGroupInUse.get(); } // from memory

protected:
    void lookForChangedGroups() { anyGroupInUse.lookAtCounter(); }

private:
    bool readAnyGroupInUse();

    KeptRows<bool> anyGroupInUse{*GrupaDNT, [this] { return readAnyGroupInUse(); }};
};
