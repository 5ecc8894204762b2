#pragma once

#include "payroll/interpreter/compiler.h"
#include "personnel/under_contract.h"

// For what a pay computation asks of the employee's contracts: the interpreter's state as a position leaves
// it.
class OnPayList : public UnderContract {
protected:
    void TearDown() override {
        Compiler = {};
        UnderContract::TearDown();
    }

    static void beginPosition(int list, int position, TDateTime from = day(2024, 3, 1),
                              TDateTime to = day(2024, 3, 31)) {
        PDM->ResetSklBuffer();
        Compiler = {};
        Compiler.Mode = compStandard;
        Compiler.CompilingLista = true;
        Compiler.Source.ILista = Compiler.Source.ILista2 = list;
        Compiler.Source.IPozListy = Compiler.Source.IPozListy2 = position;
        Compiler.Source.DataOd = from;
        Compiler.Source.DataDo = Compiler.Source.DataW = to;
    }

    // A civil contract for 4 to 8 March 2024, with the further values in their order. Gives its X_I.
    static int sign(RADOTable &table, Values values) {
        table.Insert();
        table[u"Data_zawarcia_umowy"].SetAsDateTime(day(2024, 3, 4));
        table[u"Data_zakonczenia_pracy"].SetAsDateTime(day(2024, 3, 8));
        change(table, values);
        return table[u"X_I"].AsInteger();
    }

    static void splitInto(int count) {
        PDM->ratyumIloscRat = count;
        PDM->UpdateRaty(*PDM->UmZlecT, *PDM->RatyUmT, urAll, 0);
    }

    // Their amounts as the database holds them; behind a paid one its position.
    static QString instalments(int contract, QStringView table = u"RatyUm") {
        return stored(QStringLiteral("SELECT Kwota, X_IPozList FROM %1 WHERE X_IUmowa=%2 ORDER BY X_I")
                          .arg(table)
                          .arg(contract))
            .join(u' ')
            .append(u' ')
            .replace(QStringLiteral("| "), QStringLiteral(" "))
            .trimmed();
    }
};
