#pragma once

#include "forms/x_form.h"

class QAction;

// How often each user chooses the items of the main window's menus.
class MenuStatistics : public FormTopic {
public:
    using FormTopic::FormTopic;

    void showing() override;

private:
    bool isCounting = false;

    static void count(const QAction &item);
};
