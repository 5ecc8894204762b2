/*
 * Builds the body of a mail as HTML or plain text, each with the program's name at the end, and
 * prepares the copy that is kept. Links for answers are made by answerLink and taken out by
 * keptMailText, which asks answerLink for their beginning, so that both always agree on the form.
 */
#include "foundation/mail/mail_text.h"

#include "foundation/main_var.h"
#include "platform/system/code_page_1250.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QString footer() { return u"Wiadomość wysłana z systemu "_s + MainVar::mainProgramName + u'.'; }

// A letter that the code page lacks is written by its number, which every reader of HTML shows.
QByteArray inCodePage1250(const QString &html) {
    if (fitsCodePage1250(html))
        return toCodePage1250(html);
    QByteArray bytes;
    // Goes by whole code points: a letter outside the 16-bit range would otherwise give two
    // numbers for its halves. U+03A9 becomes "&#937;".
    for (const char32_t letter : html.toUcs4()) {
        const QString text = QString::fromUcs4(&letter, 1);
        bytes += fitsCodePage1250(text) ? toCodePage1250(text) : "&#" + QByteArray::number(letter) + ';';
    }
    return bytes;
}

} // namespace

QByteArray htmlMailText(const QString &subject, const QString &body) {
    QString html =
        uR"(<HTML><HEAD><META HTTP-EQUIV="content-type" CONTENT="text/html; charset=windows-1250"><TITLE>)"_s +
        subject +
        uR"(</TITLE></HEAD><BODY><DIV style="FONT-SIZE: 13px; FONT-FAMILY:  Arial, Sans-Serif, Verdana; )"
        uR"(COLOR: #000000; FONT-WEIGHT: normal; FONT-STYLE: normal; TEXT-DECORATION: none;">)"_s +
        body + u"\r\n\r\n<hr><span style=\"font-size: xx-small\">"_s + footer() + u"</DIV></BODY></HTML>"_s;
    // Line breaks are exchanged while the text is still Unicode. The encoding must stay the one
    // that the META tag names.
    return inCodePage1250(html.replace(u"\r\n"_s, u"<br>"_s));
}

QString plainMailText(const QString &body) {
    constexpr int lineWidth = 69;
    const QString text = QString(body).replace(u"<br>"_s, u"\r\n"_s);
    // The empty last element makes the text end with a line break.
    return QStringList{text, QString(lineWidth, u'-'), footer(), {}}.join(u"\r\n"_s);
}

QString answerLink(const QString &token) { return MainVar::mainAppUrl + u"/akcja?"_s + token; }

QString keptMailText(QString body) {
    if (MainVar::mainAppUrl.isEmpty()) // then no mail has one
        return body;
    // Escaped, because "?" and "." have a meaning of their own in a pattern. The token is taken to
    // be the letters, digits and underscores that follow.
    return body.remove(QRegularExpression(QRegularExpression::escape(answerLink({})) + u"\\w+"_s));
}
