#include "forms/house/navigator.h"

#include "forms/controls/arrow_button.h"
#include "forms/controls/glyphs.h"
#include "forms/house/surface.h"
#include "platform/ado/ado_dataset.h"
#include "platform/system/window_messages.h"
#include "tables/rado_table.h"

#include <QKeyEvent>
#include <QLayout>

using namespace Qt::StringLiterals;

namespace {

using Navigator = TDBXNavigator;

constexpr QSize MinBtnSize(20, 18);

struct Kind {
    QStringView hint;
    int action = -1;       // one that all navigators have
    QStringView sign = {}; // else, until there are images
};
constexpr Kind kinds[Navigator::buttonCount] = {
    {u"Pierwszy", Navigator::first},
    {u"50 pozycji do tyłu", -1, u"\u00AB"},
    {u"Poprzedni", Navigator::prior},
    {u"Następny", Navigator::next},
    {u"50 pozycji do przodu", -1, u"\u00BB"},
    {u"Ostatni", Navigator::last},
    {u"Nowy", Navigator::insert},
    {u"Usuń", Navigator::erase},
    {u"Popraw", Navigator::edit},
    {u"Wprowadź zmiany", Navigator::post},
    {u"Anuluj zmiany", Navigator::cancel},
    {u"Odśwież", Navigator::refresh},
    {u"Zaznacz pozycję", -1, u"\u2022"},
    {u"Idź do znacznika", -1, u"\u2192"},
};

bool canModify(const TDataSet &table) {
    const auto *const ado = dynamic_cast<const TADODataSet *>(&table);
    return !ado || ado->LockType != TLockType::ReadOnly;
}

QString keyOf(const TDataSet &table) {
    const auto *const own = dynamic_cast<const RADOTable *>(&table);
    return own && own->FindField(own->PrimaryKeyField) ? own->PrimaryKeyField : QString();
}

// The same table of another firm has other rows.
QString databaseOf(const TDataSet &table) {
    const auto *const own = dynamic_cast<const RADOTable *>(&table);
    return own ? own->AConnectionString : QString();
}

// Shows when it has the keyboard.
class TNavButton : public QToolButton {
public:
    TNavButton(Navigator &navigator, Navigator::TNavigateBtnX FIndex)
        : QToolButton(&navigator), navigator(navigator), FIndex(FIndex) {}

protected:
    void paintEvent(QPaintEvent *event) override {
        QToolButton::paintEvent(event);
        if (!navigator.hasFocus() || navigator.FocusedButton != FIndex)
            return;
        const int further = isDown() ? 1 : 0;
        QPainter painter(this);
        painter.setPen(QPen(clBtnShadow(palette()), 1, Qt::DotLine));
        painter.drawRect(rect().adjusted(3, 3, -4, -4).translated(further, further));
    }

private:
    const Navigator &navigator;
    const Navigator::TNavigateBtnX FIndex;
};

} // namespace

TDBXNavigator::TDBXNavigator(QWidget *parent) : TableButtons(parent) {
    imageIndexes.fill(-1);
    for (int number = 0; number < buttonCount; ++number) {
        const auto index = TNavigateBtnX(number);
        const Kind &kind = kinds[number];
        auto *const button = new TNavButton(*this, index);
        add(*button, kind.hint.toString());
        if (kind.action >= 0)
            dress(*button, Button(kind.action));
        else
            button->setText(kind.sign.toString());
        if (index == nbxPrior || index == nbxNext)
            repeatWhileHeld(*button);
        connect(button, &QToolButton::pressed, this, [this, index] { focusButton(index); });
        connect(button, &QToolButton::clicked, this, [this, index, button] {
            if (!shielded([&] { BtnClick(index); }))
                button->setDown(false); // else it would fail again and again
        });
    }
    SetFlat(false);
    resize(241, 25);
    arrange();
    showState();
}

// --- What people do with the table

void TDBXNavigator::BtnClick(TNavigateBtnX Index) {
    if (DataSource() && DataSource()->State() != TDataSetState::Inactive) {
        bool StopAction = false, HoldButton = false;
        if (BeforeAction)
            BeforeAction(*this, Index, StopAction, HoldButton);
        buttons[Index]->setCheckable(HoldButton);
        buttons[Index]->setChecked(HoldButton);
        if (!StopAction && DataSource() && DataSource()->DataSet())
            act(Index);
    }
    if (OnClick)
        OnClick(*this, Index);
}

void TDBXNavigator::act(TNavigateBtnX button) {
    constexpr int yes = 1;
    TDataSet &table = *DataSource()->DataSet();
    switch (button) {
    case nbxRW:
        table.MoveBy(-FJump);
        break;
    case nbxFF:
        table.MoveBy(FJump);
        break;
    case nbxMark:
        markedTable = &table;
        markedDatabase = databaseOf(table);
        FBM = table.Bookmark();
        markKey = keyOf(table).isEmpty() ? Variant() : table.FieldByName(keyOf(table)).Value();
        showState();
        break;
    case nbxGoto:
        if (!table.GotoBookmark(FBM) && !markKey.isNull())
            table.Locate(keyOf(table), markKey);
        break;
    case nbxDelete: {
        const TDBXNavigator *const asking = this;
        if (ConfirmDelete &&
            sendWindowMessage(MainWindowHandle, confirmDeleteMessage, qint64(quintptr(&asking))) != yes)
            break;
        [[fallthrough]];
    }
    default:
        TableButtons::act(Button(kinds[button].action));
    }
}

void TDBXNavigator::showState() {
    const TDataSet *const table = linkedTable();
    const bool isChangeable = table && canModify(*table),
               isBrowsing = table && table->State() == TDataSetState::Browse;
    for (int number = nbxFirst; number <= nbxLast; ++number)
        buttons[size_t(number)]->setEnabled(canAct(number <= nbxPrior ? prior : next));
    for (int number = nbxInsert; number <= nbxRefresh; ++number)
        buttons[size_t(number)]->setEnabled(isChangeable && canAct(Button(kinds[number].action)));
    buttons[nbxMark]->setEnabled(isBrowsing);
    buttons[nbxGoto]->setEnabled(isBrowsing && table == markedTable && databaseOf(*table) == markedDatabase);
}

// --- How it looks

void TDBXNavigator::SetHints(const QStringList &hints) {
    for (int number = 0; number < buttonCount; ++number)
        buttons[size_t(number)]->setToolTip(kinds[number].hint.toString());
    InitHints(hints);
}

void TDBXNavigator::SetJump(int rows) {
    FJump = rows;
    QStringList hints(buttonCount); // an empty one is the usual
    hints[nbxRW] = u"%1 pozycji do tyłu"_s.arg(rows);
    hints[nbxFF] = u"%1 pozycji do przodu"_s.arg(rows);
    hints[nbxRefresh] = u"Odswież"_s;
    hints[nbxMark] = u"Ustaw znacznik"_s;
    SetHints(hints);
}

void TDBXNavigator::SetEnabledButtons(TButtonSet enabled) {
    for (size_t number = 0; number < buttons.size(); ++number)
        buttons[number]->setEnabled(enabled[number]);
}

void TDBXNavigator::SetVisibleButtons(TButtonSet shown) {
    FVisibleButtons = shown;
    for (size_t number = 0; number < buttons.size(); ++number)
        buttons[number]->setVisible(shown[number]);
    arrange();
}

void TDBXNavigator::SetFlat(bool isFlat) {
    for (QToolButton *button : buttons)
        button->setAutoRaise(isFlat);
}

void TDBXNavigator::SetImages(const QList<QImage> &images) {
    FImages = images;
    showsImages = !images.isEmpty();
    showImages();
}

void TDBXNavigator::SetImageIndex(TNavigateBtnX button, int image) {
    imageIndexes[button] = image;
    showImages();
}

void TDBXNavigator::showImages() {
    for (size_t number = 0; number < buttons.size(); ++number)
        if (const int image = imageIndexes[number]; image >= 0 && image < FImages.size()) {
            buttons[number]->setText({});
            buttons[number]->setIcon(QPixmap::fromImage(FImages[image]));
            buttons[number]->setIconSize(FImages[image].size());
            fitGlyph(*buttons[number]);
        }
}

// All visible buttons are equally wide. Where nothing else decides on its width, the navigator has no more
// than they need; else some are one pixel wider.
void TDBXNavigator::arrange() {
    const int Count = std::max(1, int(FVisibleButtons.count()));
    setMinimumSize(Count * MinBtnSize.width(), MinBtnSize.height());
    const QLayout *const layout = parentWidget() ? parentWidget()->layout() : nullptr;
    const bool isAligned = layout && layout->indexOf(this) >= 0;
    if (!isAligned)
        resize(width() / Count * Count, height());
    const int ButtonWidth = width() / Count, spare = width() % Count;
    int x = 0, T = Count / 2;
    for (size_t number = 0; number < buttons.size(); ++number) {
        if (!FVisibleButtons[number])
            continue;
        T -= spare;
        const int wider = T < 0 ? 1 : 0;
        T += wider * Count;
        buttons[number]->setGeometry(x, 0, ButtonWidth + wider, height());
        x += ButtonWidth + wider;
    }
}

void TDBXNavigator::resizeEvent(QResizeEvent *event) {
    TableButtons::resizeEvent(event);
    arrange();
}

// --- The keyboard

void TDBXNavigator::focusButton(TNavigateBtnX button) {
    buttons[FocusedButton]->update();
    FocusedButton = button;
    buttons[FocusedButton]->update();
    if (focusPolicy() & Qt::TabFocus && !hasFocus())
        setFocus();
}

void TDBXNavigator::moveFocus(int direction) {
    int number = FocusedButton + direction;
    while (number >= 0 && number < buttonCount && !FVisibleButtons[size_t(number)])
        number += direction;
    if (number >= 0 && number < buttonCount)
        focusButton(TNavigateBtnX(number));
}

void TDBXNavigator::keyPressEvent(QKeyEvent *event) {
    switch (event->key()) {
    case Qt::Key_Right:
        return moveFocus(1);
    case Qt::Key_Left:
        return moveFocus(-1);
    case Qt::Key_Space:
        if (FVisibleButtons[FocusedButton])
            buttons[FocusedButton]->click(); // a disabled one does nothing
        return;
    default:
        TableButtons::keyPressEvent(event);
    }
}

void TDBXNavigator::focusInEvent(QFocusEvent *event) {
    TableButtons::focusInEvent(event);
    buttons[FocusedButton]->update();
}

void TDBXNavigator::focusOutEvent(QFocusEvent *event) {
    TableButtons::focusOutEvent(event);
    buttons[FocusedButton]->update();
}
