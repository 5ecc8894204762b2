#include "platform/system/nearest_letters.h"

#include "platform/system/code_page_1250.h"

#include <algorithm>

namespace {

// Letters that are no plain one with a mark.
constexpr std::u16string_view undivided = u"ıøØħĦŧŦŋŊæÆœŒðÐþÞəƏ−‐‑", nearest = u"ioOhHtTnNaAoOđĐtTeE---";
static_assert(undivided.size() == nearest.size());

QChar nearestOf(QChar letter) {
    const auto fits = [](QChar c) { return fitsCodePage1250(QStringView(&c, 1)); };
    while (!fits(letter)) {
        const QString parts = letter.decomposition();
        if (parts.isEmpty()) {
            const size_t place = undivided.find(letter.unicode());
            return place == undivided.npos ? u'?' : QChar(nearest[place]);
        }
        letter = parts.front();
    }
    return letter;
}

} // namespace

QString nearestInCodePage1250(const QString &text) {
    if (fitsCodePage1250(text))
        return text;
    QString fitted = text;
    std::ranges::transform(fitted, fitted.begin(), nearestOf);
    return fitted;
}
