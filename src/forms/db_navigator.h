#pragma once

#include "forms/control.h"
#include "platform/dataset/data_source.h"

#include <QToolButton>

#include <array>
#include <bitset>

// The buttons with which people go through the rows of a table and change them.
class TRDBNavigator : public QWidget, public FittedControl, private TDataLink {
public:
    enum Button { first, prior, next, last, insert, erase, edit, post, cancel, refresh };
    static constexpr int buttonCount = refresh + 1;
    using Buttons = std::bitset<buttonCount>;

    explicit TRDBNavigator(QWidget *parent = nullptr);

    using TDataLink::DataSource;
    void SetDataSource(TDataSource *source);

    void SetEnabledButtons(Buttons buttons); // the others stay grey whatever the table's state
    void SetImages(const QList<QImage> &images);
    void InitHints(const QStringList &hints); // an empty one keeps the usual
    QStringList Hints() const;

    void BtnClick(Button button);

    using ButtonEvent = std::function<void(TRDBNavigator &Sender, Button button)>;
    ButtonEvent BeforeAction, OnClick;
    bool StopAction = false;   // set by BeforeAction: neither the action nor OnClick follows
    bool ConfirmDelete = true; // the window is asked first, and must answer 1

    void fitParts(double factor) override;

protected:
    void DataChanged(TDataChange, TField *) override { showState(); }
    void StateChanged() override { showState(); }
    void resizeEvent(QResizeEvent *event) override;

private:
    void act(Button button);
    void showState();
    bool canAct(Button button) const;

    std::array<QToolButton, buttonCount> buttons;
    Buttons enabled = Buttons().set();
    bool showsImages = false;
};
