#pragma once

#include "forms/controls/check_combo_edit.h"
#include "forms/data/field_link.h"

// A set of options in a field of the current row. People change it in the list only, which stays open until
// they close it. Checking an option unchecks those of other groups.
class TRDBCheckComboEdit : public TRCheckComboEdit, public FieldControl {
public:
    explicit TRDBCheckComboEdit(QWidget *parent = nullptr);

    QStringList ListaGroups; // the number of each option's group
    void takeGiven() override;

    struct Link : TFieldDataLink {
        explicit Link(TRDBCheckComboEdit &edit) : edit(edit) {}
        void UpdateRecord() override;
        TRDBCheckComboEdit &edit;
    } FDataLink{*this};

protected:
    QWidget *containerOfList() const override { return parentWidget(); }
    QRect placeOfList(int rowHeight, int rowCount) const override;
    void toggle(int option) override;
    void takeText() override;
    void listLeft() override { takeText(); }

    void mousePressEvent(QMouseEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
};
