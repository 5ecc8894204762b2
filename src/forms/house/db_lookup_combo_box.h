#pragma once

#include "forms/data/lookup_combo_box.h"

class TDozirButton;

// The lookup list of the earlier windows. Below the open list stands a button for the dictionary window.
// However the list closes, the field takes the item that is marked in it.
class RDBLookupComboBox : public TRDBLookupComboBox {
public:
    explicit RDBLookupComboBox(QWidget *parent);
    ~RDBLookupComboBox() override;

    bool Kartoteka = true; // the button is shown. OnKartotekaClick may answer 0, which clears the field.
    NotifyEvent OnBeforeDropDown, OnDropDownR;
    NotifyEvent OnCloseUpR; // while the button is still there

    void NullifyKeyField();
    void showPopup() override;

protected:
    void DataChanged(TDataChange Change, TField *Field) override;
    void tellOfReading(RADOTable &) override {} // each opening is told
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void tellHost(int message) const;
    void showDictionaryButton();
    void closed();
    bool answer(const QKeyEvent &key, bool isOpen);
    bool isForDictionaryButton(const QMouseEvent &mouse);
    void pressDropDownButton(const QMouseEvent &mouse);

    TDozirButton *KartotekaPanel = nullptr; // on the window
    bool AltPressed = false;                // at the last press of the mouse: the list stays shut
    bool isOfAnotherRow = false;            // what is marked in the list
};
