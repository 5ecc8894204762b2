#include "payroll/explanations/explanation_text.h"

#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

#include <cmath>

void ExplanationText::amount(const QString &key, double value) { DWM(key, formatAmount(value)); }

void ExplanationText::amount(const QString &key, Money value) { DWM(key, formatAmount(value)); }

void ExplanationText::whole(const QString &key, double value) {
    DWM(key, QString::number(std::llrint(value)));
}

void ExplanationText::month(const QString &key, int month) { DWM(key, monthName(month)); }
