// One position of a pay list in the interpreter: 20 formulas and 60 system fields, loaded and computed.

#include "foundation/main_var.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_login.h"
#include "interface/r_api_tables.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"
#include "support/installation.h"

#include <benchmark/benchmark.h>

using namespace Qt::StringLiterals;

namespace {

constexpr int formulas = 20, fields = 60;

void logInAndDefine(const Installation &installation) {
    // Set before the library is started, so that a configuration folder looked up from then on is
    // the installation's own.
    qputenv("XDG_CONFIG_HOME", installation.folder().toUtf8());
    RApi::libraryLoaded(
        {.programName = u"Bench", .settingsFile = u"Dididiz.ini", .programVersion = u"10.00"});
    if (!RApi::ConnectBin(installation.folder()) ||
        !RApi::LoginUser(u"ADMIN"_s, Installation::administratorPassword.toString()) ||
        !RApi::ConnectDaneX(1) || !RApi::OpenTable(u"PRACOWNICY"_s, false))
        throw Exception(MainVar::mainLastError);
    PDM->PracownikT->Insert();
    PDM->PracownikT[u"Nazwisko"].SetAsString(u"Nowak"_s);
    PDM->PracownikT[u"Imie"].SetAsString(u"Anna"_s);
    PDM->PracownikT->Post();
    // The employee is entered without a contract, so this is switched off before anything is
    // computed.
    PDM->ShowBrakUmowyOPraceError = false;

    MmDM->SkladnikT->Reopen();
    for (int i = 1; i <= formulas; ++i) {
        MmDM->SkladnikT->Append();
        MmDM->SkladnikT[u"Nazwa"].SetAsString(u"Składnik %1"_s.arg(i));
        MmDM->SkladnikT[u"Kod_RSK"].SetAsInteger(ComponentKind::fixedAllowance);
        MmDM->SkladnikT[u"Kod_POB"].SetAsInteger(0);
        // Each formula names the component before it and its own number: the fifth has [4] and
        // [5], the first [0] and [1]. The components thus form a chain.
        MmDM->SkladnikT[u"Definicja"].SetAsString(
            u"okr(max([%1],par(136)/168)*[%2]/100,-2){+sys(19)*0}"_s.arg(i - 1).arg(i));
        MmDM->SkladnikT->Post();
    }
}

// The library may call this function several times to find its number of rounds. Each call makes
// an installation of its own, and only the loop is timed.
void computePosition(benchmark::State &state) {
    const Installation installation;
    logInAndDefine(installation);
    // Filled once before the loop, so the rounds rely on Reset() leaving these values in place.
    // The period is March 2024 throughout, with 10 April in DataW and OrgDataW; the separate years
    // and months have to agree with these dates.
    TSourceData &s = Compiler.Source;
    s.DataW = s.OrgDataW = encodeDate(2024, 4, 10);
    s.DataOd = s.KpOd = s.SklDataOd = encodeDate(2024, 3, 1);
    s.DataDo = s.KpDo = s.SklDataDo = encodeDate(2024, 3, 31);
    s.YearWyn = s.YearDo = s.YearW = 2024;
    s.MonthWyn = s.MonthDo = 3, s.MonthW = 4;
    s.CountWsp = true;
    s.IPracownik = PDM->PracownikT[u"X_I"].AsInteger();
    s.IZatrudnienie = PDM->ZatrT[u"X_I"].AsInteger();
    for (auto _ : state) {
        Compiler.Reset();
        Compiler.CompilingLista = true;
        for (int id = SysField::TPrzychodBrutto; id < SysField::TPrzychodBrutto + fields; ++id)
            Compiler.AddSystemowe(id, 0, 0);
        // The numbers 1 to 20 are taken for the X_I of the components defined above, which holds
        // as long as a new installation numbers them from 1.
        for (int id = 1; id <= formulas; ++id)
            Compiler.AddSkladnik(id, 100, 0, 0, {.WRW = 1});
        Compiler.Run(compStandard);
    }
    state.SetItemsProcessed(state.iterations());
    // Comes before the installation is destroyed at the end of the function, and lets the next
    // call log in anew.
    RApi::ApiFinalize();
}
BENCHMARK(computePosition)->Unit(benchmark::kMicrosecond);

} // namespace
