#pragma once

#include <QRegularExpression>
#include <QString>

// What the web application reads in a link of a workflow mail: items "key[[[value]]]", some of them
// scrambled.
inline QString readLink(QString token) {
    using namespace Qt::StringLiterals;
    token.replace(u"Kalmor1"_s, u"/"_s).replace(u"Zaziro2"_s, u"+"_s).replace(u"Kalmor3"_s, u"="_s);
    QString items = QString::fromLatin1(QByteArray::fromBase64(token.toLatin1()));
    static const QRegularExpression encodedLetter(u"=\\?ZVQ\\?Q\\?=(\\d+)\\?="_s);
    for (auto match = encodedLetter.match(items); match.hasMatch(); match = encodedLetter.match(items))
        items.replace(match.capturedStart(), match.capturedLength(), QChar(match.captured(1).toUShort()));
    return items.replace(u"=?ISO-8859-2?Q?=B1?="_s, u"ą"_s);
}
