#pragma once

#include "platform/ado/recordset.h"

// The order in which a host walks over a sorted table. What he changes may stand elsewhere after its post,
// and others change and add rows too: he would meet some twice and never come to others. So he goes on by the
// order before his first post, and at its end to the rows that have come since.
class WalkOrder {
public:
    // The rows, standing on the one that is about to change, as the table shows them: sorted, and narrowed by
    // that condition.
    WalkOrder(const ado::Recordset &rows, const QString &condition);

    // Whether he goes on from the row that has the key, and by the same order and filters.
    bool leadsOn(std::optional<qint64> key, const ado::Recordset &rows, const QString &condition) const;
    bool step(ado::Recordset &rows, int direction); // false when there is no further row
    void outlastRows();                             // they are read anew

private:
    std::optional<qint64> firstNewKey(const ado::Recordset &rows) const;

    const QString sort, filter, condition;
    std::unique_ptr<ado::Recordset> before; // costs next to nothing, as most posts begin no walk
    std::vector<qint64> keys;               // once he walks
    qsizetype at;
    qint64 current;
};

std::optional<qint64> currentKeyOf(const ado::Recordset &rows); // also of one that has gone
