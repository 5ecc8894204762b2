#include "forms/controls/check_combo_edit.h"

#include "forms/controls/arrow_button.h"
#include "foundation/lib_screen.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"

#include <QKeyEvent>
#include <QListWidget>

namespace {

constexpr int optionRole = Qt::UserRole; // rows skip options without a text

} // namespace

TRCheckComboEdit::TRCheckComboEdit(QWidget *parent)
    : QLineEdit(parent), dropButton(new ArrowButton(ArrowButton::down, this)) {
    connect(dropButton, &ArrowButton::clicked, this, [this] {
        if (!isBeingModified(*this))
            VirtualClick();
    });
    connect(this, &QLineEdit::textChanged, this, [this] { OnChange.happen(*this); });
}

TRCheckComboEdit::~TRCheckComboEdit() { delete Lista; }

// On the window that holds the control's panel, so that it may reach beyond that.
QWidget *TRCheckComboEdit::containerOfList() const {
    QWidget *const panel = parentWidget();
    return panel && panel->parentWidget() && !panel->isWindow() ? panel->parentWidget() : panel;
}

QListWidget &TRCheckComboEdit::CreateLista() {
    if (Lista)
        return *Lista;
    Lista = new QListWidget(containerOfList());
    Lista->hide();
    Lista->setFont(font());
    Lista->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff); // it would cover the last option
    for (int option = 0; option < optionCount(); ++option) {
        if (ListaItems[option].isEmpty())
            continue;
        auto *const row = new QListWidgetItem(ListaChars[option] + u' ' + ListaItems[option], Lista);
        row->setData(optionRole, option);
        row->setToolTip(ListaItems[option]); // the list is no wider than the control
        row->setFlags(canChange(option) ? Qt::ItemIsEnabled | Qt::ItemIsSelectable : Qt::NoItemFlags);
    }
    connect(Lista, &QObject::destroyed, this, [this] { Lista = nullptr; });
    Lista->installEventFilter(this);
    Lista->viewport()->installEventFilter(this);
    return *Lista;
}

bool TRCheckComboEdit::ListaOn() const { return Lista && Lista->isVisible(); }

void TRCheckComboEdit::ButtonClick() {
    if (MainVar::mainRC || AutoDropDown)
        VirtualClick();
}

QRect TRCheckComboEdit::placeOfList(int row, int count) const {
    constexpr int mostRows = 8;
    const QWidget &container = *containerOfList();
    const QPoint place = mapTo(&container, QPoint());
    const int below = place.y() + height(), room = container.height() - below;
    const bool isAbove = room < row && place.y() > room; // at the lower edge nobody would see it
    const int rows =
        std::min(std::clamp((isAbove ? place.y() : room) / row, 1, mostRows), std::max(1, count));
    const int high = Lib::Spp(4) + rows * row;
    return {place.x(), isAbove ? place.y() - high : below, width(), high};
}

void TRCheckComboEdit::VirtualClick() {
    if (optionCount() == 0)
        return;
    QListWidget &list = CreateLista();
    if (list.isVisible())
        return closeList();
    checkByText();
    list.setGeometry(placeOfList(std::max(1, list.sizeHintForRow(0)), list.count()));
    list.show();
    list.raise();
    list.setCurrentRow(0);
    list.setFocus();
}

void TRCheckComboEdit::closeList() {
    takeText();
    Lista->hide();
    setFocus();
}

void TRCheckComboEdit::setChecked(int option, bool isOn) {
    checked.resize(optionCount());
    if (option < 0 || option >= checked.size())
        return;
    checked[option] = isOn;
    if (Lista)
        for (int row = 0; row < Lista->count(); ++row)
            if (Lista->item(row)->data(optionRole).toInt() == option)
                Lista->item(row)->setCheckState(isOn ? Qt::Checked : Qt::Unchecked);
}

void TRCheckComboEdit::toggle(int option) { setChecked(option, !isChecked(option)); }

void TRCheckComboEdit::checkByText() {
    const QString shown = Lib::PLUpperCase(text());
    for (int option = 0; option < optionCount(); ++option) {
        const QString code = Lib::PLUpperCase(ListaChars[option]);
        setChecked(option,
                   Asterisks ? shown.mid(option, 1) == u"*" : !code.isEmpty() && shown.contains(code));
    }
}

QString TRCheckComboEdit::composedText() const {
    QString composed;
    for (int option = 0; option < optionCount(); ++option)
        if (Asterisks)
            composed += isChecked(option) ? u'*' : u'-';
        else if (isChecked(option))
            composed += ListaChars[option];
    return composed;
}

void TRCheckComboEdit::takeText() { setText(composedText()); }

void TRCheckComboEdit::listLeft() {
    takeText();
    Lista->hide();
}

void TRCheckComboEdit::VirtualChange() {
    checkByText();
    takeText();
}

QString TRCheckComboEdit::GetIdentsString() {
    checkByText();
    QStringList idents;
    for (int option = 0; option < optionCount(); ++option)
        if (isChecked(option))
            idents += ListaIdents.value(option);
    return idents.join(u',');
}

// A key switches options and is used up by that: left to the edit it would be typed as well.
void TRCheckComboEdit::keyPressEvent(QKeyEvent *event) {
    passOn(*this, *event);
    const QString typed = event->text();
    const bool isBackspace = event->key() == Qt::Key_Backspace;
    if (!isBackspace && !typesCharacter(*event))
        return QLineEdit::keyPressEvent(event);
    if (isReadOnly())
        return;
    checkByText();
    if (isBackspace) {
        setText(text().chopped(text().isEmpty() ? 0 : 1));
        return checkByText();
    }
    if (!Asterisks)
        for (int option = 0; option < optionCount(); ++option)
            if (canChange(option) && Lib::PLUpperCase(ListaChars[option]) == Lib::PLUpperCase(typed))
                toggle(option);
    takeText();
}

void TRCheckComboEdit::mousePressEvent(QMouseEvent *event) {
    QLineEdit::mousePressEvent(event);
    if (ListaOn())
        closeList();
}

void TRCheckComboEdit::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    constexpr int wide = 18;
    dropButton->setGeometry(width() - Lib::Spp(wide), 1, Lib::Spp(wide) - 1, height() - 2);
    setTextMargins(0, 0, Lib::Spp(wide), 0);
}

// A list that is being freed still tells of its last events.
bool TRCheckComboEdit::eventFilter(QObject *watched, QEvent *event) {
    QObject *const list = watched == Lista ? watched : watched->parent();
    return Lista && list == Lista && dynamic_cast<QListWidget *>(list) && filterList(*event);
}

// One click or press of Space changes an option exactly once. With Shift all are checked, with Ctrl too
// unchecked.
bool TRCheckComboEdit::filterList(QEvent &event) {
    const auto toggleRow = [this](const QListWidgetItem *row) {
        const int option = row ? row->data(optionRole).toInt() : -1;
        if (row && canChange(option))
            toggle(option);
    };
    switch (event.type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick: { // the second of two quick clicks
        const auto &mouse = static_cast<QMouseEvent &>(event);
        if (checksAllWithShift && mouse.modifiers() & Qt::ShiftModifier) {
            for (int option = 0; option < optionCount(); ++option)
                if (canChange(option) && isChecked(option) == bool(mouse.modifiers() & Qt::ControlModifier))
                    toggle(option);
            return true;
        }
        toggleRow(Lista->itemAt(mouse.pos()));
        return false;
    }
    case QEvent::KeyPress: {
        const auto &key = static_cast<QKeyEvent &>(event);
        if (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab || key.key() == Qt::Key_Escape) {
            closeList();
            return true;
        }
        passOn(*this, key);
        if (key.key() != Qt::Key_Space)
            return false;
        toggleRow(Lista->currentItem());
        return true;
    }
    case QEvent::FocusOut:
        if (Lista->isVisible())
            listLeft();
        return false;
    default:
        return false;
    }
}
