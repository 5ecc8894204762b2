#pragma once

class RADOTable;

// The server numbered assessments once. Now the program does, as their grades are stored before they are: the
// rows keep their keys, and the column becomes a plain one.
void numberAssessmentsByProgram(RADOTable &assessments);
