#pragma once

#include <QString>

namespace ado {

// Whether SQL reads the text as a name without brackets. A word of SQL is none.
bool isPlainName(const QString &text);

} // namespace ado
