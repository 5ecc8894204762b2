#pragma once

#include <QStringList>

// The body of the monthly information for the insured.
QStringList monthlyForm();
