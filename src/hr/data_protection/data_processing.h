#pragma once

#include "hr/administration_components.h"

// What the company does with personal data: who gets which, by whose authority, and where one was missing.
class DataProcessing : public virtual AdministrationComponents {
public:
    DataProcessing();

private:
    void RodoDokumentyTBeforePost();
    void RodoDokumentyAllTBeforePost();
    void recordBreach(const TDataSet &entry, const QString &remarks);
};
