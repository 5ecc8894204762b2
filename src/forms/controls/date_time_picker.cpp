#include "forms/controls/date_time_picker.h"

#include "forms/controls/arrow_button.h"
#include "foundation/lib_screen.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "platform/system/format_date.h"
#include "platform/system/window_messages.h"

#include <QKeyEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int buttonWidth = 18, timeWidth = 54, leastDateWidth = 85;
constexpr double hour = 1.0 / 24, minute = hour / 60;
constexpr TDateTime endOfYears = 2'958'466; // the year 10000 has no place in the field

// Where the cursor stands: in the day or the hour, in the month, or behind that.
constexpr int endOfFirstPart = 1, endOfMonth = 4;

bool isYearFirst() { return regionalFormats().shortDate.startsWith(u'y'); }

QString maskOf(TRDateTimePicker::Kind kind) {
    if (kind == TRDateTimePicker::time)
        return u"99%1"_s.arg(regionalFormats().timeSeparator) + u"99"_s;
    const QChar separator = regionalFormats().dateSeparator;
    return isYearFirst() ? u"9999%1"_s.arg(separator) + u"99"_s + separator + u"99"_s
                         : u"99%1"_s.arg(separator) + u"99"_s + separator + u"9999"_s;
}

std::optional<TDateTime> readAs(TRDateTimePicker::Kind kind, const QString &text) {
    return kind == TRDateTimePicker::date ? readDate(text) : readTime(text);
}

} // namespace

TRDateTimePicker::TRDateTimePicker(QWidget *parent, Kind kind)
    : QLineEdit(parent), kind(kind),
      button(kind == time
                 ? static_cast<QWidget *>(new ArrowPair(this,
                                                        [this](int direction) {
                                                            if (!isBeingModified(*this) && canBeChanged()) {
                                                                setFocus();
                                                                stepBy(direction);
                                                            }
                                                        }))
                 : new ArrowButton(ArrowButton::down, this)) {
    if (kind == date)
        connect(static_cast<ArrowButton *>(button), &ArrowButton::clicked, this, [this] { DropDown(); });
    connect(this, &QLineEdit::textEdited, this, [this] {
        readText();
        Changed();
    });
    showValue();
}

bool TRDateTimePicker::canBeChanged() const {
    return isEnabled() && !isReadOnly() && !MainVar::mainDefInterface;
}

// Other programs set it too, to whatever number.
void TRDateTimePicker::SetDateTime(TDateTime moment) {
    value = beforeTyping = moment > 0 && moment < endOfYears ? moment : 0;
    EmptyTime = EmptyTime && value == 0;
    showValue();
}

void TRDateTimePicker::showValue() {
    const int cursor = cursorPosition(), selected = selectionStart();
    const qsizetype length = selectionLength();
    if (const QString mask = maskOf(kind); inputMask() != mask) // the formats change when the library starts
        setInputMask(mask);
    if (kind == time)
        setText(EmptyTime ? QString() : formatDateTime(u"hh:nn", value));
    else
        setText(value > 0 ? dateToStr(value) : QString());
    if (length > 0)
        setSelection(selected, int(length));
    else
        setCursorPosition(cursor);
}

// A half-typed value changes nothing yet. Nor does a day that the month typed behind it lacks: nobody has
// entered it with the month that stood there.
void TRDateTimePicker::readText() {
    value = beforeTyping;
    if (!hasAcceptableInput())
        return;
    const auto typed = readAs(kind, text());
    if (!typed || (kind == date && *typed <= 0)) // a year before 1900 is one that is being typed
        return;
    value = kind == date ? *typed : dateOf(value) + *typed;
    EmptyTime = false;
    if (cursorPosition() == text().size()) // to the end
        beforeTyping = value;
}

void TRDateTimePicker::change(TDateTime moment) {
    SetDateTime(moment);
    Changed();
}

// The parts keep their places for the cursor, even where the year stands first. A selection counts by its
// start: who comes by Tab has selected everything, and steps the day.
void TRDateTimePicker::stepBy(int steps) {
    const int place = hasSelectedText() ? selectionStart() : cursorPosition();
    if (kind == time) {
        EmptyTime = false;
        const TDateTime moment = value + steps * (place <= endOfFirstPart ? hour : minute);
        change(moment < 0 ? moment + 1 : moment); // before midnight of no day it is evening again
    } else if (place <= endOfFirstPart) {
        change(value + steps);
    } else {
        constexpr int year = 12;
        change(addMonths(value, steps * (place <= endOfMonth ? 1 : year)));
    }
}

void TRDateTimePicker::DropDown() {
    if (kind == time || isBeingModified(*this) || !canBeChanged())
        return;
    if (value == 0)
        SetDateTime(today());
    if (MainVar::mainRC)
        sendToOwner(*this, publishDateMessage, asParameter(*this));
    else
        sendWindowMessage(MainVar::MainFormHandle, openCalendarMessage, qint64(value), asParameter(*this));
}

void TRDateTimePicker::CloseUp() {
    sendWindowMessage(MainVar::MainFormHandle, closeCalendarMessage, qint64(value), asParameter(*this));
    setFocus();
    constexpr int firstPart = 2;
    setSelection(0, firstPart);
}

void TRDateTimePicker::keyPressEvent(QKeyEvent *event) {
    if (MainVar::mainDefInterface)
        return;
    const bool isUp = event->key() == Qt::Key_Up, isDown = event->key() == Qt::Key_Down;
    if (isDown && event->modifiers() & Qt::AltModifier)
        return DropDown();
    if ((isUp || isDown) && canBeChanged())
        return stepBy(isUp ? 1 : -1);
    const bool clears = event->key() == Qt::Key_Delete ||
                        (event->key() == Qt::Key_Backspace && selectedText().size() == text().size());
    if (clears && canBeChanged()) {
        EmptyTime = kind == time;
        return change(0);
    }
    constexpr QStringView betweenParts = u".,-/: ";
    if (event->text().size() == 1 && betweenParts.contains(event->text()))
        return completePart();
    QLineEdit::keyPressEvent(event);
}

// In "1.4.2026" day and month lack a digit.
void TRDateTimePicker::completePart() {
    const QString shown = displayText();
    const auto isDigit = [&](int place) {
        return place >= 0 && place < shown.size() && shown[place].isDigit();
    };
    const int last = cursorPosition() - 1;
    if (!canBeChanged() || !isDigit(last) || isDigit(last - 1) || isDigit(last + 1))
        return;
    setCursorPosition(last);
    insert(u'0' + QString(shown[last]));
}

// An empty one is typed from its beginning, wherever it is clicked.
void TRDateTimePicker::mousePressEvent(QMouseEvent *event) {
    QLineEdit::mousePressEvent(event);
    if (std::ranges::none_of(text(), [](QChar letter) { return letter.isDigit(); }))
        setCursorPosition(0);
}

// What was half typed, or is no day, has changed nothing, and must not look as if it had.
void TRDateTimePicker::focusOutEvent(QFocusEvent *event) {
    QLineEdit::focusOutEvent(event);
    if (isFocusLent(*event))
        return;
    const QString typed = text();
    const bool isTaken =
        readAs(kind, typed) || std::ranges::none_of(typed, [](QChar letter) { return letter.isDigit(); });
    beforeTyping = value;
    showValue();
    if (!isTaken)
        WarningMsg((kind == time ? u"Nieprawidłowa godzina: "_s : u"Nieprawidłowa data: "_s) + typed);
}

int TRDateTimePicker::leastWidth() const { return kind == date ? leastDateWidth : 0; }

void TRDateTimePicker::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    if (kind == time && width() != Lib::Spp(timeWidth))
        resize(Lib::Spp(timeWidth), height()); // tells of it at once only while the window is shown
    button->setGeometry(width() - Lib::Spp(buttonWidth), 1, Lib::Spp(buttonWidth) - 1, height() - 2);
    setTextMargins(0, 0, Lib::Spp(buttonWidth), 0);
}
