#pragma once

#include <QStringList>

#include <vector>

// The rows of one of the long lists in data/, each cut at its tabs.
std::vector<QStringList> rowsOfDataFile(const QString &name);
