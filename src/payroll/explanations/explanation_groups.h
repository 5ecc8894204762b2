#pragma once

class ExplanationText;
class QString;
struct TSourceData;

// The parts of an explanation, in their order. Each writes what the last run of the interpreter has left.

void explainContributionsAndTax(ExplanationText &text, const TSourceData &Source);
void explainComponents(ExplanationText &text, const TSourceData &Source);
void explainLeavePay(ExplanationText &text, const TSourceData &Source);
void explainLeavePayOfCurrentMonth(ExplanationText &text, const TSourceData &Source);
void explainLeaveEquivalent(ExplanationText &text, const TSourceData &Source);
void explainMiddleClassRelief(ExplanationText &text, const TSourceData &Source);
void explainDaysAndHours(ExplanationText &text, const TSourceData &Source);
void explainTemporaryWork(ExplanationText &text, const TSourceData &Source);
void explainPosting(ExplanationText &text, const TSourceData &Source, const QString &currency);
