#pragma once

#include "worktime/cards/contract_days.h"

#include <QString>

#include <vector>

// The absences of its month that a position knew when it was computed (X_Nieobecnosci): a letter for each
// day.

struct TSourceData;
WholeDays daysKnownTo(const TSourceData &position);

bool isWorked(QChar day); // also one on which an absence was only planned
bool isAbsence(QChar day);
bool isOnlyPlanned(QChar day);
bool lacksHours(QChar day); // either of them: pay by the hour leaves both out
bool isEmployed(QChar day);
int codeOf(QChar day);                         // work for a note that isn't on the lists, too
enum class PaidAs { work, sickness, nothing }; // leave is paid like work
PaidAs paidAs(QChar day);
QString absencesKnownNow(WholeDays period);
// By which a position is judged that has paid the days. What is only planned since changes nothing yet: such
// days count as worked, though the cards have no hours for them.
QString absencesInForce(const QString &known, QString now);
double hoursOnlyPlanned(WholeDays wagePeriod, TDateTime first, const QString &inForce);
QString daysOfWork(qsizetype count); // without any
// Earlier versions stored only who has settled an absence. What nobody has yet was learnt late.
QString knownToEarlierVersion(WholeDays period, int position);

// The column also has the first day. Without days where the position was computed for another month, and its
// list has moved since.
QString textOf(TDateTime from, const QString &days);
QString daysIn(const QString &text, TDateTime from);

bool haveAbsencesChanged(const QString &known, const QString &now);
// The nominal hours of days in the wage period that were paid as worked. First: the day of the first letter.
double hoursLearntLate(WholeDays wagePeriod, TDateTime first, const QString &known, const QString &now);

// The lists that have paid the day as an absence, the latest last.
struct PaidAbsence {
    QString list; // its number
    bool isClosed = false;
};
std::vector<PaidAbsence> listsThatKnow(int employment, TDateTime day);
