#include "interface/ruled_tables.h"

#include "main/rights/right_tables.h"
#include "main/rights/rights_keeper.h"
#include "tables/rado_table.h"

#include <algorithm>

namespace RApi {

bool needsRules(const RADOTable &table) {
    static constexpr QStringView ruled[] = {u"USERS",     u"RIGHTS",  u"TBRIGHTS",
                                            u"DBASEINIT", u"POZLSKL", u"POZLSYS"};
    const QString name = table.TableName.toUpper();
    return !keepsRights() && (decidesRights(name) || std::ranges::find(ruled, name) != std::end(ruled));
}

} // namespace RApi
