/*
 * Appends lines to a text file beside the program once SetDebug has switched tracing on and
 * emptied the file; before that, lines are dropped without touching the disk.
 */
#include "foundation/trace.h"

#include "platform/system/exception.h"
#include "platform/system/machine.h"

#include <QFile>
#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {

bool tracing = false;

void write(const QString &text, QIODevice::OpenMode mode) {
    // Opened and closed for each line, so no handle stays open between them.
    QFile file(QFileInfo(programFile()).path() + u"/dadevedbg.txt"_s);
    const QByteArray bytes = text.toUtf8();
    if (!file.open(QIODevice::WriteOnly | mode) || file.write(bytes) != bytes.size() || !file.flush())
        throw Exception(file.fileName() + u": "_s + file.errorString());
}

} // namespace

void SetDebug() {
    tracing = true;
    write({}, QIODevice::Truncate);
}

bool isTracing() { return tracing; }

void WriteDebugLine(const QString &line) {
    if (tracing)
        write(line + u'\n', QIODevice::Append);
}
