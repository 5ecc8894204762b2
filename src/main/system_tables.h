#pragma once

#include "main/main_components.h"

// The tables of the common database that the library keeps in shape by itself, the translations among them.
// Languages: 1 English, 2 German, 3 French, 4 Russian, 5 Czech; Polish, 0, has no table.
class SystemTables : public virtual MainComponents {
public:
    SystemTables();

    void CreateNewTables();
    void CreateNewTables_LangInit(quint8 LanguageIde);
    // Reads the language's script anew. What users translated themselves wins over it; machine translations
    // stay where it has no text.
    void CreateLangTable(quint8 LanguageIde);
    void readTranslations(); // of all languages whose scripts lie beside the program

private:
    void upgradeControls();
    bool chooseLanguage(quint8 LanguageIde); // points LangInitT at its table; false for none
};
