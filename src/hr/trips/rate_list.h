#pragma once

#include <QString>

#include <vector>

// The exchange rates that a trip's documents print, as texts.
struct ListedRate {
    QString code, rate = {}, day = {}, table = {};
};
// Each currency once for a day. Documents put their own colours for the marks in the cells.
QString rateListAsHtml(std::vector<ListedRate> rates);
