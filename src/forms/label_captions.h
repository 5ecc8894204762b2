#pragma once

#include "forms/x_form.h"

// Users type captions of their own over labels.
class LabelCaptions : public FormTopic {
public:
    using FormTopic::FormTopic;

    void showing() override;
    void reshown() override { showing(); }

private:
    void ActivateLabels();
};

// Without a connection to the common database a window shows what was designed.
bool canReadCommonDatabase();
// The caption that a user has given the label of that form, else the designed one.
QString GetLabelFromDB(const QString &Section, const QString &key, const QString &DefName);
