// fn_KP_SumDP over one month of 500 employees with five years of cards. Each case should take under a second.

#include "foundation/main_var.h"
#include "foundation/stored_proc.h"
#include "main/server_objects/built_in_objects.h"
#include "platform/ado/ado_connection.h"
#include "platform/ado/session.h"
#include "tables/description/create_sql.h"

#include <QTemporaryDir>
#include <benchmark/benchmark.h>

using namespace Qt::StringLiterals;

namespace {

// Every day is a day of work, and everybody has leave in each month: no day's look at the absences is spared.
constexpr QStringView staffScript = uR"(
    DECLARE @n int, @Month datetime
    SET @n = 0
    WHILE @n < 500 BEGIN
      INSERT INTO HISTORIA (Od, X_IKalendarz) VALUES ('20200101', 1)
      SET @n = @n + 1
    END
    SET @n = 0
    WHILE @n < 60 BEGIN
      SET @Month = DATEADD(m, @n, '20200101')
      INSERT INTO NKART_PR (X_I, X_I_HISTORII, X_I_KALENDARZA, ROK, MIESIAC, NDP, DP)
      SELECT @n * 500 + X_I, X_I, 0, YEAR(@Month), MONTH(@Month), 0x%1, 0x%2 FROM HISTORIA
      INSERT INTO KART_URL (X_I_HISTORII, OD, DO, R_DNIA) SELECT X_I, @Month + 10, @Month + 11, 0 FROM HISTORIA
      SET @n = @n + 1
    END)";

struct Company {
    QTemporaryDir folder;
    TADOConnection connection;

    // The order matters: the tables must exist before the staff script fills them, and the global
    // connection is set before InitDaneX(), which is not handed one.
    Company() {
        const QString server = u"Data Source=%1;Initial Catalog="_s.arg(folder.path());
        ado::openSession(server + u"master"_s)->execute(u"CREATE DATABASE Company"_s);
        connection.ConnectionString = server + u"Company"_s;
        connection.Open();
        MainVar::mainDaneXConnection = &connection;
        connection.Execute(tables::createDatabase(tables::Database::company));
        RFunc functions;
        addBuiltInFunctions(functions);
        functions.InitDaneX();
        // Each card gets 31 groups of two bytes, whatever the length of its month. The script's 60
        // rounds run from January 2020 to December 2024 and write 500 cards each, 30'000 in all,
        // with as many leaves.
        connection.Execute(staffScript.arg(u"0300"_s.repeated(31), u"0200"_s.repeated(31)));
    }
};

void countDays(benchmark::State &state, int code, int year) {
    // Made once, when the first case starts, and shared by the others; its long filling comes
    // before the measured loop.
    static Company company;
    // Calls the function once for each of the 500 employees, so the time shown is that of 500
    // calls.
    const QString query = u"SELECT dbo.fn_KP_SumDP(%1, 30, X_I, 5, %2) FROM HISTORIA"_s.arg(code).arg(year);
    for (auto _ : state)
        company.connection.Execute(query);
}
BENCHMARK_CAPTURE(countDays, ofWork, 2, 2024)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(countDays, ofSicknessThatNobodyHas, 4, 2024)->Unit(benchmark::kMillisecond);
// The cards end with 2024, so here the function finds none for the year it is asked about.
BENCHMARK_CAPTURE(countDays, inAMonthWithoutCards, 2, 2025)->Unit(benchmark::kMillisecond);

} // namespace
