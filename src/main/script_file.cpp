/*
 * Reads a whole file and evens out its line ends; a missing file gives none, one that can't be
 * opened throws.
 */
#include "main/script_file.h"

#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"

#include <QDir>
#include <QFile>

using namespace Qt::StringLiterals;

std::optional<QString> scriptBeside(const QString &neighbour, const QString &name) {
    QFile file(QFileInfo(neighbour).dir().filePath(name));
    if (!file.exists())
        return std::nullopt;
    if (!file.open(QIODevice::ReadOnly | QIODevice::Text))
        throw Exception(file.fileName() + u": "_s + file.errorString());
    QString script = fromCodePage1250(file.readAll());
    if (!script.endsWith(u'\n'))
        script += u'\n';
    // Text mode has already reduced CR LF to LF, so no CR gets doubled.
    return script.replace(u'\n', u"\r\n"_s);
}
