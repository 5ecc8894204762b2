/*
 * Turns the values of a window's input controls into one text of "name=value;" entries and puts
 * such a text back into them. Both directions walk the widgets with visitInputs, which asks
 * valueOf whether a control takes part, so the same kinds are written and restored. An entry is
 * found by the control's object name, so the order of entries doesn't matter. Dates are restored
 * through dateByTemplate, which fills in markers for year, month and last day before the text is
 * read as a date.
 */
#include "forms/addons/control_parameters.h"

#include "forms/addons/control_values.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/radio_group.h"
#include "forms/controls/spin_edit.h"
#include "forms/data/field_link.h"
#include "foundation/dates/calendar_dates.h"
#include "platform/system/format_date.h"

#include <QCheckBox>
#include <QTabWidget>

using namespace Qt::StringLiterals;

namespace {

// An entry ends with ";", so a value holds none.
constexpr std::pair<QChar, QChar> replaced[] = {{u';', u'\u0163'}, {u'\0', u'\u00FD'}};

// A value "a;b" is stored with U+0163 between the letters, so the ";" that entryOf looks for is
// the end of the entry.
QString encoded(QString value) {
    for (const auto &[plain, stored] : replaced)
        value.replace(plain, stored);
    return value;
}
QString decoded(QString value) {
    for (const auto &[plain, stored] : replaced)
        value.replace(stored, plain);
    return value;
}

// Whoever keeps the text keeps it readable.
bool hidesText(const QWidget &control) {
    const auto *const edit = qobject_cast<const QLineEdit *>(&control);
    return edit && edit->echoMode() != QLineEdit::Normal;
}

// No value means that the control takes no part, which is not the same as an empty text. The test
// for fields comes first, because a control bound to a row may also be of one of the kinds below.
std::optional<QString> valueOf(QWidget &control) {
    if (hidesText(control) || dynamic_cast<FieldControl *>(&control)) // its value is the row's
        return std::nullopt;
    if (const auto *box = qobject_cast<const QCheckBox *>(&control))
        return box->isChecked() ? u"-1"_s : u"0"_s;
    if (const auto *picker = dynamic_cast<const TRDateTimePicker *>(&control))
        return dateToStr(picker->DateTime());
    if (dynamic_cast<const TRadioGroup *>(&control) || dynamic_cast<const TRSpinEdit *>(&control))
        return QString::number(integerOfControl(control));
    if (dynamic_cast<const TRComboBox *>(&control) || qobject_cast<const QLineEdit *>(&control))
        return encoded(textOfControl(control));
    return std::nullopt;
}

// Takes more spellings than valueOf writes, in upper or lower case. A text in neither list gives
// nothing, and setValue then leaves the box as it is.
std::optional<bool> readFlag(const QString &text) {
    static const QStringList yes = {u"-1"_s, u"1"_s, u"true"_s, u"tak"_s},
                             no = {u"0"_s, u"false"_s, u"nie"_s};
    if (yes.contains(text.toLower()))
        return true;
    return no.contains(text.toLower()) ? std::optional(false) : std::nullopt;
}

void setValue(QWidget &control, const QString &value) {
    if (auto *box = qobject_cast<QCheckBox *>(&control)) {
        if (const auto isChecked = readFlag(value))
            box->setChecked(*isChecked);
    } else if (auto *picker = dynamic_cast<TRDateTimePicker *>(&control)) {
        // Only the day is replaced; the picker keeps its time of day.
        if (const auto date = dateByTemplate(value, today()))
            picker->SetDateTime(*date + timeOf(picker->DateTime()));
    } else if (dynamic_cast<TRadioGroup *>(&control) || dynamic_cast<TRSpinEdit *>(&control)) {
        bool isNumber = false;
        if (const int number = value.toInt(&isNumber); isNumber)
            setIntegerOfControl(control, number);
    } else if (auto *combo = dynamic_cast<TRComboBox *>(&control)) {
        combo->setCurrentIndex(int(combo->Items().indexOf(value)));
    } else {
        setTextOfControl(control, value);
    }
}

// Pages in their order, other controls in theirs. Visits those that hold a value; what has no name is a part
// of one.
template <typename Visit>
void visitInputs(const QWidget &parent, const Visit &visit) {
    // Asking the tab widget gives the pages in the order of their tabs. They aren't its direct
    // children, so the loop below wouldn't meet them as such.
    if (const auto *pages = qobject_cast<const QTabWidget *>(&parent)) {
        for (int page = 0; page < pages->count(); ++page)
            visitInputs(*pages->widget(page), visit);
        return;
    }
    for (QWidget *control : parent.findChildren<QWidget *>(Qt::FindDirectChildrenOnly)) {
        if (control->isWindow())
            continue;
        // A control that holds a value is not searched for further inputs, so the inner edit of a
        // combo box gets no entry of its own. Group boxes and other containers are entered.
        const bool isInput = !control->objectName().isEmpty() && valueOf(*control);
        isInput ? visit(*control) : visitInputs(*control, visit);
    }
}

// The first entry has no ";" before it, so its name counts at the start of the text too. A control without
// one was empty.
QString entryOf(const QString &params, const QString &name) {
    const QString start = name + u'=';
    // In "Aktywny=-1;Opis=abc;" the text ";Opis=" is found at 10, so the entry starts at 11, its
    // value at 16, and the ";" at 19 ends it: "abc". Without a match, -1 + 1 gives 0, which the
    // next test tells from an entry at the very start.
    qsizetype from = params.startsWith(start) ? 0 : params.indexOf(u';' + start) + 1;
    if (from == 0 && !params.startsWith(start))
        return {};
    from += start.size();
    const qsizetype end = params.indexOf(u';', from);
    return end < 0 ? QString() : decoded(params.sliced(from, end - from));
}

} // namespace

QString GetControlParams(const QWidget &form) {
    QString params;
    visitInputs(form, [&](QWidget &control) {
        params += control.objectName() + u'=' + valueOf(control).value_or(QString()) + u';';
    });
    return params;
}

void SetControlParams(QWidget &form, const QString &CParams) {
    visitInputs(form, [&](QWidget &control) {
        // Shielded one by one, so that a failure at one control doesn't keep the others from their
        // values.
        shielded([&] { setValue(control, entryOf(CParams, control.objectName())); });
    });
}

std::optional<TDateTime> dateByTemplate(const QString &text, TDateTime today) {
    QString date = text.toUpper();
    const auto replaceFirst = [&date](QStringView marker, const QString &value) {
        const qsizetype at = date.indexOf(marker);
        if (at >= 0)
            date.replace(at, marker.size(), value);
    };
    const auto twoDigits = [](int number) { return u"%1"_s.arg(number, 2, 10, '0'_L1); };
    const auto names = [&date](QStringView marker) { return date.contains(marker); };
    // This has to be asked before the markers are replaced, as none of them would be found
    // afterwards.
    if (names(u"LD") && !names(u"MM") && !names(u"PM") && !names(u"NM"))
        return std::nullopt; // the last day of no month
    TDateTime month = today;
    if (names(u"PM"))
        month = addMonths(today, -1);
    else if (names(u"NM"))
        month = addMonths(today, 1);
    // The year comes from the month that is meant, not from today: on 15 January 2024,
    // "01.PM.YYYY" becomes "01.12.2023". On 10 March 2024, "LD.PM.YYYY" becomes "29.02.2024".
    const DateParts meant = decodeDate(month);
    replaceFirst(u"YYYY", QString::number(meant.year));
    for (const QStringView marker : {u"MM", u"PM", u"NM"})
        replaceFirst(marker, twoDigits(meant.month));
    replaceFirst(u"LD", twoDigits(MyLib::DaysPerMonth(meant.year, meant.month)));
    return readDate(date);
}
