#include "main/countries.h"

#include "main/data_file.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int longestName = 40; // of KRAJE.Nazwa

std::vector<Country> readCountries() {
    std::vector<Country> all;
    for (const QStringList &row : rowsOfDataFile(u"countries.tsv"_s))
        all.push_back({row.first(), row.last().left(longestName)});
    return all;
}

} // namespace

const std::vector<Country> &countries() {
    static const std::vector<Country> all = readCountries();
    return all;
}
