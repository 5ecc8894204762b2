#pragma once

#include "forms/control.h"

#include <QLineEdit>

class ArrowButton;
class QListWidget;

// A set of options as a short text: the codes of those that are checked ("AC"), or a mark for each option
// ("*-*"). They are checked in a list that drops down, or by typing their codes.
class TRCheckComboEdit : public QLineEdit, public FittedControl {
public:
    explicit TRCheckComboEdit(QWidget *parent = nullptr);
    ~TRCheckComboEdit() override;

    // For each option, in the same order. An option without a text is not in the list, and keeps its mark.
    QStringList ListaItems, ListaChars, ListaIdents;
    QStringList ListaEnabled; // "0" for one that can't be changed

    bool Asterisks = false;    // marks in place of codes
    bool AutoDropDown = false; // ButtonClick opens the list

    void ButtonClick();
    void VirtualClick();       // opens and closes the list
    void VirtualChange();      // brings a typed text into the order of the options
    QString GetIdentsString(); // of the checked options: "10,30"
    bool ListaOn() const;

    QListWidget &CreateLista(); // the list, made when it is first needed
    NotifyEvent OnChange;

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

    virtual QWidget *containerOfList() const;
    virtual QRect placeOfList(int rowHeight, int rowCount) const; // there
    virtual void toggle(int option);
    virtual void takeText(); // from the list
    virtual void listLeft(); // another control has got the keyboard

    bool checksAllWithShift = true; // a click in the list

    void checkByText();
    QString composedText() const;
    bool isChecked(int option) const { return checked.value(option, false); }
    void setChecked(int option, bool isOn);
    int optionCount() const { return int(std::min(ListaItems.size(), ListaChars.size())); }

private:
    void closeList();
    bool canChange(int option) const { return ListaEnabled.value(option) != u"0"; }
    bool filterList(QEvent &event);

    QList<bool> checked;
    QListWidget *Lista = nullptr; // the window may free it
    ArrowButton *const dropButton;
};
