#pragma once

class RADOTable;

// Fixed conditions that are written otherwise for servers without a Boolean type, where true is -1.

void findCurrentOnEveryServer(RADOTable &employments);
void filterMonthsByServer(RADOTable &monthsOfOpeningBalance); // DB2 shows those after the balance's date too
