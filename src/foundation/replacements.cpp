/*
 * Copies a text in one pass from left to right, asking for a value at each mark found. The first
 * fitting replacement wins, so a mark that begins with another must stand before it in the list.
 */
#include "foundation/replacements.h"

#include <algorithm>

QString withReplacements(const QString &text, std::span<const Replacement> replacements) {
    QString result;
    for (qsizetype at = 0; at < text.size();) {
        const auto standsHere = [&](const Replacement &each) {
            // In "<useride> <USERIDE> <useride>" the first two are replaced; no exact spelling
            // follows the third, so it stays.
            return QStringView(text).sliced(at).startsWith(each.mark, Qt::CaseInsensitive) &&
                   text.indexOf(each.mark, at) >= 0;
        };
        const auto found =
            text[at] == u'<' ? std::ranges::find_if(replacements, standsHere) : replacements.end();
        if (found == replacements.end()) {
            result += text[at++];
        } else {
            result += found->value();
            at += found->mark.size();
        }
    }
    return result;
}
