#pragma once

// The minutes above the norm of a settlement period are noted on the card of its last month. Where they were
// counted before the card month was stored, they are counted anew.
void renewOvertimeOfPeriod();
