#include "foundation/sql_dialect.h"

namespace {

const SqlDialect sqlServer;
const SqlDialect *current = &sqlServer;

} // namespace

const SqlDialect &sqlDialect() { return *current; }
void setSqlDialect(const SqlDialect &dialect) { current = &dialect; }
