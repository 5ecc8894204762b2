#pragma once

#include "platform/system/date_time.h"

#include <vector>

class RADOTable;

// A civil contract notes whether its contractor is employed as its work begins. His hiring or leaving may be
// entered only afterwards, so these notes follow the days of his employments. What people had noted otherwise
// stays.
class OwnEmployeeNotes {
public:
    explicit OwnEmployeeNotes(int employee); // before an employment gets other days
    void follow() const;                     // afterwards

private:
    struct Note {
        bool isMandate, isOwn;
        int contract;
        TDateTime start;
    };
    int employee;
    std::vector<Note> notes;
};

// For a contract that is being entered, by the first day of its work. Its post looks again: a colleague may
// have entered the hiring meanwhile.
bool proposeOwnEmployee(const RADOTable &contract);
void renewProposedNote(RADOTable &contract);
