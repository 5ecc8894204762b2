#pragma once

#include "forms/control.h"
#include "forms/on_screen.h"
#include "platform/ado/ado_query.h"
#include "platform/system/window_messages.h"

// Controls for the one row of a table in memory, on a window that hears of their keys.
class OnTable : public OnScreen {
protected:
    OnTable() {
        setHandle(window, registerWindow([this](int message, qint64 key, qint64) {
                      if (message == keyMessage)
                          handedOn += int(key);
                      return 0;
                  }));
    }
    ~OnTable() override { unregisterWindow(handleOf(window)); }

    void openWithRow() { // once it has its fields
        table.Open();
        table.Append();
        table.Post();
        source.SetDataSet(&table);
    }
    template <typename Control>
    Control &bound(Control *control, const QString &field) {
        control->FDataLink.SetFieldName(field);
        control->FDataLink.SetDataSource(&source);
        return shown(std::unique_ptr<Control>(control));
    }

    TADOQuery table;
    TDataSource source;
    QList<int> handedOn;
};
