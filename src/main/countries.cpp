#include "main/countries.h"

#include "platform/system/exception.h"

#include <QFile>
#include <QStringList>

using namespace Qt::StringLiterals;

namespace {

constexpr int longestName = 40; // of KRAJE.Nazwa

std::vector<Country> readCountries() {
    QFile file(u":/data/countries.tsv"_s);
    if (!file.open(QFile::ReadOnly))
        throw Exception(u"The list of countries is missing in the library"_s);
    std::vector<Country> all;
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts))
        all.push_back({line.section(u'\t', 0, 0), line.section(u'\t', 1).left(longestName)});
    return all;
}

} // namespace

const std::vector<Country> &countries() {
    static const std::vector<Country> all = readCountries();
    return all;
}
