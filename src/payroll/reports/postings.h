#pragma once

#include "payroll/pay_definition_components.h"

// Definitions of how pay is posted to accounts: numbered lines, each for a system field or a pay component.
class Postings : public virtual PayDefinitionComponents {
public:
    Postings();

private:
    void PozDekrTBeforePost();
    void renumberLines();
    void storeLines();

    QString nameBeforeEdit;
    int PozDekrBeforeInsert = 0; // the number of the line after which a new one goes
};
