#pragma once

#include "documents/engine/tags.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <optional>

// Amounts in texts: with or without separated thousands.
std::optional<Money> readAmount(QString text);
QString currencyText(Money amount); // "1 234,56"
QString dateText(TDateTime date);   // nothing for none
// Nothing for a text that is no amount. A currency sign and markup are passed over.
QString AmountInWords(QString text);
// Values that are no numbers are left out.
Money SumLoopValues(const std::vector<TagText> &values);

// What stands for a tag with the text behind it, such as "$Dużymi", and how much of that text belongs to it.
struct ModifiedTag {
    TagText value;
    qsizetype length = 0;
};
ModifiedTag modifiedTag(QStringView behind, const TagText &value, const std::vector<TagText> &loopValues);
