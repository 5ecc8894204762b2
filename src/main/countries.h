#pragma once

#include <QString>

#include <vector>

struct Country {
    QString code;
    QString name; // at most 40 characters
};

// In the order in which KRAJE gets them: databases made by earlier versions hold the first 198 of them.
const std::vector<Country> &countries();
