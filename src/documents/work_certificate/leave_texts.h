#pragma once

#include <QString>

// How certificates of work write amounts of leave.

QString daysText(int days);   // "1 dzień", "14 dni (2 tygodnie)"
QString partsText(int parts); // "1 części", "3 częściach"; as a leave has at least one part
