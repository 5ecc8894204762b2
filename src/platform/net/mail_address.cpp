/*
 * Converts between address lines as people type them and the ASCII form that mail headers need.
 * readMailAddresses splits a line into addresses and names, and MailAddress::header puts one back
 * together, passing both parts through mailHeaderText.
 */
#include "platform/net/mail_address.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

QByteArray mailHeaderText(const QString &text) {
    // 45 bytes become 60 characters of Base64, and the frame adds 12, which makes 72.
    constexpr qsizetype longestWord = 45; // an encoded word has at most 75 characters, its frame included
    static const QRegularExpression control(u"[\\x00-\\x1f\\x7f]+"_s);
    const QString line =
        QString(text).replace(control, u" "_s); // a line break would begin a header of its own
    if (std::ranges::all_of(line, [](QChar c) { return c.unicode() < 128; }))
        return line.toLatin1();
    QByteArrayList words = {{}};
    // Goes by whole code points, so that the bytes of one letter are never split between two
    // encoded words.
    for (const char32_t letter : line.toUcs4()) {
        const QByteArray bytes = QString::fromUcs4(&letter, 1).toUtf8();
        if (words.last().size() + bytes.size() > longestWord)
            words << QByteArray();
        words.last() += bytes;
    }
    for (QByteArray &word : words)
        word = "=?UTF-8?B?" + word.toBase64() + "?=";
    return words.join("\r\n ");
}

QByteArray MailAddress::header() const {
    if (name.isEmpty())
        return mailHeaderText(address);
    static const QRegularExpression special(u"[()<>@,;:\\\\\".\\[\\]]"_s);
    QByteArray shown = mailHeaderText(name);
    // An encoded name stays without quotes, as readers don't decode encoded words inside them.
    if (name.contains(special) && !shown.startsWith("=?"))
        shown = '"' + shown.replace("\\", "\\\\").replace("\"", "\\\"") + '"';
    return shown + " <" + mailHeaderText(address) + '>';
}

QList<MailAddress> readMailAddresses(const QString &text) {
    static const QRegularExpression entry(uR"((?:"[^"]*"|[^;,"]|")+)"_s);
    static const QRegularExpression named(uR"(^(.*)<([^<>]*)>$)"_s);
    QList<MailAddress> addresses;
    for (const QRegularExpressionMatch &match : entry.globalMatch(text)) {
        const QString typed = match.captured().simplified();
        const QRegularExpressionMatch parts = named.match(typed);
        MailAddress found{.address = parts.hasMatch() ? parts.captured(2).trimmed() : typed,
                          .name = parts.captured(1).trimmed().remove(u'"')};
        if (!found.address.isEmpty())
            addresses << found;
    }
    return addresses;
}
