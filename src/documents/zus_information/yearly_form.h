#pragma once

#include <QStringList>

// The body of the yearly information for the insured: whatever its pages may show, of which each has a part.
QStringList yearlyForm();
