#pragma once

#include <QStringBuilder>

namespace ado {

// A name as it may stand in T-SQL, whatever it holds.
inline QString bracketedName(QString name) { return u'[' % name.replace(u']', QStringLiteral("]]")) % u']'; }

} // namespace ado
