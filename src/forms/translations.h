#pragma once

#include "forms/x_form.h"

// Windows are designed in Polish. With another language of the interface, each keeps the texts of its
// controls in that language's table, where translators or a web service fill in the translations, and shows
// them.

// Whether that is so with this window.
bool isTranslated(const TXForm &form);

// Adds the texts that the table lacks and, where the user wants that, has them translated. A translation that
// is there is never replaced.
void CreateLanguage(TXForm &form);
// Puts the translations on the window, or the designed texts back.
void ActivateLanguage(TXForm &form, bool fromSource = false);

class FormLanguage : public FormTopic {
public:
    explicit FormLanguage(TXForm &form);

    void showing() override;
    void reshown() override { ActivateLanguage(form); }
};
