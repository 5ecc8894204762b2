#pragma once

#include <QString>

// Firms may keep the documents attached to their rows in files instead of their databases: in a folder of
// each below the one that the program setting "DZDir" names.
QString documentFolder(int firm); // empty where there is none
inline QString documentFileName(const QString &document, const QString &extension) {
    return u'_' + document + extension;
}
void deleteDocumentFiles(int firm); // the folder stays, as somebody has made it by hand
