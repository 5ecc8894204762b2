// Positions of an employee who has contracts: what one leaves behind must not reach the next question.

#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/under_contract.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// 5,000 from January 2024, 6,000 from March.
class PositionUnderContract : public UnderContract {
protected:
    void SetUp() override {
        UnderContract::SetUp();
        first = conclude(day(2024, 1, 1));
        raise = addRow(tuZmiana, {{u"Data_zmiany_warunkow", day(2024, 3, 1)}, {u"X_01Zadany", 6000}});
    }
    // The compiler is global and is emptied while the contracts it may refer to are still there.
    void TearDown() override {
        Compiler = {};
        UnderContract::TearDown();
    }

    // Of one month, paid at its end.
    void load(TCompiler &compiler, int month) const {
        // Reset comes first, as it would wipe whatever was filled in before it.
        compiler.Reset();
        compiler.CompilingLista = compiler.Source.CountWsp = true;
        TSourceData &s = compiler.Source;
        s.IPracownik = PDM->PracownikT[u"X_I"].AsInteger();
        s.IZatrudnienie = PDM->ZatrT[u"X_I"].AsInteger();
        s.DataOd = s.KpOd = s.SklDataOd = day(2024, month, 1);
        s.DataDo = s.KpDo = s.SklDataDo = s.DataW = s.OrgDataW = day(2024, month, 28);
        s.YearWyn = s.YearDo = s.YearW = 2024;
        s.MonthWyn = s.MonthDo = s.MonthW = month;
        compiler.AddSkladnik(basicPay, 0, 0, 0, {});
    }

    int first = 0, raise = 0;
};

} // namespace

// The title is asked once while the position is loaded and again after the contract has changed.
// Both a finished run and a cancelled one must drop the earlier answer and set GlobalIKorListy2
// back to 0.
TEST_F(PositionUnderContract, AfterTheRunContractsAnswerAsTheyStand) {
    const auto title = [] { return PDM->GetKTU(nuUmPraca, day(2024, 3, 1), day(2024, 3, 31), true); };
    for (const bool computed : {true, false}) {
        load(Compiler, 3);
        GlobalIKorListy2 = 7;
        EXPECT_EQ(title(), u"011000"_s);
        computed ? Compiler.Run(compStandard) : Compiler.Cancel();
        change(contract(raise), {{u"Kod_tytulu_ubezpieczenia", u"011010"}});
        EXPECT_EQ(title(), u"011010"_s);
        EXPECT_EQ(GlobalIKorListy2, 0);
        // The second round starts by expecting the old title, so the change is undone.
        change(contract(raise), {{u"Kod_tytulu_ubezpieczenia", u"011000"}});
    }
}

// The February position works under the first contract. Had the two compilers shared the contract
// found, March would no longer point to the raise.
TEST_F(PositionUnderContract, AnEarlierPositionComputedInBetweenLeavesTheContractAlone) {
    load(Compiler, 3);
    EXPECT_EQ(Compiler.Tlumacz(1, u"sys(1)"_s), 8);
    EXPECT_EQ(Compiler.Source.contract.id, raise);
    TCompiler earlier;
    load(earlier, 2);
    EXPECT_EQ(earlier.Tlumacz(1, u"sys(1)"_s), 8);
    EXPECT_EQ(Compiler.Source.contract.id, raise);
}

TEST_F(PositionUnderContract, SicknessTakesOffTheRateOfItsFirstDayOnlyWhereItWasCounted) {
    const QScopedValueRollback rateOfThen(MainVar::mainPomnChorAngaz, true);
    change(*MmDM->SkladnikT, {{u"Kod_POC", 1}, {u"Kod_POP", 0}, {u"Kod_PON", 0}, {u"Kod_POZ", 0}});
    // As somebody else's position has left them. The days of this one are typed in.
    Compiler.Source.FirstChDate = day(2024, 2, 20);
    Compiler.Source.DniCHZP = 10;
    load(Compiler, 3);
    Compiler.AddSystemowe(SysField::TDnZas, 15, computedValueFixed);
    Compiler.Run(compStandard);
    // 6000 less 15 thirtieths of it is 3000. Had the first day of sickness left from 20 February
    // survived the reset, the deduction would go by 5000 and leave 3500.
    EXPECT_EQ(Compiler.Pobierz_SkladnikWw(basicPay), 3000);
}
