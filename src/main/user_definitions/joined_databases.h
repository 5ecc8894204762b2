#pragma once

#include "platform/ado/ado_connection.h"

// For changes of all firms' databases within an allOrNothing: they are kept or taken back with it, also where
// the firm isn't connected.
TADOConnection &joinedConnection(const QString &database);
