#pragma once

#include "platform/ado/row_set.h"

#include <QStringList>

namespace ado {

// A condition on rows: read from a filter text (see Recordset) or put together from key values.
class RowFilter {
public:
    RowFilter() = default;                              // accepts every row
    RowFilter(const RowSet &rows, const QString &text); // throws when the text is wrong

    // Adds a condition that must hold too: the column equals the value or, partial, begins with it.
    void require(const RowSet &rows, int column, const Variant &value, bool partial = false);

    bool accepts(const RowSet &rows, RowId row) const;

    // A column and value that every accepted row has: rows can then be found by an index.
    struct Equality {
        int column;
        const StoredValue &value;
    };
    std::vector<Equality> equalities() const;

private:
    enum class Test : quint8 { All, Any, Equal, NotEqual, Less, LessOrEqual, Greater, GreaterOrEqual, Like };
    struct Node {
        Test test = Test::All;
        std::vector<Node> parts = {}; // of All and Any
        int column = 0;
        StoredValue value = {};
        QStringList pieces = {}; // of Like: the texts between the asterisks
    };
    class Reader;

    static Node compareNode(const RowSet &rows, int column, Test test, const Variant &value);
    static bool holds(const RowSet &rows, RowSet::Version version, const Node &node);

    Node root;
};

} // namespace ado
