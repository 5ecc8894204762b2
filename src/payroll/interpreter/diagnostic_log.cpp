#include "payroll/interpreter/diagnostic_log.h"

#include "foundation/main_var.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QFile>

using namespace Qt::StringLiterals;

namespace diagnosticLog {

namespace {

std::unique_ptr<QFile> file;

[[noreturn]] void fail(const QFile &log) { throw Exception(log.fileName() + u": "_s + log.errorString()); }

} // namespace

void open() {
    file.reset();
    if (!MainVar::mainDiagnostics)
        return;
    auto log = std::make_unique<QFile>(systemPath(MainVar::mainTempDirectory + u"\\Compile.txt"_s));
    if (!log->open(QIODevice::WriteOnly | QIODevice::Unbuffered))
        fail(*log);
    file = std::move(log);
}

void close() { file.reset(); }

bool isOpen() { return bool(file); }

void write(const QString &line) {
    if (file && file->write(toCodePage1250(line) + "\r\n") < 0)
        fail(*file);
}

} // namespace diagnosticLog
