#pragma once

#include "platform/ado/session.h"

#include <memory>
#include <optional>

namespace ado {

class RowSet;

// A view of rows held on the client: their order, filter and current row. Copies (clone) share the rows and
// have an order, a filter and a current row of their own.
//
// Sort text: "A, B DESC". Filter text: conditions like [A]=1, B<>'text', C>=#31-12-2024#, D LIKE 'ab*',
// E=Null, joined by AND, OR and parentheses. Both compare as the server does.
class Recordset {
public:
    // Names a row for as long as the recordset is not requeried, whatever the order and filter.
    using Bookmark = qint64;

    explicit Recordset(Result result, Session *session = nullptr); // without a session: rows in memory only
    ~Recordset();
    std::unique_ptr<Recordset> clone() const; // read-only

    const std::vector<Column> &columns() const;
    int findColumn(QStringView name) const; // letter case ignored; -1 when there is none

    // The current row: 0 to rowCount() - 1; -1 before the first, rowCount() after the last.
    qsizetype rowCount() const; // rows that pass the filter
    qsizetype row() const { return current; }
    void moveTo(qsizetype row);
    bool hasRow() const; // false also while a row is being added
    Bookmark bookmark() const;
    bool moveToBookmark(Bookmark bookmark); // false, and no move, when the row is gone or filtered out

    const QString &sort() const { return sortText; }
    void setSort(const QString &text); // throws when a column is unknown; the current row stays
    const QString &filter() const { return filterText; }
    void setFilter(const QString &text); // throws when the text is wrong; the first row becomes current
    // Goes to the next row, from the given one on, that meets the condition; false, and no move, when none
    // does.
    bool find(const QString &condition, qsizetype from = 0);

    Variant value(int column) const;

    // Changing: values are kept aside until update() writes them to the server and into the row.
    void addNew();
    void setValue(int column, const Variant &value);
    void update();
    void cancelUpdate();
    void deleteRow(); // the following row, else the one before, becomes current
    void updateValue(int column, const Variant &value); // one value of the current row, written at once

    // Batch: update() and deleteRow() change only the rows here, until updateBatch() writes them all.
    void setBatch(bool on);
    void updateBatch();
    void cancelBatch();

private:
    std::shared_ptr<RowSet> rows;
    qsizetype current = -1;
    QString sortText, filterText;
};

} // namespace ado
