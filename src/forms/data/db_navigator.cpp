/*
 * Runs the actions of a table from a row of buttons and greys out those that it can't do now. A
 * click goes through BtnClick, which asks the handlers and the owner, to act, which calls the
 * table's method. News of the table comes back the other way: the data link calls showState, and
 * that asks canAct about each button. The navigator's buttons are found by their number, which is
 * also their value in Button.
 */
#include "forms/data/db_navigator.h"

#include "forms/controls/glyphs.h"
#include "forms/data/db_grid.h"
#include "platform/dataset/dataset.h"

#include <QStyle>

namespace {

// Indexed by Button, so the entries must stand in the order of that enum: erase is 5, and the
// sixth entry has Delete.
constexpr struct {
    QStringView hint, sign; // a sign where the style has no picture
    QStyle::StandardPixmap picture;
    void (TDataSet::*action)();
} looks[] = {
    {u"Pierwszy rekord", u"", QStyle::SP_MediaSkipBackward, &TDataSet::First},
    {u"Poprzedni rekord", u"", QStyle::SP_MediaSeekBackward, &TDataSet::Prior},
    {u"Następny rekord", u"", QStyle::SP_MediaSeekForward, &TDataSet::Next},
    {u"Ostatni rekord", u"", QStyle::SP_MediaSkipForward, &TDataSet::Last},
    {u"Dodaj rekord", u"+", {}, &TDataSet::Insert},
    {u"Usuń rekord", u"\u2212", {}, &TDataSet::Delete},
    {u"Edytuj rekord", u"\u270E", {}, &TDataSet::Edit},
    {u"Zapisz zmiany", u"\u2713", {}, &TDataSet::Post},
    {u"Anuluj zmiany", u"\u2717", {}, &TDataSet::Cancel},
    {u"Odśwież dane", u"", QStyle::SP_BrowserReload, &TDataSet::Refresh},
};

} // namespace

// Else the first letters for the new row would go wherever somebody has typed before.
void goToGrid(const QWidget &window, const TDataSet &table) {
    // Takes the first visible grid of this very table; without one the keyboard stays where it is.
    for (QAbstractScrollArea *area : window.findChildren<QAbstractScrollArea *>())
        if (auto *const grid = dynamic_cast<TRDBGrid *>(area);
            grid && grid->isVisible() && grid->OpenTable() == &table)
            return grid->setFocus();
}

// --- TableButtons

void TableButtons::SetDataSource(TDataSource *source) {
    TDataLink::SetDataSource(source);
    showState();
}

void TableButtons::add(QToolButton &button, const QString &hint) {
    button.setAutoRaise(true);
    // A click doesn't take the keyboard away from the control in which somebody is typing.
    button.setFocusPolicy(Qt::NoFocus);
    button.setToolTip(hint);
    buttons.push_back(&button);
}

void TableButtons::dress(QToolButton &button, Button action) {
    if (looks[action].sign.isEmpty())
        button.setIcon(button.style()->standardIcon(looks[action].picture));
    else
        button.setText(looks[action].sign.toString());
}

void TableButtons::InitHints(const QStringList &hints) {
    // The shorter list ends the loop, so there may be fewer hints than buttons, or more.
    for (size_t number = 0; number < std::min(buttons.size(), size_t(hints.size())); ++number)
        if (const QString &hint = hints[qsizetype(number)]; !hint.isEmpty())
            buttons[number]->setToolTip(hint);
}

QStringList TableButtons::Hints() const {
    QStringList hints;
    for (const QToolButton *button : buttons)
        hints += button->toolTip();
    return hints;
}

void TableButtons::fitParts(double factor) {
    if (showsImages)
        return; // they came in the size of the screen
    for (QToolButton *button : buttons)
        button->setIconSize(button->iconSize() * factor);
}

void TableButtons::act(Button action) {
    const auto change = looks[action].action;
    // Needs a source with a table, as nothing is checked here; BtnClick looks at the source and
    // its state first.
    TDataSet &table = *DataSource()->DataSet();
    (table.*change)();
    // Not reached when the insertion throws, so the keyboard moves only for a row that was begun.
    if (action == insert)
        goToGrid(*window(), table);
}

bool TableButtons::canAct(Button action) const {
    // Without an open table no button can act. Post and cancel need an edit under way and edit
    // needs none, so they are never on offer together; insert and refresh always are.
    const TDataSet *const table = linkedTable();
    if (!table || !table->Active())
        return false;
    switch (action) {
    case first:
    case prior:
        return !table->Bof();
    case next:
    case last:
        return !table->Eof();
    case erase:
        return !table->IsEmpty();
    case edit:
        return !table->Editing();
    case post:
    case cancel:
        return table->Editing();
    default:
        return true;
    }
}

// --- TRDBNavigator

TRDBNavigator::TRDBNavigator(QWidget *parent) : TableButtons(parent) {
    for (int number = 0; number < buttonCount; ++number) {
        auto *const button = new QToolButton(this);
        add(*button, looks[number].hint.toString());
        dress(*button, Button(number));
        // The number is captured by value, since the loop's variable is gone by the time of a
        // click. Exceptions must not leave a Qt slot, hence shielded.
        connect(button, &QToolButton::clicked, this,
                [this, number] { shielded([&] { BtnClick(Button(number)); }); });
    }
    showState();
}

void TRDBNavigator::SetEnabledButtons(Buttons chosen) {
    enabled = chosen;
    showState();
}

void TRDBNavigator::SetImages(const QList<QImage> &images) {
    showsImages = !images.isEmpty();
    for (qsizetype number = 0; number < std::min<qsizetype>(buttonCount, images.size()); ++number) {
        // Else the sign would stay as the button's text beside the image.
        buttons[size_t(number)]->setText({});
        showGlyph(*buttons[size_t(number)], ImageListToBitmap(images, int(number)));
    }
}

void TRDBNavigator::BtnClick(Button button) {
    constexpr int yes = 1;
    // With a closed table nothing is done, but OnClick still hears of the click.
    if (DataSource() && DataSource()->State() != TDataSetState::Inactive) {
        // A value left from earlier must not stop this click; the exchange below clears what
        // BeforeAction sets.
        StopAction = false;
        if (BeforeAction)
            BeforeAction(*this, button);
        if (std::exchange(StopAction, false))
            return;
        // Only erase asks. A refusal skips the action, not OnClick, whereas an exception from the
        // action skips both.
        if (button != erase || !ConfirmDelete || sendToOwner(*this, confirmDeleteMessage) == yes)
            act(button);
    }
    if (OnClick)
        OnClick(*this, button);
}

void TRDBNavigator::showState() {
    for (int number = 0; number < buttonCount; ++number)
        buttons[size_t(number)]->setEnabled(enabled[size_t(number)] && canAct(Button(number)));
}

void TRDBNavigator::resizeEvent(QResizeEvent *event) {
    QWidget::resizeEvent(event);
    for (int number = 0; number < buttonCount; ++number) {
        // Both edges are computed from the whole width, so rounding leaves no gaps: at 105 pixels
        // the edges are 0, 10, 21, 31, and the buttons 10 or 11 wide.
        const int left = width() * number / buttonCount, right = width() * (number + 1) / buttonCount;
        buttons[size_t(number)]->setGeometry(left, 0, right - left, height());
    }
}
