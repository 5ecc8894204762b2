#pragma once

#include <QStringView>

#include <vector>

// The codes that a new component of a kind (Kod_RSK) starts with, by column; none for an unknown kind.
std::vector<std::pair<QStringView, int>> defaultCodesOfKind(int kind);
