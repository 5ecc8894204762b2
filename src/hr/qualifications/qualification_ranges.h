#pragma once

// What the library of qualifications allows. Each throws the reason for a refusal. A qualification that is
// unknown allows everything, and so does an end of a range that is 0.

void checkGrade(int qualification, int grade);
void checkGradeOnScale(int qualification, int grade); // from 0 to 10, whatever the qualification's own range
void checkRank(int qualification, int rank);          // a priority as it is stored: one less than shown

int lowestRank(int qualification); // as it is stored; -1 without a range
