#pragma once

#include "personnel/personnel_components.h"
#include "tables/rado_buffer.h"

#include <optional>

// An employee's education row, and the schooling that the law counts to his seniority for leave (SzkolaT).
// The level gives the years, the graduation date their place in time. The two are changed as one: a change of
// schooling leaves the education row in edit, and cancelling that row takes the change back.
class Education : public virtual PersonnelComponents {
public:
    Education();

    // Keeps the one schooling row in step with the education row; several rows are the user's own. A SzkT
    // without a master always gets a new row, which ends before the first employment when the graduation date
    // is missing. True when a row was written or deleted.
    bool CheckSzkolyT(RADOTable &WykT, RADOTable &SzkT, const QString &ImieNazwisko,
                      TDateTime DataZatrudnienia);

private:
    void bindSchooling();
    void levelChanged(int level);
    void refuseWithoutEducation(); // when its row can't be edited
    bool editEducation();
    void UpdateWyksztalcenieOkresDoUrlopu();
    void confirmYearsOfSchooling();
    void SaveSzkolaT();
    void ReloadSzkolaT();

    void WyksztalcenieTNewRecord();
    void WyksztalcenieTBeforePost();
    void WyksztalcenieTBeforeCancel();
    void WyksztalcenieTBeforeDelete();
    void SzkolaTNewRecord();
    void SzkolaTBeforePost();
    void SzkolaTBeforeDelete();

    std::optional<std::vector<RBuffer>> schoolingBefore; // as it was when the education row's change began
    bool deletingEducation = false;
};
