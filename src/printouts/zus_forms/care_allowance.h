#pragma once

#include "platform/system/date_time.h"

#include <QString>

// Applications for care allowance: Z-15A for a child, Z-15B for another member of the family. Each page is a
// file of its own, filled with the current employee, family member and bank account; the rest is written by
// hand.

void FillZ15aPage1(const QString &path);
void FillZ15aPage2(const QString &path);
void FillZ15aPage3(const QString &path);
void FillZ15aPage4(const QString &path);

void FillZ15bPage1(const QString &path);
void FillZ15bPage2(const QString &path);
void FillZ15bPage3(const QString &path);
void FillZ15bPage4(const QString &path);

// Whether the applicant must say if he lives with the child: only from the 14th birthday on. A child whose
// birth date isn't known is asked about too.
bool isFourteen(TDateTime born, TDateTime today);
