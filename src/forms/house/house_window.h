#pragma once

#include "forms/x_form.h"

struct Edition;

// What the windows of the earlier product line have beyond the others: a frame and caption of their own, a
// colour that an administrator chooses for each window, and his keys.
class HouseWindow : public FormTopic {
public:
    using FormTopic::FormTopic;

    void showing() override;
    void reshown() override;
    bool watch(QWidget &control, QEvent &event) override;

private:
    bool FormKeyDown(const QKeyEvent &event);
    void SetFormColor(); // as it is stored
    void applyColour();
    void chooseColour();
    void forgetColour();
    void copyParameters(); // what has been entered, as text

    int FormColor = 0;
    bool hasFrame = false;
};

// A desktop program with the earlier windows makes its edition by this. Its style is HouseStyle.
Edition withHouseWindows(Edition edition);
