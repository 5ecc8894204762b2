/*
 * Reads a UTF-8 list from the program's Qt resources and throws if it isn't there; empty lines are
 * dropped, while an empty cell between two tabs stays.
 */
#include "main/data_file.h"

#include "platform/system/exception.h"

#include <QFile>

using namespace Qt::StringLiterals;

std::vector<QStringList> rowsOfDataFile(const QString &name) {
    QFile file(u":/data/"_s + name);
    if (!file.open(QFile::ReadOnly))
        throw Exception(u"The list %1 is missing in the library"_s.arg(name));
    std::vector<QStringList> rows;
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts))
        if (!line.startsWith(u'#'))
            rows.push_back(line.split(u'\t'));
    return rows;
}
