// Reading a card month, and counting days over a year, among 10 and among 2,000 employees who have five years
// of cards each. Each case should take the same time at both sizes.

#include "foundation/main_var.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_login.h"
#include "interface/r_api_tables.h"
#include "personnel/personnel_module.h"
#include "support/installation.h"
#include "worktime/worktime_module.h"

#include <benchmark/benchmark.h>

using namespace Qt::StringLiterals;

namespace {

// Every day is worked for eight hours. Everybody has leave in each month, and a sickness in each year.
constexpr QStringView cardsScript = uR"(
    BEGIN TRAN
    DECLARE @n int, @Month datetime
    SET @n = 0
    WHILE @n < %1 BEGIN
      INSERT INTO PRACOWNK (Nazwisko, Imie, Skasowany, Umowa_o_prace) VALUES ('Nowak', 'Anna', 0, 1)
      SET @n = @n + 1
    END
    INSERT INTO HISTORIA (X_IPracownik, AktZatrudnienie, X_Default, Od, X_IKalendarz)
    SELECT X_I, 1, 1, '20200101', 1 FROM PRACOWNK
    INSERT INTO UMPRACA (X_IAktZatrudnienie, X_Sym, Status, Data_rozpoczecia_pracy, OkresOd, Etat_licznik,
                         Etat_mianownik)
    SELECT X_I, 0, 0, Od, Od, 1, 1 FROM HISTORIA
    SET @n = 0
    WHILE @n < 60 BEGIN
      SET @Month = DATEADD(m, @n, '20200101')
      INSERT INTO NKART_PR (X_I, X_I_HISTORII, X_I_KALENDARZA, ROK, MIESIAC, NDP, DP, NGP, NGPK)
      SELECT @n * %1 + X_I, X_I, 1, YEAR(@Month), MONTH(@Month), 0x%2, 0x%3, 0x%4, 0x%4 FROM HISTORIA
      INSERT INTO KART_URL (X_I_HISTORII, OD, DO, R_DNIA) SELECT X_I, @Month + 10, @Month + 11, 0 FROM HISTORIA
      IF MONTH(@Month) = 3
        INSERT INTO KART_ZAS (X_I, X_I_HISTORII, OKRES_OD, OKRES_DO, R_NIEOB)
        SELECT @n * %1 + X_I, X_I, @Month, @Month + 4, 0 FROM HISTORIA
      SET @n = @n + 1
    END
    INSERT INTO POZKART (X_I_KARTY, X_N, X_G, X_S) SELECT X_I, 2, NGP, 0 FROM NKART_PR
    COMMIT)";

// The constructor both fills the database and logs in, so a Company that exists is ready for moves
// through "PRACOWNICY". A step that fails throws, and then there is no Company.
struct Company {
    explicit Company(int size) : size(size) {
        // The script takes the number of employees and three patterns of four hexadecimal digits,
        // that is two bytes a day. The 31 repeats make 62 bytes in each column, whatever the
        // length of the month.
        installation.open(Installation::prefix.toString() + u"_dane_1"_s)
            ->execute(cardsScript.arg(QString::number(size), u"0300"_s.repeated(31), u"0200"_s.repeated(31),
                                      u"E001"_s.repeated(31)),
                      {}, {.timeoutSeconds = 0});
        RApi::libraryLoaded(
            {.programName = u"Bench", .settingsFile = u"Dididiz.ini", .programVersion = u"10.00"});
        // The steps run from left to right and stop at the first that fails, so the table is
        // opened only after the login and the connection to firm 1.
        if (!RApi::ConnectBin(installation.folder()) ||
            !RApi::LoginUser(u"ADMIN"_s, Installation::administratorPassword.toString()) ||
            !RApi::ConnectDaneX(1) || RApi::OpenTable(u"PRACOWNICY"_s, false) == 0)
            throw Exception(MainVar::mainLastError);
    }
    // This body runs before the members are destroyed, so the library is finalized while its
    // installation still exists.
    ~Company() { RApi::ApiFinalize(); }

    // Never to a neighbour, so that the whole database is in use.
    void goToAnother() { PDM->PracownikT->Locate(u"X_I"_s, 1 + (visited = (visited + 7919) % size)); }

    Installation installation;
    // The offset of the current employee, from 0 to size - 1; his X_I is one more. Among 2,000 the
    // first moves go to 1920 and 1839. As 7919 shares no factor with 10 or 2,000, everybody is
    // visited before anyone comes again.
    int size, visited = 0;
};

std::unique_ptr<Company> company;

template <typename Work>
void forEmployees(benchmark::State &state, Work work) {
    if (!company || company->size != state.range(0)) {
        // The old company must go first. Otherwise the new one would log in beside it, and the old
        // one's destructor would then finalize the library under the new one.
        company.reset();
        company = std::make_unique<Company>(int(state.range(0)));
    }
    for (auto _ : state) {
        company->goToAnother();
        if (!work())
            state.SkipWithError("wrong answer");
    }
}

// The script puts leave on the 11th and 12th of every month, so entry 11 must show it. March also
// has the yearly sickness, from the 1st to the 5th.
void readMonth(benchmark::State &state) {
    setCardMonth({2024, 3});
    forEmployees(state,
                 [] { return dtmTabele->CzytajMiesiac(2024, 3) && arrKartaPracy[11].code() == kpUrlopWyp; });
}

// Two days of leave in each of twelve months make the 24 expected here. Reading the year is part
// of the timed work, as it is done again after every move.
void countLeaveOfYear(benchmark::State &state) {
    forEmployees(state, [] {
        dtmTabele->CzytajLastRok(2024, 12, 11);
        return dtmTabele->GetDaysOdDo(encodeDate(2024, 1, 1), encodeDate(2024, 12, 31), kpUrlopWyp, 0,
                                      false) == 24;
    });
}

} // namespace

int main(int count, char **arguments) {
    for (const int size : {10, 2000}) { // by size, as each company is made once
        benchmark::RegisterBenchmark("readMonth", readMonth)->Arg(size)->Unit(benchmark::kMillisecond);
        benchmark::RegisterBenchmark("countLeaveOfYear", countLeaveOfYear)
            ->Arg(size)
            ->Unit(benchmark::kMillisecond);
    }
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
    // Done here rather than left to the destruction of globals, so that the library is finalized
    // while main still runs.
    company.reset();
}
