#pragma once

#include "personnel/personnel_components.h"

#include <QHash>

// The numbers of employment contracts, mandates and contracts for a specific work. Each of the three tables
// has its own series in each register (RejestrUZT) and year, or month.
class ContractNumbers : public virtual PersonnelComponents {
public:
    ContractNumbers();

    // Gives the row being edited its register's layout and, unless it stays in its series, the next number.
    void FirstAndLastNr(RADOTable &DataSet);

    void rememberNumber(RADOTable &DataSet);     // before an edit
    void replaceTakenNumber(RADOTable &DataSet); // before a post: by the first free one, with an information

private:
    struct Series;
    struct NumberBeforeEdit {
        int FreedRok = 0, month = 0, FreedRejestr = 0, FreedNr = 0;
    };
    bool staysInSeries(const Series &series) const;

    QHash<const RADOTable *, NumberBeforeEdit> beforeEdit;
};
