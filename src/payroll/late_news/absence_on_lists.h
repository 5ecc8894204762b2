#pragma once

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"

#include <span>

class RADOTable;

// The columns by which a register of absences names positions of pay lists.
struct AbsenceClaims {
    QStringView employment, payer, settledBy;
};

// The absence on which the register stands, as it is stored, with "Numer" of the list that has paid it or
// lowered pay by its days. No row while that is still to come.
//
// What a list has done stays until it is computed again. So whoever makes such an absence longer enters the
// further days as one of their own, which the next list takes; of any other change he must be told.
std::unique_ptr<TADOQuery> absenceOnList(const RADOTable &absences, const AbsenceClaims &claims);

// One of the columns isn't any more what the list has computed from.
bool hasChanged(const RADOTable &absence, const TDataSet &stored, std::span<const QStringView> columns);
