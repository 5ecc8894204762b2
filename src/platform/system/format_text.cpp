#include "platform/system/format_text.h"

#include "platform/system/exception.h"
#include "platform/system/format_number.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QString writeInteger(qint64 value, int digits) {
    const QString text = QString::number(value);
    const QString magnitude = value < 0 ? text.sliced(1) : text;
    return (value < 0 ? u"-"_s : QString()) + magnitude.rightJustified(digits, u'0');
}

QString writeArgument(const Variant &value, QChar kind, int precision) {
    if (kind == u'd')
        return writeInteger(value.toInt64(), precision);
    if (kind == u's')
        return value.toString().left(precision);
    const int decimals = precision < 0 ? 2 : precision;
    return value.holds<Money>() ? formatAmount(value.as<Money>(), decimals)
                                : formatAmount(value.toDouble(), decimals);
}

} // namespace

QString formatText(const QString &format, std::initializer_list<Variant> arguments) {
    static const QRegularExpression place(uR"(%(?:(\d+):)?(-?)(\d*)(?:\.(\d+))?([dsnDSN%]|$|.))"_s);
    QString text;
    qsizetype copied = 0, next = 0;
    for (const QRegularExpressionMatch &match : place.globalMatch(format)) {
        text += QStringView(format).sliced(copied, match.capturedStart() - copied);
        copied = match.capturedEnd();
        const QString kind = match.captured(5).toLower();
        if (kind == u"%") {
            text += u'%';
            continue;
        }
        if (match.hasCaptured(1))
            next = match.capturedView(1).toInt();
        if (!u"dsn"_s.contains(kind) || kind.isEmpty() || next >= qsizetype(arguments.size()))
            throw Exception(u"Format '%1' invalid or incompatible with argument"_s.arg(format));
        const int precision = match.hasCaptured(4) ? match.capturedView(4).toInt() : -1;
        const QString written = writeArgument(arguments.begin()[next++], kind[0], precision);
        const int width = match.capturedView(3).toInt();
        text += match.capturedLength(2) > 0 ? written.leftJustified(width) : written.rightJustified(width);
    }
    return text += QStringView(format).sliced(copied);
}
