#include "documents/engine/utf16_file.h"

#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QFile>
#include <QSaveFile>
#include <QStringConverter>

using namespace Qt::StringLiterals;

void writeUtf16File(const QString &path, const QStringList &lines) {
    QStringEncoder encoder(QStringConverter::Utf16LE, QStringConverter::Flag::WriteBom);
    const QByteArray bytes = encoder(templateText(lines) + u"\r\n"_s);
    QSaveFile file(systemPath(path));
    if (!file.open(QIODevice::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        throw Exception(u"Nie można zapisać pliku %1 (%2)"_s.arg(file.fileName(), file.errorString()));
}

QStringList readUtf16File(const QString &path) {
    QFile file(systemPath(path));
    if (!file.open(QIODevice::ReadOnly))
        return {};
    QStringDecoder decoder(QStringConverter::Utf16LE);
    return templateLines(decoder(file.readAll()));
}

QStringList templateLines(QString text) {
    text.replace(u"\r\n"_s, u"\n"_s);
    if (text.endsWith(u'\n'))
        text.chop(1);
    return text.isEmpty() ? QStringList() : text.split(u'\n');
}
