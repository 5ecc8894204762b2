/*
 * Turns the text of a datetime into a count of ticks, or reports that it can't be read or is out
 * of range. The reader takes the text from the front piece by piece, each a number, a month's name
 * or a time of day, and at first only gathers them. When the text is used up, the count of numbers
 * and separators and a month's name decide which number is year, month or day. The date is checked
 * against the calendar, the time is added, and the sum is held against the range of a datetime.
 */
#include "platform/sqlserver/functions/moment_text.h"
#include "platform/sqlserver/functions/ticks.h"

#include <QVarLengthArray>

#include <algorithm>
#include <optional>
#include <string_view>

namespace sqlserver {

namespace {

using Outcome = ReadMoment::Outcome;

constexpr int lastTwoDigitYear = 2049;

bool isDigit(char c) { return c >= '0' && c <= '9'; }
bool isLetter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }

struct Number {
    int value = 0;
    int digits = 0;
};

// Goes by the digits written, not only by the value: "49" becomes 2049 and "50" becomes 1950,
// while "0049" stays the year 49.
int fullYear(Number year) {
    if (year.digits > 2)
        return year.value;
    return year.value + (year.value <= lastTwoDigitYear % 100 ? 2000 : 1900);
}

// The letters y, m and d in the order in which they are expected.
std::string_view lettersOf(Settings::DateOrder order) {
    // Indexed by the enumerator, so the rows must stay in the order in which DateOrder declares
    // them.
    constexpr std::string_view letters[] = {"mdy", "dmy", "ymd", "ydm", "myd", "dym"};
    return letters[size_t(order)];
}

// Collects the numbers of the date, a month's name and the time of day, in whatever order they come.
class MomentReader {
public:
    MomentReader(QByteArrayView text, Settings::DateOrder order) : rest(text), order(order) {}

    ReadMoment read() {
        while (skipBlanks(), !rest.isEmpty())
            if (!readPiece())
                return {};
        const std::optional<DateParts> parts = dateParts();
        if (!parts)
            return {};
        const QDate date(parts->year, parts->month, parts->day);
        // A bad time is only flagged while reading, so 25:00 in an otherwise readable text counts
        // as out of range and not as unreadable.
        if (!date.isValid() || timeOutOfRange)
            return {Outcome::OutOfRange};
        const qint64 ticks = ticksOfDate(date) + ticksOfMilliseconds(milliseconds.value_or(0));
        // Checked on the sum, because rounding can carry into the next day: 23:59:59.999 becomes
        // 25,920,000 ticks, a whole day, which on 31 December 9999 lies past the end.
        return {fitsDateTime(ticks) ? Outcome::Read : Outcome::OutOfRange, ticks};
    }

private:
    bool take(char c) {
        if (!rest.startsWith(c))
            return false;
        rest = rest.sliced(1);
        return true;
    }

    QByteArrayView takeWhile(bool (*belongs)(char)) {
        const QByteArrayView taken(rest.begin(), std::ranges::find_if_not(rest, belongs));
        rest = rest.sliced(taken.size());
        return taken;
    }

    void skipBlanks() {
        takeWhile([](char c) { return c == ' ' || c == '\t'; });
    }

    Number takeNumber() {
        const QByteArrayView digits = takeWhile(isDigit);
        return {digits.toInt(), int(digits.size())};
    }

    bool readPiece() {
        if (isLetter(rest.front()))
            return readMonthName() && readSeparator();
        const Number number = takeNumber();
        // Eight digits still fit an int. No digits means a character that begins no piece; let
        // through, it could keep the loop in read() going for ever.
        if (number.digits == 0 || number.digits > 8)
            return false;
        // Must come before the number is stored: the 5 of "5:30" or "5 PM" is an hour and no part
        // of the date.
        if (rest.startsWith(':') || startsWithHalfDay())
            return readTime(number);
        numbers.append(number);
        // A T right after year, month and day fixes their order whatever the session has set:
        // under dmy, 2024-03-04T10:00 is 4 March, but 2024-03-04 10:00 is 3 April.
        if (numbers.size() == 3 && numbers[0].digits == 4 && take('T')) {
            order = Settings::DateOrder::ymd;
            return readTime(takeNumber());
        }
        return readSeparator();
    }

    bool readSeparator() {
        skipBlanks();
        if (take('-') || take('.') || take('/')) {
            ++separators;
            return !rest.trimmed().isEmpty();
        }
        take(',');
        return true;
    }

    bool readMonthName() {
        const QByteArrayView word = takeWhile(isLetter);
        for (int month = 1; month <= 12 && namedMonth == 0; ++month) {
            const QByteArray name = englishMonthName(month);
            if (word.compare(name, Qt::CaseInsensitive) == 0 ||
                word.compare(name.first(3), Qt::CaseInsensitive) == 0) {
                namedMonth = month;
                return true;
            }
        }
        return false;
    }

    bool startsWithHalfDay() const {
        const QByteArrayView next = rest.trimmed();
        return next.size() >= 2 && (next.first(2).compare("AM", Qt::CaseInsensitive) == 0 ||
                                    next.first(2).compare("PM", Qt::CaseInsensitive) == 0);
    }

    bool readTime(Number hour) {
        if (milliseconds || hour.digits == 0 || hour.digits > 2)
            return false;
        Number parts[3] = {}; // minute, second, millisecond
        for (Number &part : parts) {
            const bool fraction = &part == &parts[2] && take('.');
            if (!fraction && !take(':'))
                break;
            part = takeNumber();
            if (part.digits == 0 || part.digits > 3)
                return false;
            // Digits after a point are a fraction, after a colon a count: 10:00:00.5 has 500 ms,
            // 10:00:00:5 has 5 ms.
            if (fraction)
                part.value *= part.digits == 1 ? 100 : part.digits == 2 ? 10 : 1;
        }
        if (startsWithHalfDay()) {
            skipBlanks();
            const bool afternoon = (takeWhile(isLetter).front() | 0x20) == 'p';
            // 12 AM becomes 0 and 12 PM stays 12; an hour above 12 is already on the 24-hour clock
            // and is left alone.
            if (hour.value <= 12)
                hour.value = hour.value % 12 + (afternoon ? 12 : 0);
        }
        take('Z');
        timeOutOfRange = hour.value > 23 || parts[0].value > 59 || parts[1].value > 59;
        milliseconds = ((hour.value * 60 + parts[0].value) * 60 + parts[1].value) * 1000 + parts[2].value;
        return true;
    }

    std::optional<DateParts> dateParts() const {
        if (namedMonth != 0)
            return partsWithMonthName();
        if (numbers.isEmpty())
            return DateParts{1900, 1, 1};
        if (numbers.size() == 1 && separators == 0)
            return unseparatedParts(numbers[0]);
        // Three numbers need both separators, so "1 2 2024" is no date.
        if (numbers.size() == 3 && separators == 2)
            return separatedParts();
        return {};
    }

    std::optional<DateParts> partsWithMonthName() const {
        if (numbers.size() == 1 && numbers[0].digits == 4)
            return DateParts{numbers[0].value, namedMonth, 1};
        if (numbers.size() != 2)
            return {};
        // The year is the first number if that has four digits, otherwise the second: "5 March 99"
        // is 5 March 1999.
        const int year = numbers[0].digits == 4 ? 0 : 1;
        return DateParts{fullYear(numbers[year]), namedMonth, numbers[1 - year].value};
    }

    static std::optional<DateParts> unseparatedParts(Number all) {
        if (all.digits == 4)
            return DateParts{all.value, 1, 1};
        if (all.digits != 6 && all.digits != 8)
            return {};
        // 240131 splits into 24, 1 and 31; taking four off the digit count leaves 2 for the year,
        // so fullYear makes it 2024.
        return DateParts{fullYear({all.value / 10000, all.digits - 4}), all.value / 100 % 100,
                         all.value % 100};
    }

    std::optional<DateParts> separatedParts() const {
        const std::string_view letters = lettersOf(order);
        // A number of four digits is the year wherever it stands; only without one does the y of
        // the order decide.
        const auto *year = std::ranges::find(numbers, 4, &Number::digits);
        if (year == numbers.end())
            year = &numbers[letters.find('y')];
        const Number &first = numbers[year == &numbers[0] ? 1 : 0],
                     &second = numbers[year == &numbers[2] ? 1 : 2];
        if (first.digits > 2 || second.digits > 2 || year->digits == 3 || year->digits > 4)
            return {};
        if (letters.find('m') < letters.find('d'))
            return DateParts{fullYear(*year), first.value, second.value};
        return DateParts{fullYear(*year), second.value, first.value};
    }

    QByteArrayView rest;
    Settings::DateOrder order;
    QVarLengthArray<Number, 3> numbers;
    int separators = 0;
    int namedMonth = 0;
    std::optional<int> milliseconds; // since midnight
    bool timeOutOfRange = false;
};

} // namespace

ReadMoment readMoment(QByteArrayView text, Settings::DateOrder order) {
    return MomentReader(text, order).read();
}

} // namespace sqlserver
