#include "platform/system/running_process.h"

#include <QFile>

#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

// "number begin"; empty when there is none, or only what is left of one that has ended.
QString processWithNumber(const QString &number) {
    QFile status(u"/proc/%1/stat"_s.arg(number));
    if (!status.open(QIODevice::ReadOnly))
        return {};
    // The second value is the program's name, which may hold anything.
    const QByteArray line = status.readAll();
    const QList<QByteArray> values = line.sliced(line.lastIndexOf(')') + 1).simplified().split(' ');
    constexpr qsizetype state = 0, begin = 19;
    return values.size() <= begin || values[state] == "Z" || values[state] == "X"
               ? QString()
               : number + u' ' + QString::fromLatin1(values[begin]);
}

} // namespace

QString nameOfThisProcess() { return processWithNumber(QString::number(::getpid())); }

bool isRunning(const QString &process) {
    return !process.isEmpty() && processWithNumber(process.section(u' ', 0, 0)) == process;
}
