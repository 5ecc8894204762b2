/*
 * Makes the widget that an entry of the table of controls asks for. The edition's own hook comes
 * first; if it gives nothing, the entry's type is looked up in a table that pairs type names with
 * creator functions, and the one found builds the widget inside the parent. Creators read from the
 * entry what is special to their kind, such as bounds, items or a filter. An input control is
 * finally put behind its windowed siblings.
 */
#include "forms/addons/control_kinds.h"

#include "forms/control_tree.h"
#include "forms/controls/button.h"
#include "forms/controls/combo_box.h"
#include "forms/controls/date_time_picker.h"
#include "forms/controls/file_name_edit.h"
#include "forms/controls/radio_group.h"
#include "forms/controls/scroll_box.h"
#include "forms/controls/spin_edit.h"
#include "foundation/edition.h"

#include <QCheckBox>
#include <QLabel>
#include <QPlainTextEdit>
#include <QTabWidget>

using namespace Qt::StringLiterals;

namespace {

QStringList itemsOf(const TControlInfo &entry, const QString &window) {
    QString text = itemText(window, entry[TControlInfo::Name], entry[TControlInfo::Tag]);
    text.replace(u"\r\n"_s, u"\n"_s).replace(u'\r', u'\n');
    // Only one closing line end goes, so "A\r\nB\r\n" gives two items and not an empty third.
    // Blank lines further up stay items.
    if (text.endsWith(u'\n'))
        text.chop(1);
    // Splitting an empty text would give one empty item, not none.
    return text.isEmpty() ? QStringList() : text.split(u'\n');
}

using Creator = QWidget *(*)(const TControlInfo &entry, const QString &window, QWidget &parent);

template <typename Control>
QWidget *plain(const TControlInfo &, const QString &, QWidget &parent) {
    return new Control(&parent);
}

QWidget *createBevel(const TControlInfo &, const QString &, QWidget &parent) {
    auto *const bevel = new QFrame(&parent);
    bevel->setFrameShape(QFrame::Box);
    bevel->setFrameShadow(QFrame::Sunken);
    // Clicks go through the frame to whatever it surrounds.
    bevel->setAttribute(Qt::WA_TransparentForMouseEvents);
    return bevel;
}

QWidget *createSpinEdit(const TControlInfo &entry, const QString &, QWidget &parent) {
    auto *const edit = new TRSpinEdit(&parent);
    // The tag packs both bounds: 0x000A0001 means 1 to 10. Without the unsigned type, an upper
    // bound above 32767 would come out negative.
    const auto bounds = quint32(entry[TControlInfo::Tag]);
    edit->MinValue = bounds & 0xFFFF;
    edit->MaxValue = bounds >> 16;
    edit->Increment = entry[TControlInfo::FloatVal];
    return edit;
}

// A page of the control that its parent names.
QWidget *createTabSheet(const TControlInfo &entry, const QString &, QWidget &parent) {
    auto *const pages = qobject_cast<QTabWidget *>(&parent);
    if (!pages)
        return nullptr;
    // It needs no parent here, as addTab hands the page to the tab widget. The parent's kind is
    // checked before, so no page is made that nobody owns.
    auto *const page = new QWidget;
    pages->addTab(page, entry[TControlInfo::Caption]);
    return page;
}

QWidget *createComboBox(const TControlInfo &entry, const QString &window, QWidget &parent) {
    auto *const combo = new TRComboBox(&parent);
    combo->SetItems(itemsOf(entry, window));
    return combo;
}

QWidget *createRadioGroup(const TControlInfo &entry, const QString &window, QWidget &parent) {
    auto *const group = new TRadioGroup(&parent);
    group->Columns = nearestInt(entry[TControlInfo::FloatVal]);
    group->SetItems(itemsOf(entry, window));
    return group;
}

QWidget *createFileNameEdit(const TControlInfo &entry, const QString &, QWidget &parent) {
    auto *const edit = new TFileNameEdit(&parent);
    edit->Filter = entry[TControlInfo::Caption];
    return edit;
}

struct Kind {
    QStringView type;
    Creator create;
};
constexpr Kind kinds[] = {
    {u"button", plain<TRButton>},
    {u"bevel", createBevel},
    {u"label", plain<QLabel>},
    {u"checkbox", plain<QCheckBox>},
    {u"edit", plain<QLineEdit>},
    {u"memo", plain<QPlainTextEdit>},
    {u"dateedit", plain<TRDateTimePicker>},
    {u"spinedit", createSpinEdit},
    {u"groupbox", plain<QGroupBox>},
    {u"scrollbox", plain<TScrollBox>},
    {u"pagecontrol", plain<QTabWidget>},
    {u"tabsheet", createTabSheet},
    {u"combobox", createComboBox},
    {u"radiogroup", createRadioGroup},
    {u"filenameedit", createFileNameEdit},
};

// What stands there already stays in use. Labels and bevels are below all other controls anyway.
void sendToBack(QWidget &control) {
    // This puts the control below everything; the loop then puts the siblings that aren't windowed
    // below it again.
    control.lower();
    const auto siblings = control.parentWidget()->findChildren<QWidget *>(Qt::FindDirectChildrenOnly);
    // From last to first, so that they keep their order among themselves: with A under B, B is
    // lowered first and A after it, which leaves A lowest.
    for (auto sibling = siblings.rbegin(); sibling != siblings.rend(); ++sibling)
        if (!isWindowed(**sibling))
            (*sibling)->lower();
}

} // namespace

QWidget *createControl(const TControlInfo &entry, const QString &window, QWidget &parent) {
    if (edition().createControl)
        if (QWidget *const control = edition().createControl(entry, window, insideOf(parent)))
            return control;
    // The names in the table are in lower case, so the entry's type may be written in either.
    const QString type = entry[TControlInfo::CType].toLower();
    const auto kind = std::ranges::find(kinds, type, &Kind::type);
    QWidget *const control =
        kind == std::end(kinds) ? nullptr : kind->create(entry, window, insideOf(parent));
    if (control && isInput(*control))
        sendToBack(*control);
    return control;
}
