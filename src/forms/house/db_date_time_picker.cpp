/*
 * Edits a date or a time as text in which one part is selected at a time. value is the last whole
 * moment, while the text may run ahead of it as digits are typed; standing() reads the text back,
 * and finishTyping() either takes it or returns to value. Typing goes through put(), stepping and
 * pasting through change(), and both ways end in enter(). When the link asks for the value,
 * OnUpdateData finishes the typing and joins the edited half with the other half of the field.
 */
#include "forms/house/db_date_time_picker.h"

#include "forms/controls/arrow_button.h"
#include "foundation/lib_screen.h"
#include "platform/system/format_date.h"

#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>

#include <cmath>

namespace {

constexpr int firstYear = 1753, lastYear = 9999; // that the server keeps
// Place and width of each part must match what textOf() writes: in 07-03-2020 the month is the two
// characters from place 3.
constexpr TDBDateTimePicker::Part partsOfDate[] = {{0, 2, 1, 31}, {3, 2, 1, 12}, {6, 4, firstYear, lastYear}},
                                  partsOfTime[] = {{0, 2, 0, 23}, {3, 2, 0, 59}};
constexpr TDateTime second = 1.0 / 86'400;
constexpr int arrowsWidth = 18;

bool isNone(TDateTime moment) { return std::abs(moment) < second / 2; }

} // namespace

TDBDateTimePicker::TDBDateTimePicker(QWidget *parent, TDateTimeKind Kind)
    : QLineEdit(parent), kind(Kind),
      parts(Kind == dtkDate ? std::span<const Part>(partsOfDate) : std::span<const Part>(partsOfTime)),
      arrows(new ArrowPair(this, [this](int direction) {
          if (!isBeingModified(*this) && (!FDataLink.Field() || FDataLink.CanModify())) {
              setFocus();
              stepBy(direction);
          }
      })) {
    setReadOnly(true); // for the toolkit, which knows no parts
    FDataLink.OnDataChange = [this](const TField *field) { show(field ? field->AsDateTime() : 0); };
    FDataLink.OnUpdateData = [this](TField &field) {
        finishTyping();
        const TDateTime own = field.AsDateTime();
        if (isNone(value))
            field.SetValue({});
        else
            field.SetAsDateTime(kind == dtkDate ? joinDateTime(dateOf(value), timeOf(own))
                                                : joinDateTime(dateOf(own), timeOf(value)));
    };
    show(0);
}

TDateTime TDBDateTimePicker::DateTime() const { return standing().value_or(value) + second; }

// Other programs set it too, to whatever number.
void TDBDateTimePicker::SetDateTime(TDateTime moment) {
    // A moment outside these bounds is dropped and what stands there stays; endOfYears itself is
    // already too late.
    constexpr TDateTime firstMoment = -53'688, endOfYears = 2'958'466; // 1753 to 9999
    if (moment >= firstMoment && moment < endOfYears)
        show(moment);
}

// --- What stands there

QString TDBDateTimePicker::textOf(TDateTime moment) const {
    return kind == dtkDate ? toQDate(moment).toString(u"dd-MM-yyyy")
                           : formatDateTime(u"hh", moment) + u':' + formatDateTime(u"nn", moment);
}

QStringList TDBDateTimePicker::numbers() const {
    const QChar separator = kind == dtkDate ? u'-' : u':';
    // Callers index the result by part, so a text with another number of pieces, such as an empty
    // one, is replaced by the text of value.
    const QStringList standing = text().split(separator);
    return standing.size() == qsizetype(parts.size()) ? standing : textOf(value).split(separator);
}

std::optional<TDateTime> TDBDateTimePicker::standing() const {
    const QStringList written = numbers();
    QList<int> number;
    for (size_t i = 0; i < parts.size(); ++i) {
        number += written[qsizetype(i)].toInt();
        if (number.back() < parts[i].least || number.back() > parts[i].most)
            return {};
    }
    // Date and seconds come from value: 14:30:45 with the hour typed as 15 becomes 15:30:45.
    if (kind == dtkTime)
        return joinDateTime(dateOf(value), encodeTime(number[0], number[1], decodeTime(value).second));
    const QDate date(number[2], number[1], number[0]);
    // An empty field shows the year 1899 of day zero. With 07 and 03 typed into it, 07-03-1899 is
    // a valid date, yet it counts as none until another year is typed.
    const bool lacksYear = isNone(value) && date.year() == toQDate(0).year(); // which an empty field shows
    return date.isValid() && !lacksYear ? std::optional(joinDateTime(fromQDate(date), timeOf(value)))
                                        : std::nullopt;
}

void TDBDateTimePicker::show(TDateTime moment) {
    value = moment;
    Counter = 0;
    setText(textOf(value));
    selectDigits();
}

// What is no date has changed nothing, and must not look as if it had.
void TDBDateTimePicker::finishTyping() { show(standing().value_or(value)); }

void TDBDateTimePicker::selectDigits() {
    if (hasFocus())
        setSelection(parts[part].place, parts[part].digits);
}

// Leaves the text as it stands even if it is no date, so that 31-02 can still become 31-03.
// firstTyped then keeps Backspace from going further back.
void TDBDateTimePicker::SelectPart(int number) {
    if (const auto whole = standing())
        value = *whole;
    part = firstTyped = std::clamp(number, 0, int(parts.size()) - 1);
    Counter = 0;
    selectDigits();
}

// --- What people do

void TDBDateTimePicker::put(QStringList standing, int number) {
    const int digits = parts[part].digits == 2 ? 2 : Counter; // a year grows as it is typed
    standing[part] = QString::number(number).rightJustified(digits, u'0');
    setText(standing.join(kind == dtkDate ? u'-' : u':'));
}

// Typing 3 and 1 as the day gives 03, then 3 * 10 + 1 = 31, which is whole and leads on to the
// month. A 4 is whole at once, as 40 is beyond 31. A refused digit, such as 2 after 3, beeps and
// leaves text and Counter alone.
void TDBDateTimePicker::typeDigit(int digit) {
    const Part &typed = parts[part];
    const int before = Counter % typed.digits; // a whole one is typed anew
    const int number = (before == 0 ? 0 : numbers()[part].toInt() * 10) + digit;
    const bool isWhole = before + 1 == typed.digits || number * 10 > typed.most;
    if (number > typed.most || (isWhole && number < typed.least))
        return QApplication::beep();
    Counter = isWhole ? typed.digits : before + 1;
    put(numbers(), number);
    if (isWhole && part + 1 < int(parts.size())) {
        ++part;
        Counter = 0;
    } else if (isWhole) {
        // Each part may be in range and the whole still be no date, such as 31-02-2020. Then it
        // beeps, and value keeps the former moment.
        const auto whole = standing();
        whole ? void(value = *whole) : QApplication::beep();
    }
    selectDigits();
    enter(FDataLink);
}

// Also from the part before, which was left by typing.
void TDBDateTimePicker::takeDigitBack() {
    // After 31 was typed and the month got selected, Counter goes from 0 to 2 to 1 and the day
    // becomes 31 / 10, shown as 03. The next Backspace brings back the day of value.
    if (Counter == 0 && part > firstTyped)
        Counter = parts[--part].digits;
    if (Counter > 0) {
        --Counter;
        const QStringList written = numbers();
        put(written, Counter > 0 ? written[part].toInt() / 10
                                 : textOf(value).mid(parts[part].place, parts[part].digits).toInt());
    }
    selectDigits();
    enter(FDataLink);
}

void TDBDateTimePicker::change(TDateTime moment) {
    const int year = toQDate(moment).year();
    if (year < firstYear || year > lastYear)
        return QApplication::beep();
    show(moment);
    enter(FDataLink);
}

void TDBDateTimePicker::stepBy(int steps) {
    finishTyping();
    constexpr int monthsOfYear = 12, minutesOfHour = 60, minutesOfDay = 24 * minutesOfHour;
    if (kind == dtkTime) {
        const TimeParts now = decodeTime(value);
        // A day's minutes are added since % keeps the sign: 00:00 less one minute gives (-1 +
        // 1440) % 1440 = 1439, or 23:59. An hour after 23:50 is minute 1490, which becomes 00:50
        // on the same date.
        const int minutes = now.hour * minutesOfHour + now.minute + steps * (part == 0 ? minutesOfHour : 1),
                  ofDay = (minutes + minutesOfDay) % minutesOfDay;
        change(joinDateTime(dateOf(value),
                            encodeTime(ofDay / minutesOfHour, ofDay % minutesOfHour, now.second)));
    } else {
        change(part == 0 ? joinDateTime(dateOf(value) + steps, timeOf(value))
                         : addMonths(value, steps * (part == 1 ? 1 : monthsOfYear)));
    }
}

void TDBDateTimePicker::paste() {
    const QString text = QApplication::clipboard()->text();
    if (const auto given = kind == dtkDate ? readDate(text) : readTime(text); !given)
        QApplication::beep();
    else
        change(kind == dtkDate ? joinDateTime(*given, timeOf(value)) : joinDateTime(dateOf(value), *given));
}

void TDBDateTimePicker::keyPressEvent(QKeyEvent *event) {
    // With a field that can't be modified, a key that arrives here does nothing but reset the
    // link. A picker without a field can still be edited.
    if (FDataLink.Field() && !FDataLink.CanModify())
        return FDataLink.Reset();
    const QString typed = event->text();
    const bool isCharacter = typed.size() == 1 && typed[0].isPrint();
    if (event->matches(QKeySequence::Paste))
        return paste();
    if (isCharacter && typed[0].isDigit())
        return typeDigit(typed[0].digitValue());
    if (isCharacter) // the date's and the time's separators lead to the next part
        return typed == u"-" || typed == u":" ? SelectPart(part + 1) : QApplication::beep();
    switch (event->key()) {
    case Qt::Key_Delete:
        shielded([this] {
            FDataLink.Edit();
            if (TField *const field = FDataLink.Field())
                field->SetValue({});
            show(0);
        });
        break;
    case Qt::Key_Escape:
        FDataLink.Reset();
        SelectPart(firstTyped);
        break;
    case Qt::Key_Backspace:
        takeDigitBack();
        break;
    case Qt::Key_Up:
    case Qt::Key_Down:
        stepBy(event->key() == Qt::Key_Up ? 1 : -1);
        break;
    case Qt::Key_Left:
    case Qt::Key_Right:
        SelectPart(part + (event->key() == Qt::Key_Right ? 1 : -1));
        break;
    case Qt::Key_Home:
    case Qt::Key_End:
        SelectPart(event->key() == Qt::Key_End ? int(parts.size()) : 0);
        break;
    default:
        QLineEdit::keyPressEvent(event);
    }
}

void TDBDateTimePicker::mousePressEvent(QMouseEvent *event) {
    if (event->button() != Qt::LeftButton)
        return;
    const int hit = cursorPositionAt(event->position().toPoint());
    // The part hit is the one before the first that begins behind the cursor: at 4 that is the
    // year at 6, so the month is chosen. The first part begins at 0, so the result is never
    // negative.
    const auto behind = std::ranges::find_if(parts, [&](const Part &one) { return one.place > hit; });
    SelectPart(int(behind - parts.begin()) - 1);
}

void TDBDateTimePicker::focusInEvent(QFocusEvent *event) {
    QLineEdit::focusInEvent(event);
    // A focus that was only lent comes back to the same part with Counter unchanged, so typing
    // goes on where it stopped.
    if (isFocusLent(*event))
        selectDigits();
    else
        SelectPart(0);
}

void TDBDateTimePicker::focusOutEvent(QFocusEvent *event) {
    QLineEdit::focusOutEvent(event);
    if (isFocusLent(*event))
        return;
    finishTyping();
    store(FDataLink, *this);
}

void TDBDateTimePicker::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    const int width = Lib::Spp(arrowsWidth);
    arrows->setGeometry(this->width() - width, 1, width - 1, height() - 2);
    setTextMargins(0, 0, width, 0);
}
