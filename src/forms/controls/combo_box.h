#pragma once

#include "forms/control.h"

#include <QComboBox>

class QListView;

// A drop-down list that may hold a value for each text. Opened with Shift held, it shows only the items that
// contain what is typed.
class TRComboBox : public QComboBox, public FittedControl {
public:
    explicit TRComboBox(QWidget *parent = nullptr);

    // Values may be fewer or none.
    void SetItems(const QStringList &items, const QStringList &values = {});
    QStringList Items() const;                        // all of them
    QStringList ShownItems() const;                   // those that the typed text has left in the list
    int GetIndexByValue(const QString &AValue) const; // -1 for an unknown one

    void ShowDropDown(); // by program; nothing while Shift is held

    QStringList Values;
    bool ListOnly = false;    // for whoever uses the control
    bool DroppedDown = false; // the list is down
    NotifyEvent OnBeforeDropDown, OnDropDown, OnCloseUp, OnChange;

protected:
    void showPopup() override;
    void wheelEvent(QWheelEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

    bool filtersWithShift = true;

private:
    QListView &list() const;
    void filterBy(const QString &typed);
    void closed();

    bool FAllowFilter = false;
};
