#pragma once

#include "forms/controls/combo_box.h"
#include "forms/data/field_link.h"

// Combo boxes of the earlier windows. HouseStyle paints their button. Unlike the newer ones they open also
// while the user moves or sizes them, but then no event of theirs happens, and Shift changes nothing.

// Its list is as long as the window has room below it.
class RComboBox : public TRComboBox {
public:
    explicit RComboBox(QWidget *parent = nullptr) : TRComboBox(parent) { filtersWithShift = false; }
    void showPopup() override;
};

// For a field of the current row. It tells its window of the keys.
class RDBComboBox : public TRComboBox, public FieldControl {
public:
    explicit RDBComboBox(QWidget *parent = nullptr);
    void SetItems(const QStringList &items, const QStringList &values = {});
    void showPopup() override;
    void takeGiven() override { enter(FDataLink); }

    struct Link : TFieldDataLink {
        explicit Link(RDBComboBox &combo) : combo(combo) {}
        void DataChanged(TDataChange Change, TField *Field) override;
        RDBComboBox &combo;
    } FDataLink{*this};

    using TMouseEvent = std::function<void(QObject &Sender, const QMouseEvent &Mouse)>;
    TMouseEvent FOnMouseDown, FOnMouseUp; // for the window's own use

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void tell(const TMouseEvent &handler, const QMouseEvent &mouse);
};
