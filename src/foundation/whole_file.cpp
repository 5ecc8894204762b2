/*
 * Reads or writes a file in one call, opening it by systemPath but naming the caller's path in the
 * exception.
 */
#include "foundation/whole_file.h"

#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace {

[[noreturn]] void failOnFile(const QString &path, const QFile &file) {
    throw Exception(u"%1: %2"_s.arg(path, file.errorString()));
}

} // namespace

QByteArray readWholeFile(const QString &path) {
    QFile file(systemPath(path));
    if (!file.open(QFile::ReadOnly))
        failOnFile(path, file);
    return file.readAll();
}

void writeWholeFile(const QString &path, const QByteArray &content) {
    QFile file(systemPath(path));
    // Flushing here brings out a failed write while it can still be thrown.
    if (!file.open(QFile::WriteOnly) || file.write(content) != content.size() || !file.flush())
        failOnFile(path, file);
}
