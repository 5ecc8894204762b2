#pragma once

#include "forms/control.h"

#include <QGroupBox>
#include <QRadioButton>

// Options of which one is chosen, in columns.
class TRadioGroup : public QGroupBox, public FittedControl {
public:
    explicit TRadioGroup(QWidget *parent = nullptr) : QGroupBox(parent) {}

    void SetItems(const QStringList &items);
    int ItemIndex() const; // -1 while none is chosen
    void SetItemIndex(int index);

    int Columns = 1;

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    std::vector<QRadioButton *> buttons;
};
