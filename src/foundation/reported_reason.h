#pragma once

#include <QString>

// For work that began by clearing the last error: what a rule reported before it aborted silently stands in
// the place of "Operation aborted".
QString reasonLeftByRule(const QString &text);
