#pragma once

#include <QLabel>

// Tells name and place of a control beside the mouse while a user moves or sizes it.
class TfrmHint {
public:
    ~TfrmHint();

    void ShowCtrlHint(const QString &text, bool isMoving = false); // with the cursor for moving
    void HideCtrlHint();

private:
    void setMoveCursor(bool isOn);

    std::unique_ptr<QLabel> label; // made when first needed
    bool hasMoveCursor = false;
};
