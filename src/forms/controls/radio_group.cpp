/*
 * Keeps a row of radio buttons in step with a list of texts and lays them out in columns. The
 * place of a button in the vector is its item's index.
 */
#include "forms/controls/radio_group.h"

void TRadioGroup::SetItems(const QStringList &items) {
    for (QRadioButton *button : std::exchange(buttons, {}))
        delete button;
    for (const QString &item : items) {
        buttons.push_back(new QRadioButton(item, this));
        // A child added to a parent that is already visible stays hidden until it is shown.
        buttons.back()->show();
    }
    // No event has come; this only lays out the new buttons.
    resizeEvent(nullptr);
}

int TRadioGroup::ItemIndex() const {
    const auto chosen = std::ranges::find_if(buttons, &QRadioButton::isChecked);
    return chosen == buttons.end() ? -1 : int(chosen - buttons.begin());
}

void TRadioGroup::SetItemIndex(int index) {
    for (QRadioButton *button : buttons) {
        button->setAutoExclusive(false); // else the last one can't be taken back
        // The index counts down and is 0 at the wanted button. With -1 or one too great, none is
        // checked.
        button->setChecked(index-- == 0);
        button->setAutoExclusive(true);
    }
}

// The options run down each column, below the caption.
void TRadioGroup::resizeEvent(QResizeEvent *event) {
    if (event)
        QGroupBox::resizeEvent(event);
    const QRect inside = contentsRect();
    // Five options in two columns need three rows: 0 to 2 stand in the first column, 3 and 4 in
    // the second.
    const int options = int(buttons.size()), columns = std::clamp(Columns, 1, std::max(1, options)),
              rows = (options + columns - 1) / columns;
    constexpr int side = 8;
    for (int option = 0; option < options; ++option) {
        const int wide = (inside.width() - 2 * side) / columns, high = inside.height() / std::max(1, rows);
        buttons[size_t(option)]->setGeometry(inside.x() + side + option / rows * wide,
                                             inside.y() + option % rows * high, wide, high);
    }
}
