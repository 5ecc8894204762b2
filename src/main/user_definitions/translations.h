#pragma once

#include "main/main_components.h"

// Texts of the interface as users translate them, and the languages in which they print documents.
class Translations : public virtual MainComponents {
public:
    Translations();

private:
    void LangSetTBeforePost();

    QString OldLangNative; // the translation before the edit
};
