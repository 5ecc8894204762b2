/*
 * Splits a template into named parts, and each part into pieces of text with the place that
 * follows them. The parsing is done in the constructor; filling then walks the pieces in order and
 * leaves the object as it was, so one part can be filled again and again.
 */
#include "printouts/page_parts.h"

#include "foundation/page_lines.h"
#include "platform/system/exception.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const PageValue *valueOf(QStringView place, const PageValues &values) {
    const auto value = std::ranges::find(values, place, &PageValues::value_type::first);
    return value == values.end() ? nullptr : &value->second;
}

} // namespace

PageParts::PageParts(const QString &name, const PageValues &everywhere) : everywhere(everywhere) {
    static const QRegularExpression heading(u"^\\[(\\w+)\\]$"_s), place(u"\\{(\\w+)\\}"_s);
    // The unnamed first text takes the lines before any heading. It also lets back() work from the
    // first line on, and an empty part name finds it in fill.
    std::vector<std::pair<QString, QString>> texts = {{}};
    for (const QString &line : pageLines(u"printouts"_s, name))
        if (const auto begun = heading.match(line); begun.hasMatch())
            texts.emplace_back(begun.captured(1), QString());
        else
            texts.back().second += line + u"\r\n"_s;
    for (const auto &[part, text] : texts) {
        Part &read = parts.emplace_back(part);
        // The text "a{x}b" becomes the piece "a" with place x and the piece "b" without a place.
        qsizetype done = 0;
        for (const auto &found : place.globalMatch(text)) {
            read.pieces.push_back({text.sliced(done, found.capturedStart() - done), found.captured(1)});
            done = found.capturedEnd();
        }
        read.pieces.push_back({text.sliced(done)});
    }
}

QString PageParts::fill(QStringView part, const PageValues &values) const {
    const auto wanted = std::ranges::find(parts, part, &Part::name);
    if (wanted == parts.end())
        throw Exception(u"Wydruk nie ma części %1"_s.arg(part));
    QString html;
    for (const Piece &piece : wanted->pieces) {
        html += piece.text;
        if (piece.place.isEmpty())
            continue;
        // The caller's value goes before one of the same name that was given with the page.
        const PageValue *value = valueOf(piece.place, values);
        if (!value)
            value = valueOf(piece.place, everywhere);
        if (!value)
            throw Exception(u"Miejsce %1 wydruku nie ma wartości"_s.arg(piece.place));
        html += value->asHtml();
    }
    return html;
}

// The parts are filled without values of their own, so their places must be among those given with
// the page, or fill throws.
PageValues PageParts::asValues() const {
    PageValues values;
    for (const Part &part : parts)
        if (!part.name.isEmpty())
            values.emplace_back(part.name, PageValue::markup(fill(part.name)));
    return values;
}
