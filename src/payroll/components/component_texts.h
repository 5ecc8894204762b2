#pragma once

#include "payroll/pay_definition_components.h"

// How the codes and formulas of a pay component are shown and entered.
class ComponentTexts : public virtual PayDefinitionComponents {
public:
    ComponentTexts();

    QString Zamien_na_numery(const QString &str_in); // the stored form of a formula written with names

private:
    void showListCodes();
    void showLetters();
    void showFormulas();
};
