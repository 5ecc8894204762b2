#pragma once

#include "tables/rado_buffer.h"
#include "tables/rado_table.h"

#include <utility>

// What a table's new row begins with. A copied row has the values of its original, so only what is new in
// every row is set there: its number, its first day, whether it was approved, and what belongs to the
// employee or the master for whom it is entered, as a copy may be for another one.
//
//     NagrodyT->OnNewRecord =
//         newRow({.usually = [](TDataSet &award) { award[u"WYPL_NA_KOL_L"].SetAsBoolean(true); },
//                 .always = [](TDataSet &award) { award[u"Data"].SetAsDateTime(MainVar::mainCurDate); }});
struct NewRow {
    TDataSetNotifyEvent usually, always = {};
};

inline TDataSetNotifyEvent newRow(NewRow values) {
    return [values = std::move(values)](TDataSet &row) {
        const auto &table = static_cast<const RADOTable &>(row);
        const bool isCopy = table._FromBufInsert && table.Buffer && table.Buffer->IsDataInBuffer;
        if (!isCopy)
            values.usually(row);
        if (values.always)
            values.always(row);
    };
}
