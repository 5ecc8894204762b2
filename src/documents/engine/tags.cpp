/*
 * Keeps tags in a vector whose order is the order of replacement, with a hash from each name to
 * its place in it. Adding and sorting have to keep the two in step, because find and standingIn
 * reach the tags through the hash.
 */
#include "documents/engine/tags.h"

#include "foundation/lib_text.h"
#include "platform/sqlserver/functions/collation.h"

#include <algorithm>

bool TagTable::add(const QString &Name, const QString &Desc, bool Visible) {
    if (contains(Name))
        return false;
    // count() is the index that the new tag will get, so this comes before push_back.
    places.insert(Name, count());
    tags.push_back({.Name = Name, .Desc = Desc, .Visible = Visible});
    longestName = std::max(longestName, Name.size());
    return true;
}

void TagTable::sort() { sortBy(std::less<QString>()); }

void TagTable::sortByAlphabet() {
    sortBy([](const QString &a, const QString &b) {
        return sqlserver::compareTexts(a.toUtf8(), b.toUtf8()) < 0;
    });
}

void TagTable::sortBy(const std::function<bool(const QString &, const QString &)> &isBefore) {
    for (TTag &tag : tags)
        tag.PlUpperName = Lib::PLUpperCase(tag.Name);
    std::ranges::stable_sort(tags, isBefore, &TTag::PlUpperName);
    for (int place = 0; place < count(); ++place)
        places[tags[size_t(place)].Name] = place;
}

void TagTable::clear() { *this = {}; }

void TagTable::clearValues() {
    for (TTag &tag : tags) {
        tag.Value = {};
        tag.AValue.clear();
    }
}

TTag *TagTable::find(const QString &name) {
    const auto place = places.constFind(name);
    return place == places.cend() ? nullptr : &tags[size_t(*place)];
}

std::vector<const TTag *> TagTable::standingIn(const QString &text) const {
    std::vector<int> found;
    // Each "#" is tried as a beginning with each later one that longestName lets in, so "#A#B#"
    // yields both "#A#" and "#B#" if they are declared.
    for (qsizetype from = text.indexOf(u'#'); from >= 0; from = text.indexOf(u'#', from + 1))
        for (qsizetype to = text.indexOf(u'#', from + 1); to >= 0 && to - from < longestName;
             to = text.indexOf(u'#', to + 1))
            if (const auto place = places.constFind(text.sliced(from, to + 1 - from)); place != places.cend())
                found.push_back(*place);
    // Rising places are the table's order, and unique drops only equal neighbours.
    std::ranges::sort(found);
    found.erase(std::ranges::unique(found).begin(), found.end());
    std::vector<const TTag *> standing;
    // The pointers are good until tags are added, sorted or cleared.
    for (const int place : found)
        standing.push_back(&tags[size_t(place)]);
    return standing;
}

QString TagPrefix(const QString &name) {
    const qsizetype end = name.indexOf(u'_');
    return end > 0 ? name.sliced(1, end - 1) : QString();
}
