#include "personnel/pay_answers/current_contract.h"

#include "foundation/main_var.h"
#include "personnel/pay_answers/kept_for_position.h"

bool isComputingPayList() { return Compiler.CompilingLista; }

void setCurrentContract(nuOps kind, int id) {
    PaidContract &paid = Compiler.Source.contract;
    paid.id = MainVar::mainCompilerIUmowa = id;
    paid.kind = kind;
    paid.terms = {id};
}

void setCurrentContract(nuOps kind, int id, const QString &title) {
    setCurrentContract(kind, id);
    PaidContract &paid = Compiler.Source.contract;
    if (!paid.title.contains(u"3000") && !paid.hasOtherTitle)
        paid.title = title;
}

void noteAsPaid(TDataSet &row) {
    row[u"X_ILista"].SetAsInteger(Compiler.Source.ILista);
    row[u"X_IPozList"].SetAsInteger(Compiler.Source.IPozListy2);
    row[u"X_F6"].SetAsInteger(MainVar::mainUserIde);
    row[u"X_F6DataCzas"].SetAsDateTime(now());
}
