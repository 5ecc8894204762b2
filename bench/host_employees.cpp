// What a host pays for his daily steps on "PRACOWNICY", with all its details open. Each should cost at 10,000
// employees at most one and a half times what it costs at 100.

#include "company.h"

namespace {

// The counts are fixed: finding them would fill the company anew for every try, and inserts make it grow.
constexpr int moves = 5000, edits = 2000, inserts = 100;

// Every tenth is a superior, whose nine people show his name and are read again with him.
void rename(Company &company, int step) {
    company.goToAnother();
    done(TableEdit(company.employees));
    done(SetTableFieldAsString(company.employees, u"Imie", wide(QStringLiteral("Anna %1").arg(step))));
    done(TablePost(company.employees));
}

// Indexes in memory and plans are made by the first few steps.
template <typename Step>
void measure(benchmark::State &state, Step step) {
    int count = 0;
    while (count < 20)
        step(count++);
    for (auto _ : state)
        step(count++);
}

void next(benchmark::State &state) {
    Company company(state.range(0));
    measure(state, [&](int) {
        TableEOF(company.employees) ? TableFirst(company.employees) : TableNext(company.employees);
    });
}
BENCHMARK(next)->Apply(atBothSizes)->Iterations(moves);

void locate(benchmark::State &state) {
    Company company(state.range(0));
    measure(state, [&](int) { company.goToAnother(); });
}
BENCHMARK(locate)->Apply(atBothSizes)->Iterations(moves);

void walkReadingTenFields(benchmark::State &state) {
    Company company(state.range(0));
    std::u16string text(32'768, u'\0');
    TableLast(company.employees); // the first move opens the details
    for (auto _ : state)
        for (TableFirst(company.employees); !TableEOF(company.employees); TableNext(company.employees))
            for (const dadeve_char *name :
                 {u"X_I", u"Nazwisko", u"Imie", u"Identyfikator", u"Data_zatrudnienia", u"Dzial",
                  u"Stanowisko", u"Przelozony", u"Nazwisko_Imie", u"WOd"})
                done(GetTableFieldAsString(company.employees, name, text.data()));
}
BENCHMARK(walkReadingTenFields)->Apply(atBothSizes)->Iterations(3);

void editAndPost(benchmark::State &state) {
    Company company(state.range(0));
    measure(state, [&](int step) { rename(company, step); });
}
BENCHMARK(editAndPost)->Apply(atBothSizes)->Iterations(edits / 4);

void editAndPostInTransaction(benchmark::State &state) {
    Company company(state.range(0));
    const HostTransaction transaction;
    measure(state, [&](int step) { rename(company, step); });
}
BENCHMARK(editAndPostInTransaction)->Apply(atBothSizes)->Iterations(edits);

// Another component of the same table is asked after every post, as rules do.
void editAndPostWithTwin(benchmark::State &state) {
    Company company(state.range(0));
    const int twin = done(OpenIntTable(u"LkPracownikT", false));
    const HostTransaction transaction;
    measure(state, [&](int step) {
        rename(company, step);
        done(TableLocate(twin, u"X_I", variant(1), true));
    });
}
BENCHMARK(editAndPostWithTwin)->Apply(atBothSizes)->Iterations(edits);

// A register with next to no rules shows what the table alone costs.
void insertDetailInTransaction(benchmark::State &state) {
    Company company(state.range(0));
    const int family = done(OpenTable(u"CZŁONKOWIE RODZINY", false));
    const HostTransaction transaction;
    measure(state, [&](int step) {
        if (step % 10 == 0)
            company.goToAnother();
        done(TableInsert(family) && SetTableFieldAsString(family, u"Imie", u"Anna") && TablePost(family));
    });
}
BENCHMARK(insertDetailInTransaction)->Apply(atBothSizes)->Iterations(edits);

// With his rows in the other registers.
void insertAndPostInTransaction(benchmark::State &state) {
    Company company(state.range(0));
    const HostTransaction transaction;
    measure(state, [&](int step) {
        done(TableInsert(company.employees));
        done(
            SetTableFieldAsString(company.employees, u"Nazwisko", wide(QStringLiteral("Nowa %1").arg(step))));
        done(SetTableFieldAsString(company.employees, u"Imie", u"Anna"));
        done(TablePost(company.employees));
    });
}
BENCHMARK(insertAndPostInTransaction)->Apply(atBothSizes)->Iterations(inserts);

} // namespace
