#pragma once

#include <QString>

class TDataSet;

// What a firm begins with, in this program and in the sibling programs that share its row. Each takes any
// dataset over a table FIRM, in edit or insert state. Only the first needs all of its columns to be there.

void firmaSetPlatnikFields(TDataSet &Dataset, bool aSetOnlyIfNull); // payroll
void firmaSetFakturyFields(TDataSet &Dataset, bool aSetOnlyIfNull); // invoicing
void firmaSetFKFields(TDataSet &Dataset, bool aSetOnlyIfNull);      // bookkeeping
// ProgramName: the sibling whose row it is, "FK" or "Fak"; empty for the host's own.
void firmaSetCommonFields(TDataSet &Dataset, const QString &ProgramName);

void setDefaultsOfNewFirm(TDataSet &firm); // all of them

namespace MainVar {
inline bool mainFaktury = false; // the host is the invoicing program
}
