#pragma once

#include "forms/control.h"
#include "forms/data/field_link.h"

#include <QPlainTextEdit>

// A long text of the current row, for reading and writing.
class TDBMemo : public QPlainTextEdit {
public:
    explicit TDBMemo(QWidget *parent = nullptr);

    TFieldDataLink FDataLink;

protected:
    void focusOutEvent(QFocusEvent *event) override;

private:
    bool isShowing = false; // the row's text is being shown: nobody has typed it
};
