#pragma once

// What the measurements through the exports share: an installation with so many employees, and a host logged
// in to it. The databases lie in memory where the machine allows, so that the times are the processor's.

#include "support/installation.h"

#include <benchmark/benchmark.h>
#include <dadeve10.h>

#include <stdexcept>

inline const dadeve_char *wide(const QString &text) {
    return reinterpret_cast<const dadeve_char *>(text.utf16());
}
inline dadeve_variant variant(int32_t number) { return {DADEVE_INT32, {}, {.int32 = number}}; }

// The answer of an export; a refusal ends the program with its reason, as the time would mean nothing.
template <typename Answer>
Answer done(Answer answer) {
    if (answer)
        return answer;
    std::u16string reason(32'768, u'\0');
    GetLastError(reason.data());
    throw std::runtime_error(QStringView(reason.c_str()).toString().toStdString());
}

inline void send(const dadeve_char *sql) { QueryClose(done(OpenQuery(sql, false))); }

// The firm number 1 with the employees 1 to size. Each has an employment, personal data and an address; every
// tenth is the superior of the nine after him. "PRACOWNICY" is open.
class Company {
public:
    explicit Company(qint64 size) : size(int(size)) {
        qputenv("XDG_CONFIG_HOME", installation.folder().toUtf8());
        fill();
        done(ConnectBin(wide(installation.folder())));
        done(LoginUser(u"ADMIN", Installation::administratorPassword.utf16()));
        done(ConnectDaneX(1));
        employees = done(OpenTable(u"PRACOWNICY", false));
    }
    ~Company() { ApiFinalize(); }

    // Past the library, as another program would.
    void run(const QString &sql) const {
        installation.open(Installation::prefix.toString() + QStringLiteral("_dane_1"))
            ->execute(sql, {}, {.timeoutSeconds = 0});
    }
    // Goes all over the table, never to a neighbour.
    void goToAnother() { done(TableLocate(employees, u"X_I", variant(1 + (visits += 7919) % size), false)); }

    Installation installation;
    int size, employees = 0;

private:
    void fill() const {
        run(QStringLiteral("BEGIN TRAN DECLARE @n int SET @n=0 WHILE @n<%1 BEGIN "
                           "INSERT INTO PRACOWNK (Nazwisko, Imie, Identyfikator, Skasowany, X_IPrzelozony, "
                           "Data_zatrudnienia) "
                           "VALUES ('Kowalska '+CAST(@n*7919 % 10007 AS varchar(9)), 'Żaneta', CAST(@n AS "
                           "varchar(9)), 0, "
                           "CASE WHEN @n % 10>0 THEN @n/10*10+1 END, '20200101') SET @n=@n+1 END "
                           "INSERT INTO HISTORIA (X_IPracownik, AzNazwa, AktZatrudnienie, X_Default, Od) "
                           "SELECT X_I, 'Podstawowe', 1, 1, '20200101' FROM PRACOWNK "
                           "INSERT INTO PracDane (X_IPracownik) SELECT X_I FROM PRACOWNK "
                           "INSERT INTO ADRES (X_IPracownik) SELECT X_I FROM PRACOWNK COMMIT")
                .arg(size));
    }

    qint64 visits = 0;
};

// What a host does meanwhile is one transaction.
struct HostTransaction {
    HostTransaction() { send(u"begin tran"); }
    ~HostTransaction() { QueryClose(OpenQuery(u"commit", false)); }
};

// BENCHMARK(f)->Apply(atBothSizes): state.range(0) is the number of employees.
inline void atBothSizes(benchmark::internal::Benchmark *measurement) {
    measurement->Arg(100)->Arg(10'000)->Unit(benchmark::kMillisecond);
}
