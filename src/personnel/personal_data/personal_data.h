#pragma once

#include "personnel/personnel_components.h"

// The identity of an employee or candidate: numbers, birth, sex, marital status, documents.
class PersonalData : public virtual PersonnelComponents {
public:
    PersonalData();

    // What disagrees in the current row, behind an empty line; empty when nothing does.
    QString valCheckPesel() const;
    QString valCheckPlec() const;

private:
    void PracDaneTBeforeOpen();
    void PracDaneTNewRecord();
    void PracDaneTBeforePost();
    void PracDaneTAfterScroll();
    void PracDaneTPESELValidate();
    void PracDaneTPESELChange();
    void PracDaneTDataurodzeniaChange();
    void PracDaneTPeChange();
};
