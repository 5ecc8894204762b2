#pragma once

#include <QString>

#include <exception>

class RADOTable;

// Lends a table to a rule that walks or searches it. Hosts and rules share each component, so the rule first
// takes the host's filters away, and at the end row, filters and order are as they were, after an error too.
//
//     const TableWalk walk(*HistoriaT, {.order = u"Od;X_I"_s});
//     for (HistoriaT->First(); !HistoriaT->Eof(); HistoriaT->Next()) ...
//
// A closed table is opened. Like any move, a walk posts a row that is being edited: while one may be, and for
// whatever needs only a few rows of a large table, ask the server instead.
class [[nodiscard]] TableWalk {
public:
    struct Rows {
        QString filter;    // on the rows in memory; none: all of them
        QString condition; // CFilter: one other than that in force makes the server read the rows again
        QString order;     // "A;B DESC"; none: the order in force
        bool detailsFollow = false; // else they stay with the master's row of before
    };

    explicit TableWalk(RADOTable &table);
    TableWalk(RADOTable &table, const Rows &rows);
    TableWalk(const TableWalk &) = delete;
    ~TableWalk() noexcept(false);

private:
    void giveBack();

    RADOTable &table;
    bool detailsFollow, sorted = false;
    int errorsBefore = std::uncaught_exceptions();
};
