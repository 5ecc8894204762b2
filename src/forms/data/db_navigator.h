#pragma once

#include "forms/control.h"
#include "platform/dataset/data_source.h"

#include <QToolButton>

#include <bitset>
#include <vector>

// Buttons over a table, which offer what it can do now.
class TableButtons : public QWidget, public FittedControl, private TDataLink {
public:
    enum Button { first, prior, next, last, insert, erase, edit, post, cancel, refresh };

    using TDataLink::DataSource;
    using TDataLink::linkedTable;
    void SetDataSource(TDataSource *source);

    void InitHints(const QStringList &hints); // an empty one keeps the usual
    QStringList Hints() const;

    void fitParts(double factor) override;

protected:
    using QWidget::QWidget;

    void add(QToolButton &button, const QString &hint);
    static void dress(QToolButton &button, Button action); // as long as nobody gives it an image
    void act(Button action); // in the table. Who adds a row gets the keyboard in its grid
    bool canAct(Button action) const;
    virtual void showState() = 0;

    std::vector<QToolButton *> buttons;
    bool showsImages = false;

private:
    void DataChanged(TDataChange, TField *) override { showState(); }
    void StateChanged() override { showState(); }
};

// The buttons with which people go through the rows of a table and change them.
class TRDBNavigator : public TableButtons {
public:
    static constexpr int buttonCount = refresh + 1;
    using Buttons = std::bitset<buttonCount>;

    explicit TRDBNavigator(QWidget *parent = nullptr);

    void SetEnabledButtons(Buttons buttons); // the others stay grey whatever the table's state
    void SetImages(const QList<QImage> &images);

    void BtnClick(Button button);

    using ButtonEvent = std::function<void(TRDBNavigator &Sender, Button button)>;
    ButtonEvent BeforeAction, OnClick;
    bool StopAction = false;   // set by BeforeAction: neither the action nor OnClick follows
    bool ConfirmDelete = true; // the window is asked first, and must answer 1

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    void showState() override;

    Buttons enabled = Buttons().set();
};
