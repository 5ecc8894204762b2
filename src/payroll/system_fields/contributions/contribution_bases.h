#pragma once

#include "personnel/pay_answers/civil_answers.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

class TCompiler;
struct TSourceData;

// From which pay the contributions are computed. Masks are letters of a component's Kod_WPN, as bits of
// ContributionBase.

// What of the components is not counted for days without pay: of those marked X for absences, of those marked
// Y for sickness.
double payLeftOut(const TCompiler &compiler, int mask);

// What counts towards the yearly limit of the pension base: the employee's other positions since January, and
// from elsewhere what other employers have told, and the opening balance.
Money pensionBaseOfYear(const TSourceData &source);
Money pensionBaseFromElsewhere(int employee, TDateTime day);

// What of the firm's payment to a pension programme (TFilar3) is above the share of the average wage that is
// free of contributions: of the firm's own, or else of the country's. The funds take that wage in whole
// złoty.
enum class AverageWage { exact, whole };
double freePensionProgramme(AverageWage wage);
double pensionProgrammeExcess(const TCompiler &compiler, AverageWage wage);

// Components with any of the letters, leave pay and the like, without pay for days of sickness.
double componentBase(const TCompiler &compiler, int mask, AverageWage wage);

// The Labour Fund and the guarantee fund get nothing for employees above an age.
bool isYoungEnoughForFunds(TDateTime day);

double civilContractAmount(const TCompiler &compiler); // also where only a part of it is insured
bool civilContractsPayZUS(const TCompiler &compiler);
bool civilContractsPayHealth(const TCompiler &compiler);

// The position pays anything that is insured against sickness or accidents: leave pay, components with the
// letter, or a civil contract by its term or by the list's field for that.
bool isInsuredBy(const TCompiler &compiler, int letter, umzldzOps term, int field);

// On which limits of contributions rest.
double forecastAverageWage();
