#pragma once

#include "platform/ado/odbc_handle.h"
#include "platform/ado/session.h"

namespace ado {

// Reads all that a statement gives, from the answer of the call that started it. A batch goes on after most
// errors, so the first one is thrown only when it has ended.
std::vector<Result> readResults(const OdbcHandle &statement, SQLRETURN answer,
                                OdbcText text = OdbcText::Utf8);

} // namespace ado
