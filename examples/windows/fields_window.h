#pragma once

#include "forms/x_form.h"
#include "platform/dataset/data_source.h"

class QLabel;

// The system fields of the pay lists, and beside them the parameters of the current one.
class FieldsWindow : public TXForm {
public:
    FieldsWindow();
    ~FieldsWindow() override;

protected:
    void DoShow() override;

private:
    void showParameters();

    TDataSource fields;
    QWidget *const parameters;
    QLabel *const name;
};
