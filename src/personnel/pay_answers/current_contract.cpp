#include "personnel/pay_answers/current_contract.h"

#include "foundation/main_var.h"
#include "personnel/pay_answers/kept_for_position.h"

bool isComputingPayList() { return Compiler.CompilingLista; }

void setCurrentContract(nuOps kind, int id) {
    Compiler.CurrentIUmowa = MainVar::mainCompilerIUmowa = id;
    Compiler.CurrentNazwaUmowy = kind;
}

void setCurrentContract(nuOps kind, int id, const QString &title) {
    setCurrentContract(kind, id);
    if (!Compiler.CurrentUmowaKTU.contains(u"3000") && !Compiler.KTUChanged)
        Compiler.CurrentUmowaKTU = title;
}

void noteAsPaid(TDataSet &row) {
    row[u"X_ILista"].SetAsInteger(Compiler.Source.ILista);
    row[u"X_IPozList"].SetAsInteger(Compiler.Source.IPozListy2);
    row[u"X_F6"].SetAsInteger(MainVar::mainUserIde);
    row[u"X_F6DataCzas"].SetAsDateTime(now());
}
