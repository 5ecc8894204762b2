#pragma once

#include "forms/x_form.h"

// The firm's employees, and the way to the other windows.
class MainWindow : public TXForm {
public:
    MainWindow();
    ~MainWindow() override;
};
