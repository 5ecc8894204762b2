#pragma once

#include "forms/control.h"
#include "platform/dataset/data_source.h"

#include <QPlainTextEdit>

// A long text of the current row, for reading and writing.
class TDBMemo : public QPlainTextEdit, private TDataLink {
public:
    explicit TDBMemo(QWidget *parent = nullptr);

    using TDataLink::DataSource;
    void SetDataSource(TDataSource *source);
    QString DataField() const { return field; }
    void SetDataField(const QString &name);
    bool ReadOnly() const { return isReadOnlyForUsers; }
    void SetReadOnly(bool isReadOnly);

protected:
    void DataChanged(TDataChange change, TField *changed) override;
    void UpdateRecord() override { store(); }
    void StateChanged() override {
        if (!isTyped)
            showField(); // the table was opened or closed
    }
    void focusOutEvent(QFocusEvent *event) override;

private:
    TField *shownField() const;
    void showField();
    void beginEdit();
    void store();

    QString field;
    bool isReadOnlyForUsers = false;
    bool isShowing = false; // the row's text is being shown: nobody has typed it
    bool isTyped = false;   // the row doesn't know the text yet
};
