#pragma once

#include "hr/administration_components.h"

// Periodic assessments, in which a superior and the employee himself grade the employee's qualifications.
// The marks are stored scrambled, so that they can't be read off the server.
class Assessments : public virtual AdministrationComponents {
public:
    Assessments();

    // Both work on an assessment only while it is being edited or inserted, and never post it.
    void CountOceny();                            // its results, from its grades
    void WypelnijKwalifikacjeStanowiskoweOceny(); // makes its rows fit the employee's position on its day

private:
    void bindGrades();
    void OcenaTNewRecord();
    void OcenaTBeforePost();
    void OcenaTBeforeCancel();
    void deleteGrades(int assessment);
    void dropOutdatedGrades(int assessment);
    void takeBackGrades(int assessment); // that its new day has brought
    void showGrades() const;

    int firstNewGrade = 0; // of those that go when the edit is cancelled; 0: its day has not changed
};
