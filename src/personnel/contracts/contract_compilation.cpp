#include "personnel/contracts/contract_compilation.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/pay_item_fields.h"
#include "platform/system/finally.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

ContractCompilation::ContractCompilation() {
    for (int number = 1; number <= mostPayItems; ++number)
        payItem(*UmPracaT, number).given.OnChange = [this](TField &given) {
            if (!umpracaDisableZadanyChange && !given.IsNull())
                CompileAngaz();
        };
}

std::vector<int> ContractCompilation::InitiateCompilerAngaz() {
    Compiler.Reset();
    auto neverRun = qScopeGuard([] { Compiler.Cancel(); });
    Compiler.CompilingLista = false;
    TSourceData &source = Compiler.Source;
    source.IPracownik = PracownikT[u"X_I"].AsInteger();
    source.IZatrudnienie = ZatrT[u"X_I"].AsInteger();
    // Else formulas would go by the period of whichever list was computed last.
    source.DataOd = source.DataDo = source.SklDataOd = source.SklDataDo = UmPracaT[u"OkresOd"].AsDateTime();
    std::vector<int> loaded;
    for (int number = 1; number <= payItemCount(*UmPracaT); ++number) {
        const PayItem item = payItem(*UmPracaT, number);
        if (const auto component = MmDM->component(item.component.AsInteger())) {
            Compiler.AddSkladnik(component->X_I, item.given.AsFloat(), item.computed.AsFloat(), 0,
                                 SlotCodes::of(*component), component->Definicja1);
            loaded.push_back(number);
        }
    }
    neverRun.dismiss();
    return loaded;
}

void ContractCompilation::CompileAngaz() {
    UmPracaT->DisableControls();
    const Finally controls([this] { UmPracaT->EnableControls(); });
    const QScopedValueRollback noScrolling(UmPracaT->DisableAfterScroll, true);
    std::vector<int> loaded;
    {
        TCompiler::OpenDiagnosticFile();
        const Finally log([] { TCompiler::CloseDiagnosticFile(); });
        loaded = InitiateCompilerAngaz();
        Compiler.Run(compOnlySkladnik);
    }
    const QScopedValueRollback notAgain(umpracaDisableZadanyChange, true);
    const QScopedValueRollback noneDependsOnThem(UmPracaT->AutoCalcFields, false);
    for (int slot = 0; const int number : loaded) {
        const PayItem item = payItem(*UmPracaT, number);
        item.given.SetAsFloat(Compiler.GetSkladnikWzDisplay(++slot));
        item.computed.SetAsFloat(Compiler.GetSkladnikWwDisplay(slot));
    }
}

void ContractCompilation::DisableBeforeCompile() {
    ++compilationsUnderWay;
    UmPracaT->DisableControls();
    UmOrgT->DisableControls();
    // Only where it leaves something out: to take a filter away all contracts are read.
    const bool showsPlanned = UmPracaT->PFilter != approvedContracts;
    for (RADOTable *table : {UmPracaT, UmZlecT, UmDzieloT, UmOrgT}) {
        table->DisableAfterScroll = true;
        table->SetFilter(table == UmPracaT && showsPlanned ? u"[Status]=0"_s : QString(), {});
    }
}

void ContractCompilation::EnableAfterCompile() {
    --compilationsUnderWay;
    for (RADOTable *table : {UmOrgT, UmDzieloT, UmZlecT, UmPracaT}) {
        table->RestoreFilter();
        table->DisableAfterScroll = compilationsUnderWay > 0;
    }
    UmOrgT->EnableControls();
    UmPracaT->EnableControls();
}
