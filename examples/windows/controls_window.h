#pragma once

#include "forms/x_form.h"

// Every control of the product.
class ControlsWindow : public TXForm {
public:
    ControlsWindow();

private:
    void place(const QString &name, const QString &label, QWidget &control);

    int top = 12;
};
