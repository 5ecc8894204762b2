// A company whose employees were all entered through the exports, with every rule and default row. 10,000 in
// one transaction should take less than 15 seconds, the last as long as the first. One more, and a move to
// another, should cost at 10,000 employees at most one and a half times what they cost at 100.

#include "company.h"
#include "plain_sqlite.h"

namespace {

// Each is checked for a twin of his name, identifier, number, login and card.
class Employer : public Company {
public:
    explicit Employer(qint64 staff) : Company(0) {
        WriteProgramIniBool(u"Zaawansowane", u"AutoIdent", true);
        done(ConnectDaneX(1)); // reads the option
        const int series = done(OpenTable(u"REJESTRY PRACOWNIKÓW", false));
        if (TableRecordCount(series) == 0)
            done(TableInsert(series) && SetTableFieldAsString(series, u"Nazwa", u"Podstawowy") &&
                 TablePost(series));
        employees = done(OpenTable(u"PRACOWNICY", false));
        employments = done(OpenTable(u"AKTUALNE ZATRUDNIENIE", false));
        const HostTransaction transaction;
        while (size < staff)
            hire();
    }

    void hire() {
        const QString number = QString::number(++size * 7919 % 100'003);
        done(TableInsert(employees) &&
             SetTableFieldAsString(employees, u"Nazwisko", wide(QStringLiteral("Kowalska ") + number)) &&
             SetTableFieldAsString(employees, u"Imie", u"Żaneta") &&
             SetTableFieldAsString(employees, u"Login", wide(number)) &&
             SetTableFieldAsBoolean(employees, u"Shared", true) && TablePost(employees));
        done(TableEdit(employments) && SetTableFieldAsString(employments, u"NrKartyRCP", wide(number)) &&
             TablePost(employments));
    }

    int employments = 0;
};

// Filling takes longer than all measurements, so those of one size share their company.
Employer &employerOf(const benchmark::State &state) {
    static std::optional<Employer> employer;
    static qint64 staff = 0;
    if (std::exchange(staff, state.range(0)) != state.range(0))
        employer.emplace(staff);
    return *employer;
}

// "last_tenth" is what it takes beside the first; "sqlite" the time in which SQLite itself stores the same
// rows.
void importStaff(benchmark::State &state) {
    const qint64 staff = state.range(0), tenth = staff / 10;
    Employer employer(0);
    PlainSqlite plain(employer.installation.folder());
    std::vector<qint64> tenths;
    for (auto _ : state) {
        const HostTransaction transaction;
        for (QElapsedTimer timer; employer.size < staff;) {
            timer.start();
            for (const qint64 until = employer.size + tenth; employer.size < until;)
                employer.hire();
            tenths.push_back(timer.nsecsElapsed());
        }
    }
    state.counters["last_tenth"] = double(tenths.back()) / double(tenths.front());
    state.counters["sqlite"] = plain.secondsToStoreTheSame();
}
BENCHMARK(importStaff)->Arg(100)->Arg(1'000)->Arg(10'000)->Iterations(1)->Unit(benchmark::kMillisecond);

void moveToAnother(benchmark::State &state) {
    Employer &employer = employerOf(state);
    for (auto _ : state)
        employer.goToAnother();
}

void moveAndReadEmployment(benchmark::State &state) {
    Employer &employer = employerOf(state);
    for (auto _ : state) {
        employer.goToAnother();
        done(GetTableFieldAsInteger(employer.employments, u"X_I"));
    }
}

void hireOneMore(benchmark::State &state) {
    Employer &employer = employerOf(state);
    const HostTransaction transaction;
    for (auto _ : state)
        employer.hire();
}

// With the dates of his employment, his own, and the check of his leave limit.
void concludeContract(benchmark::State &state) {
    Employer &employer = employerOf(state);
    const int contracts = done(OpenTable(u"UMOWY O PRACĘ", false));
    const HostTransaction transaction;
    TableFirst(employer.employees);
    for (auto _ : state) {
        done(UmPracaBeforeInsert(0) && TableInsert(contracts) && TablePost(contracts));
        TableNext(employer.employees);
    }
}

#define AT_SIZE(size)                                                                                        \
    BENCHMARK(moveToAnother)->Arg(size)->Iterations(5000)->Unit(benchmark::kMillisecond);                    \
    BENCHMARK(moveAndReadEmployment)->Arg(size)->Iterations(2000)->Unit(benchmark::kMillisecond);            \
    BENCHMARK(concludeContract)->Arg(size)->Iterations(50)->Unit(benchmark::kMillisecond);                   \
    BENCHMARK(hireOneMore)->Arg(size)->Iterations(500)->Unit(benchmark::kMillisecond)
AT_SIZE(100);
AT_SIZE(10'000);

} // namespace
