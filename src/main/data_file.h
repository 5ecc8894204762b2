#pragma once

#include <QStringList>

#include <vector>

// The rows of one of the long lists in data/, each cut at its tabs. A line that begins with "#" is a comment.
std::vector<QStringList> rowsOfDataFile(const QString &name);
