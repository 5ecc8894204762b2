#include "forms/house/data_edits.h"

#include "forms/house/calendar_dialog.h"

#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QScopedValueRollback>

#include <cmath>

using namespace Qt::StringLiterals;

// --- RDBEdit

RDBEdit::RDBEdit(QWidget *parent) : QLineEdit(parent) {
    FDataLink.OnDataChange = [this](const TField *field) {
        setMaxLength(field ? longestText(*field) : 0);
        setText(!field ? QString() : hasFocus() ? field->Text() : field->DisplayText());
        setReadOnly(!FDataLink.CanModify());
    };
    FDataLink.OnUpdateData = [this](TField &field) { field.SetText(text()); };
    connect(this, &QLineEdit::textEdited, this, [this](const QString &typed) {
        if (FirstLetterBig && typed.size() == 1)
            setText(typed.toUpper());
        enter(FDataLink);
    });
}

void RDBEdit::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Escape)
        FDataLink.Reset(); // the way out of what the field refuses
    QLineEdit::keyPressEvent(event);
    passOn(*this, *event);
}

void RDBEdit::focusInEvent(QFocusEvent *event) {
    if (!isFocusLent(*event) && !FDataLink.HoldsEntry())
        FDataLink.Reset(); // as it is edited
    QLineEdit::focusInEvent(event);
}

void RDBEdit::focusOutEvent(QFocusEvent *event) {
    QLineEdit::focusOutEvent(event);
    if (isFocusLent(*event))
        return;
    store(FDataLink, *this);
    if (!FDataLink.HoldsEntry())
        FDataLink.Reset(); // as it is shown
}

// --- RDBDate

RDBDate::RDBDate(QWidget *parent) : TRDateTimePicker(parent, date) {
    constexpr int usualWidth = 82;
    resize(usualWidth, height());
    FDataLink.OnDataChange = [this](const TField *field) {
        SetDateTime(field ? field->AsDateTime() : 0);
        setReadOnly(!FDataLink.CanModify());
    };
    FDataLink.OnUpdateData = [this](TField &field) {
        field.SetValue(DateTime() > 0
                           ? Variant::dateTime(joinDateTime(dateOf(DateTime()), timeOf(field.AsDateTime())))
                           : Variant());
    };
}

void RDBDate::Changed() {
    enter(FDataLink);
    TRDateTimePicker::Changed();
}

void RDBDate::DropDown() {
    if (isReadOnly() || !isEnabled() || isBeingModified(*this))
        return;
    if (const TDateTime chosen = chooseDate(*this, DateTime()); chosen > 0) {
        SetDateTime(chosen);
        Changed();
    }
}

void RDBDate::keyPressEvent(QKeyEvent *event) {
    ReturnPressed = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (ReturnPressed)
        return;
    passOn(*this, *event);
    if (event->key() != Qt::Key_PageDown)
        TRDateTimePicker::keyPressEvent(event);
}

void RDBDate::focusOutEvent(QFocusEvent *event) {
    TRDateTimePicker::focusOutEvent(event);
    store(FDataLink, *this);
}

// --- TDBDateTimePicker

namespace {

constexpr int secondsOfDay = 86'400;
constexpr TDateTime second = 1.0 / secondsOfDay;

} // namespace

TDBDateTimePicker::TDBDateTimePicker(QWidget *parent, TDateTimeKind Kind) : QDateTimeEdit(parent) {
    setFocusPolicy(Qt::StrongFocus);                                  // not by the wheel
    setDisplayFormat(Kind == dtkDate ? u"dd-MM-yyyy"_s : u"HH:mm"_s); // its second is no one's
    lineEdit()->installEventFilter(this);                             // it has the mouse
    FDataLink.OnDataChange = [this](const TField *field) { show(field ? field->AsDateTime() + second : 0); };
    FDataLink.OnUpdateData = [this, Kind](TField &field) {
        const TDateTime V = shown() - second, own = field.AsDateTime();
        if (std::abs(V) < second / 2)
            field.SetValue({});
        else
            field.SetAsDateTime(Kind == dtkDate ? joinDateTime(dateOf(V), timeOf(own))
                                                : joinDateTime(dateOf(own), timeOf(V)));
    };
    connect(this, &QDateTimeEdit::dateTimeChanged, this, [this] {
        if (!isShowing)
            enter(FDataLink);
    });
    show(0);
}

TDateTime TDBDateTimePicker::shown() const {
    return fromQDate(date()) + double(QTime(0, 0).secsTo(time())) / secondsOfDay;
}

void TDBDateTimePicker::show(TDateTime moment) {
    const QScopedValueRollback showing(isShowing, true);
    setDateTime(
        {toQDate(dateOf(moment)), QTime(0, 0).addSecs(int(std::lround(timeOf(moment) * secondsOfDay)))});
}

void TDBDateTimePicker::keyPressEvent(QKeyEvent *event) {
    if (FDataLink.Field() && !FDataLink.CanModify())
        return FDataLink.Reset();
    const QString typed = event->text();
    const bool isDigit = typed.size() == 1 && typed[0].isDigit(), isBack = event->key() == Qt::Key_Backspace;
    if (event->key() == Qt::Key_Delete) {
        shielded([this] {
            FDataLink.Edit();
            if (TField *const field = FDataLink.Field())
                field->SetValue({});
            show(0);
        });
    } else if (event->key() == Qt::Key_Escape) {
        FDataLink.Reset();
    } else if (FDataLink.Field() && typed.size() == 1 && typed[0].isPrint() && !isDigit && typed != u"-" &&
               typed != u":") {
        QApplication::beep();
        return;
    } else {
        const Section before = currentSection();
        QDateTimeEdit::keyPressEvent(event);
        Counter += isDigit ? 1 : 0;
        if (currentSection() != before) {
            Counter = 0; // the toolkit has gone on by itself, maybe after one digit, or people have
            return;
        }
    }
    if ((isDigit || isBack || event->key() == Qt::Key_Escape) && Counter % 2 == 0)
        goToNextPart();
}

// Scrolling a window must not change its data.
void TDBDateTimePicker::wheelEvent(QWheelEvent *event) { event->ignore(); }

// What is typed takes the place of a part that is selected. Among the digits of one it would be refused, or
// make another number of them.
bool TDBDateTimePicker::eventFilter(QObject *watched, QEvent *event) {
    const bool isClick =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    const bool isDrag = event->type() == QEvent::MouseMove;
    if (watched != lineEdit() || (!isClick && !isDrag))
        return QDateTimeEdit::eventFilter(watched, event);
    const auto &mouse = static_cast<QMouseEvent &>(*event);
    if (isDrag ? !(mouse.buttons() & Qt::LeftButton) : mouse.button() != Qt::LeftButton)
        return false;
    if (isClick) {
        lineEdit()->setCursorPosition(lineEdit()->cursorPositionAt(mouse.position().toPoint()));
        setSelectedSection(currentSection());
        Counter = 0;
    }
    return true;
}

void TDBDateTimePicker::goToNextPart() {
    if (currentSectionIndex() + 1 < sectionCount())
        setSelectedSection(sectionAt(currentSectionIndex() + 1));
}

void TDBDateTimePicker::focusInEvent(QFocusEvent *event) {
    QDateTimeEdit::focusInEvent(event);
    Counter = 0;
}

void TDBDateTimePicker::focusOutEvent(QFocusEvent *event) {
    QDateTimeEdit::focusOutEvent(event);
    store(FDataLink, *this);
}
