#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/sqlserver/functions/ticks.h"

#include <algorithm>
#include <optional>

namespace sqlserver {

namespace {

using enum Settings::DateOrder;

// Letters of a pattern: Y year, y year without its century, m month, b month's short name, d day, e day
// filled with a blank, H hour, I hour of the half day filled with a blank, M minute, S second, f millisecond,
// F "." and millisecond unless it is 0, p AM or PM.
struct Style {
    int number;
    const char *pattern;
    std::optional<Settings::DateOrder> order = {}; // in which a text is read; none: the session's
};
constexpr Style styles[] = {
    {0, "b e Y I:Mp"},
    {1, "m/d/y", mdy},
    {2, "y.m.d", ymd},
    {3, "d/m/y", dmy},
    {4, "d.m.y", dmy},
    {5, "d-m-y", dmy},
    {6, "d b y"},
    {7, "b d, y"},
    {8, "H:M:S"},
    {9, "b e Y I:M:S:fp"},
    {10, "m-d-y", mdy},
    {11, "y/m/d", ymd},
    {12, "ymd", ymd},
    {13, "d b Y H:M:S:f"},
    {14, "H:M:S:f"},
    {20, "Y-m-d H:M:S", ymd},
    {21, "Y-m-d H:M:S.f", ymd},
    {22, "m/d/y I:M:S p", mdy},
    {23, "Y-m-d", ymd},
    {24, "H:M:S"},
    {25, "Y-m-d H:M:S.f", ymd},
    {26, "Y-m-dTH:M:SF", ymd},
    {27, "Y-m-dTH:M:SF", ymd},
};
constexpr int withCentury = 100; // added to a style's number

const Style *findStyle(int number) {
    const auto *style =
        std::ranges::find(styles, number >= withCentury ? number - withCentury : number, &Style::number);
    return style == std::end(styles) ? nullptr : style;
}

QByteArray filled(int number, int width, char fill = '0') {
    return QByteArray::number(number).rightJustified(width, fill);
}

QByteArray piece(char letter, QDate date, QTime time) {
    switch (letter) {
    case 'Y':
        return filled(date.year(), 4);
    case 'y':
        return filled(date.year() % 100, 2);
    case 'm':
        return filled(date.month(), 2);
    case 'b':
        return englishMonthName(date.month()).first(3);
    case 'd':
        return filled(date.day(), 2);
    case 'e':
        return filled(date.day(), 2, ' ');
    case 'H':
        return filled(time.hour(), 2);
    case 'I':
        return filled((time.hour() + 11) % 12 + 1, 2, ' ');
    case 'M':
        return filled(time.minute(), 2);
    case 'S':
        return filled(time.second(), 2);
    case 'f':
        return filled(time.msec(), 3);
    case 'F':
        return time.msec() == 0 ? QByteArray() : '.' + filled(time.msec(), 3);
    case 'p':
        return time.hour() < 12 ? "AM" : "PM";
    default:
        return QByteArray(1, letter);
    }
}

} // namespace

Settings::DateOrder dateOrderOfStyle(int style, Settings::DateOrder usual) {
    const Style *found = findStyle(style);
    return found ? found->order.value_or(usual) : usual;
}

QByteArray momentText(qint64 ticks, int style) {
    const Style *found = findStyle(style);
    if (!found)
        fail(Error::UnknownStyle, {QString::number(style)});
    const QDate date = dateOfTicks(ticks);
    const QTime time = timeOfTicks(ticks);
    QByteArray text;
    for (const char letter : QByteArrayView(found->pattern))
        text += piece(letter == 'y' && style >= withCentury ? 'Y' : letter, date, time);
    return text;
}

QByteArray englishMonthName(int month) {
    constexpr const char *names[] = {"January", "February", "March",     "April",   "May",      "June",
                                     "July",    "August",   "September", "October", "November", "December"};
    return names[month - 1];
}

} // namespace sqlserver
