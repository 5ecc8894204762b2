/*
 * Splits minutes into days, hours and minutes, reads such a split from text and writes it in a
 * long or a short form. The sign is held apart from the parts, so of() and read() take it off
 * first and the texts put it in front.
 */
#include "worktime/calendars/durations.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// Blanks may stand before a number, not after it. A part that is left out is 0.
std::optional<int> durationPart(QStringView text) {
    if (text.isEmpty())
        return 0;
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    // toInt also accepts blanks after the number, hence the look at the last character.
    return isNumber && text.back().isDigit() ? std::optional(number) : std::nullopt;
}

// What stands before the letter; both are taken off the text.
QStringView takeUpTo(QStringView &text, QChar letter) {
    // Without the letter the place is -1: nothing is taken, and sliced(0) keeps the whole text for
    // the next part.
    const qsizetype place = text.indexOf(letter);
    const QStringView taken = text.first(std::max<qsizetype>(place, 0));
    text = text.sliced(place + 1);
    return taken;
}

} // namespace

int minutesOfHours(double hours) { return int(std::lrint(hours * 60)); }

Duration Duration::of(int minutes, int minutesOfDay) {
    // Widened first, because the smallest int has no positive counterpart in int.
    const qint64 all = std::abs(qint64(minutes));
    const qint64 days = minutesOfDay > 0 ? all / minutesOfDay : 0, rest = all - days * minutesOfDay;
    return {.negative = minutes < 0, .days = days, .hours = rest / 60, .minutes = rest % 60};
}

std::optional<Duration> Duration::read(const QString &text) {
    // Lets small letters through: "1d 2g" reads like "1D 2G".
    const QString capitals = text.toUpper();
    const bool negative = capitals.startsWith(u'-');
    QStringView rest = QStringView(capitals).sliced(negative ? 1 : 0);
    if (rest.isEmpty())
        return {};
    const bool onlyDays = !rest.contains(u'D') && !rest.contains(u'G');
    // A bare number is days, and the exchange empties the rest so that hours and minutes become 0.
    // The letters must come in the order D, G: in "2G 1D" the part before D is "2G 1", which is no
    // number.
    const auto days = durationPart(onlyDays ? std::exchange(rest, {}) : takeUpTo(rest, u'D'));
    const auto hours = durationPart(takeUpTo(rest, u'G'));
    const auto minutes = durationPart(rest);
    if (!days || !hours || !minutes)
        return {};
    return Duration{negative, *days, *hours, *minutes};
}

// Parts that are 0 are left out, so a duration of nothing gives an empty text.
QString Duration::longText() const {
    QString text = negative ? u"minus "_s : QString();
    if (days != 0)
        text += QString::number(days) + (days == 1 ? u" dzień"_s : u" dni"_s);
    if (hours != 0)
        text += u" %1 godz."_s.arg(hours);
    if (minutes != 0)
        text += u" %1 min."_s.arg(minutes);
    return text;
}

QString Duration::shortText(bool withDays) const {
    QString text = negative ? u"-"_s : QString();
    if (withDays)
        text += QString::number(days);
    // Minutes bring "0G" with them even without hours: half an hour is "0G 30", since read() would
    // take a bare "30" for days.
    if (hours != 0 || minutes != 0)
        text += (withDays ? u"D %1G"_s : u"%1G"_s).arg(hours);
    if (minutes != 0)
        text += u" %1"_s.arg(minutes);
    return text;
}
