#pragma once

#include "tables/rado_table.h"

// Why a detail gets no new row while its master has none that is stored.
inline QString missingMasterReason(const RADOTable &detail) {
    const RADOTable *master = detail.MasterTable(); // none where a user's table names one that doesn't exist
    return QStringLiteral("Nie można zapisać pozycji (%1) bez zapisanej pozycji nadrzędnej%2")
        .arg(detail._OutTableName, master ? QStringLiteral(" (%1)").arg(master->_OutTableName) : QString());
}
