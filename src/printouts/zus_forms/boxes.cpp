/*
 * Draws texts, dates and marks as rows of single boxes in HTML. The public functions prepare the
 * text, and boxes() spreads it out, one character to a box.
 */
#include "printouts/zus_forms/boxes.h"

#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

const PageValue nothing = PageValue::markup(u"&nbsp;"_s);

PageValue boxes(QStringView kind, const QString &text, int count) {
    static const PageParts parts(u"zus_boxes"_s);
    // "AB" in 4 boxes gives two letters and two blanks; five characters would leave all 4 blank.
    const QString shown = text.size() > count ? QString() : text;
    QString row;
    for (int box = 0; box < count; ++box) {
        // Past the end of the text this is empty, which prints like a space.
        const QString letter = shown.mid(box, 1);
        row += parts.fill(kind, {{u"letter", letter.trimmed().isEmpty() ? nothing : PageValue(letter)}});
    }
    return PageValue::markup(parts.fill(u"row", {{u"boxes", PageValue::markup(row)}}));
}

} // namespace

PageValue characterBoxes(const QString &text, int count) { return boxes(u"letter", text, count); }

PageValue peselBoxes(const QString &pesel) { return characterBoxes(wholePesel(pesel), peselLength); }

PageValue dateBoxes(TDateTime date) {
    constexpr int digits = 8;
    // 5 March 2024 becomes 05032024, which fills the eight boxes exactly.
    return boxes(u"digit", date == 0 ? QString() : formatDateTime(u"ddmmyyyy", date), digits);
}

PageValue checkMark(bool isMarked) { return isMarked ? PageValue(u"X"_s) : nothing; }

QString inCapitals(const QString &text) { return text.toUpper(); }
