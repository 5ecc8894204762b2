// A payroll month, with all rules in force: every tenth has leave, a sick note or a loan, and everybody was
// paid for the twelve months before. 6,000 positions should take less than 10 seconds and 500 MB, whether by
// the bulk action or one by one in a transaction of the host; and a single one among 6,000 at most one and a
// half times what it takes among 60. "sqlite" is the time in which SQLite itself stores the same rows.

#include "benefits/benefits_module.h"
#include "documents/print_options.h"
#include "foundation/main_var.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_documents.h"
#include "interface/r_api_employments.h"
#include "interface/r_api_login.h"
#include "interface/r_api_pay_lists.h"
#include "interface/r_api_tables.h"
#include "main/data.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/personnel_module.h"
#include "plain_sqlite.h"
#include "support/installation.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"
#include "worktime/worktime_module.h"

#include <benchmark/benchmark.h>

#include <fstream>
#include <malloc.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

// What takes an employee from gross to net, as the guide for hosts has it.
constexpr int fromGrossToNet[] = {
    3,   4,   5,   6,  9,  10,  11,  12,  13,  16,                    // leave
    43,  135, 190, 47, 49, 50,  59,  61,  62,  63,  64,  65,  66, 67, // sickness and care
    20,  21,  68,  70,                                                // minimum wage, gross pay
    32,  172, 33,  34, 35, 36,  37,  38,  39,  112, 115, 240,         // the employer's contributions
    71,  72,  73,  74, 75, 76,  77,  113, 242,                        // the employee's
    79,  249, 250, 80, 81, 83,  171, 84,                              // tax
    187, 148, 87,  91, 92, 107, // savings, bailiffs, loans; net pay, payout
};

constexpr int paidYear = 2025, paidMonth = 12;

using Values = std::initializer_list<std::pair<QStringView, Variant>>;

void store(RADOTable &table, Values values) {
    for (const auto &[name, value] : values)
        table.FieldByName(name).SetValue(value);
    table.Post();
}
int add(RADOTable &table, Values values) {
    table.Reopen();
    table.Insert();
    store(table, values);
    return table[u"X_I"].AsInteger();
}
void change(RADOTable &table, Values values) {
    table.Edit();
    store(table, values);
}

void require(bool succeeded) {
    if (!succeeded)
        throw Exception(MainVar::mainLastError);
}

void send(const QString &sql) { RApi::QueryClose(RApi::OpenQuery(sql, false)); }

class Session {
public:
    explicit Session(const Installation &installation) {
        RApi::libraryLoaded(
            {.programName = u"Bench", .settingsFile = u"Dididiz.ini", .programVersion = u"10.00"});
        require(RApi::ConnectBin(installation.folder()) &&
                RApi::LoginUser(u"ADMIN"_s, Installation::administratorPassword.toString()) &&
                RApi::ConnectDaneX(1));
        for (const QStringView table :
             {u"PRACOWNICY", u"LISTY PŁAC", u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"})
            require(RApi::OpenTable(table.toString(), false) != 0);
        LDM->ListaT->Last();
    }
    ~Session() { RApi::ApiFinalize(); }
};

// What a host does meanwhile is one transaction.
struct HostTransaction {
    HostTransaction() { send(u"begin tran"_s); }
    ~HostTransaction() { send(u"commit"_s); }
};

// --- The firm

Variant date(int year, int month, int day) { return Variant::dateTime(encodeDate(year, month, day)); }

void defineList() {
    enum { basicPay = 1, oneOffBonus = 41, fromContract = 1 };
    const int pay = add(*MmDM->SkladnikT,
                        {{u"Kod_RSK", basicPay}, {u"Kod_POB", fromContract}, {u"Nazwa", u"Zasadnicza"_s}});
    const int bonus =
        add(*MmDM->SkladnikT,
            {{u"Kod_RSK", oneOffBonus}, {u"Nazwa", u"Premia"_s}, {u"Definicja", u"[%1]*0.1"_s.arg(pay)}});
    RADOTable &definitions = *LDM->DefListT;
    definitions.Reopen();
    definitions.Insert();
    for (int slot = 0; const int field : fromGrossToNet)
        definitions.FieldByName(slotField({rpSystemowe, ++slot})).SetAsInteger(field);
    store(definitions, {{u"Nazwa", u"Płace"_s}, {u"X_MAIN", true}, {u"X_ISkl01", pay}, {u"X_ISkl02", bonus}});
    add(*LDM->RejestrT, {{u"Nazwa", u"Płace"_s}});
}

void takeLeave() {
    add(*dtmTabele->tblKartUrl, {{u"L", true}, {u"OD", date(paidYear, 1, 1)}, {u"LIMIT", 26}});
    add(*dtmTabele->tblKartUrl,
        {{u"OD", date(paidYear, paidMonth, 8)}, {u"DO", date(paidYear, paidMonth, 12)}});
}

void fallIll() {
    add(*ZDM->KartZasT, {{u"OKRES_OD", date(paidYear, paidMonth, 8)},
                         {u"OKRES_DO", date(paidYear, paidMonth, 14)},
                         {u"SERIA", u"ZA"_s},
                         {u"NR", u"1234567"_s}});
}

void borrow() {
    add(*ZDM->PotrcnT,
        {{u"DATA", date(paidYear, 1, 1)}, {u"KWOTA", 2'400}, {u"IL_RAT", 24}, {u"N_PLAN", true}});
}

void hire(int number) {
    add(*PDM->PracownikT, {{u"Nazwisko", u"Kowalska %1"_s.arg(number)}, {u"Imie", u"Żaneta"_s}});
    change(*PDM->PracDaneT, {{u"Data_urodzenia", date(1985, 5, 20)}});
    require(RApi::UmPracaBeforeInsert(0));
    add(*PDM->UmPracaT,
        {{u"Data_zawarcia_umowy", date(2020, 1, 1)}, {u"X_01Zadany", 5'000 + number % 3'000}});
    constexpr int everyTenth = 10;
    constexpr void (*events[])() = {takeLeave, fallIll, borrow};
    if (number % everyTenth == 0)
        events[size_t(number / everyTenth) % std::size(events)]();
}

void addList(int monthsEarlier) {
    const TDateTime next = addMonths(encodeDate(paidYear, paidMonth, 1), 1 - monthsEarlier);
    add(*LDM->ListaT, {{u"Data_wyplaty", Variant::dateTime(next - 1)}});
    PDM->ZatrAllT->Requery();
    constexpr int ontoPayList = 1, allWhoAreEmployed = 3;
    RApi::InsertNewZatr(ontoPayList, allWhoAreEmployed, false);
}

void computeList() { LDM->pzlstPrzeliczWszystkichZListy(pwzlAloud, false, false, false); }

void setUp(const Installation &firm, int staff) {
    const Session session(firm);
    defineList();
    {
        const HostTransaction transaction;
        for (int number = 0; number < staff; ++number)
            hire(number);
    }
    for (int monthsEarlier = 12; monthsEarlier > 0; --monthsEarlier) {
        addList(monthsEarlier);
        computeList();
    }
    addList(0);
}

// The databases of a firm with so many people, who are about to be paid. They are made by a process of its
// own, so that its memory doesn't count here.
const Installation &firmOf(int staff) {
    static std::map<int, Installation> firms;
    const auto [firm, isNew] = firms.try_emplace(staff);
    if (isNew) {
        const pid_t process = ::fork();
        if (process == 0) {
            setUp(firm->second, staff);
            ::_exit(0);
        }
        int end = 0;
        ::waitpid(process, &end, 0);
        require(end == 0);
    }
    return firm->second;
}

// --- The memory of the process

void forgetPeak() {
    ::malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5;
}

double peakInMegabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (double kilobytes = 0; word == "VmHWM:" && status >> kilobytes)
            return kilobytes / 1024;
    return 0;
}

// --- Measurements

void measure(benchmark::State &state, int positions, const std::function<void()> &compute) {
    const Installation firm(firmOf(int(state.range(0))).folder());
    const Session session(firm);
    PlainSqlite plain(firm.folder());
    forgetPeak();
    for (auto _ : state)
        compute();
    state.counters["MB"] = peakInMegabytes();
    state.counters["each"] =
        benchmark::Counter(positions, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
    state.counters["sqlite"] = plain.secondsToStoreTheSame();
    state.counters["rows"] = double(plain.rowsStored);
    const auto paid =
        findValue(u"SELECT COUNT(*) FROM POZLSYS V JOIN NPOZLIST P ON P.X_I=V.X_I_POZL "
                  u"WHERE P.X_ILista=:List AND V.X_I_SYS=:NetPay AND V.WW>3500"_s,
                  {{u"List"_s, LDM->ListaT[u"X_I"].AsInteger()}, {u"NetPay"_s, int(SysField::TPlacaNetto)}});
    if (paid->toInt() != positions) // the time would mean nothing
        throw Exception(u"Not everybody was paid: "_s + MainVar::mainLastError);
}

void bulkAction(benchmark::State &state) { measure(state, int(state.range(0)), computeList); }
BENCHMARK(bulkAction)->Arg(60)->Arg(600)->Arg(6'000)->Unit(benchmark::kMillisecond)->Iterations(1);

std::vector<int> currentPositions(int most) {
    return selectNumbers(u"SELECT TOP %1 X_I FROM NPOZLIST WHERE X_ILista=:List ORDER BY X_I"_s.arg(most),
                         {{u"List"_s, LDM->ListaT[u"X_I"].AsInteger()}});
}

void hostTransaction(benchmark::State &state) {
    const int size = int(state.range(0));
    measure(state, size, [size] {
        const HostTransaction transaction;
        for (const int position : currentPositions(size))
            RApi::PrzeliczPozListy(position);
    });
}
BENCHMARK(hostTransaction)->Arg(60)->Arg(600)->Arg(6'000)->Unit(benchmark::kMillisecond)->Iterations(1);

void oneByOne(benchmark::State &state) {
    constexpr int count = 60;
    measure(state, count, [] {
        for (const int position : currentPositions(count))
            RApi::PrzeliczPozListy(position);
    });
}
BENCHMARK(oneByOne)->Arg(60)->Arg(6'000)->Unit(benchmark::kMillisecond)->Iterations(1);

// Payslips with all their sections, of a position (33) and of a year (47). They take the same time in both
// firms, as they read by the employee.
void payslip(benchmark::State &state) {
    enum { ofPosition = 33, ofYear = 47 };
    const Installation firm(firmOf(int(state.range(0))).folder());
    const Session session(firm);
    require(RApi::CreateMakiety());
    for (const QStringView range : {u"Kart", u"Wypl"})
        for (const auto &[name, value] : {std::pair{u"mainPasekRok%1Od"_s, paidYear},
                                          {u"mainPasekMc%1Od"_s, 1},
                                          {u"mainPasekRok%1Do"_s, paidYear},
                                          {u"mainPasekMc%1Do"_s, paidMonth}})
            setPrintOption(name.arg(range), value);
    for (const QStringView section : {u"DP", u"GP", u"DPG", u"SLD"})
        DM->WriteProgramIniBool(u"Wydruki plac"_s, section.toString(), true);
    LDM->ListaT->Prior(); // the last one is not computed yet
    RADOTable &chosen = state.range(1) == ofPosition ? *LDM->PozListT : *PDM->PracownikT;
    chosen.First();
    QString page;
    for (auto _ : state) {
        require(RApi::PreviewMakieta(int(state.range(1)), {}, {}, page));
        chosen.Next();
    }
}
BENCHMARK(payslip)->ArgsProduct({{60, 6'000}, {33, 47}})->Unit(benchmark::kMillisecond)->Iterations(50);

} // namespace
