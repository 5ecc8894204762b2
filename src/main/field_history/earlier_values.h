#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <functional>

class TField;

using TakeEarlierValue = std::function<void(TDateTime from, TDateTime to, const QString &text)>;

// Each value that the field's record had there before the present one, by its beginning. While DM keeps
// histories they come from the same rows as its own answers.
void forEachEarlierValue(const TField &field, const TakeEarlierValue &take);
