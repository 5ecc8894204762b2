/*
 * Escapes plain text for a page, and sets the readable part of finished markup in capitals. The
 * two work on opposite sides: html expects raw data, capitalsInMarkup expects markup, in which it
 * tells elements and entities from text by their first character.
 */
#include "documents/engine/html.h"

QString html(const QString &data) {
    QString escaped;
    escaped.reserve(data.size());
    for (qsizetype at = 0; at < data.size(); ++at) {
        switch (const QChar letter = data[at]; letter.unicode()) {
        case u'&':
            escaped += u"&amp;";
            break;
        case u'<':
            escaped += u"&lt;";
            break;
        case u'>':
            escaped += u"&gt;";
            break;
        case u'"':
            escaped += u"&quot;";
            break;
        case u'\'':
            escaped += u"&#39;";
            break;
        case u'#':
            escaped += u"&#35;";
            break;
        case u'\r':
            escaped += u"<br>";
            break;
        case u'\n':
            // After "\r" the break is already written, so "a\r\nb" becomes "a<br>b" with one
            // break.
            if (at == 0 || data[at - 1] != u'\r')
                escaped += u"<br>";
            break;
        default:
            escaped += letter;
        }
    }
    return escaped;
}

QString capitalsInMarkup(const QString &markup) {
    QString result;
    for (qsizetype at = 0; at < markup.size();) {
        const QChar closing = markup[at] == u'<' ? u'>' : markup[at] == u'&' ? u';' : QChar();
        // -1 means text, and also a "<" or "&" that is never closed.
        qsizetype end = closing.isNull() ? -1 : markup.indexOf(closing, at);
        if (end >= 0) {
            result += QStringView(markup).sliced(at, ++end - at);
        } else {
            // Starting one further takes such an unclosed character as text and lets the outer
            // loop advance.
            for (end = at + 1; end < markup.size() && markup[end] != u'<' && markup[end] != u'&';)
                ++end;
            result += markup.sliced(at, end - at).toUpper();
        }
        at = end;
    }
    return result;
}
