#include "tables/lookup_by_key.h"

#include "foundation/connection_strings.h"
#include "tables/kept_in_transaction.h"
#include "tables/rows_by_sql.h"
#include "tables/select/select_sources.h"

#include <array>
#include <unordered_map>

using namespace Qt::StringLiterals;

namespace rado {

namespace {

struct LookupByKey {
    QString select; // empty when it doesn't look for a key
    // None when more than one row decides what it shows.
    std::optional<KeptInTransaction<int, Variant>> answers;
};

LookupByKey readLookup(const QString &subSelect, bool Bin) {
    constexpr QStringView condition = u"where [X_I]=";
    const qsizetype place = subSelect.indexOf(condition);
    if (place < 0)
        return {};
    const QString select = subSelect.left(place + condition.size());
    LookupByKey lookup{.select = select + u":Key"_s, .answers = {}};
    const SelectSources sources =
        sourcesOf(u"SELECT (%1Asking.[Row]) FROM Asking"_s.arg(select), u"Asking"_s);
    if (sources.isPlain() && sources.references.size() == 1)
        lookup.answers.emplace(Bin || select.contains(u" from %1.dbo."_s.arg(commonDatabaseName())),
                               QStringList(sources.references.front().table));
    return lookup;
}

} // namespace

std::optional<Variant> shownByLookup(const QString &subSelect, int key, bool Bin) {
    static std::array<std::unordered_map<QString, LookupByKey>, 2> knownOf;
    auto &known = knownOf[Bin];
    auto found = known.find(subSelect);
    if (found == known.end())
        found = known.emplace(subSelect, readLookup(subSelect, Bin)).first;
    LookupByKey &lookup = found->second;
    if (lookup.select.isEmpty())
        return {};
    const auto ask = [&] { return selectValue(WhichDatabase(Bin), lookup.select, {{u"Key"_s, key}}); };
    return lookup.answers ? lookup.answers->get(key, ask) : ask();
}

} // namespace rado
