#pragma once

#include <QString>

// Stored texts and settings write paths with backslashes. Folders keep that form inside the system; the path
// is turned round here, at the moment a file is touched: QFile(systemPath(folder + u"\\" + name)).
inline QString systemPath(QString path) { return path.replace(u'\\', u'/'); }
