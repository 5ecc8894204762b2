/*
 * Gives users' tables of a kind above zero a lasting number within that kind. userTableTags reads
 * the definitions and the tags stored in DBASEINIT, keeps a tag that still fits, and otherwise
 * takes a number from freeNumber and stores it. Tables are handled in the order of their
 * definitions' numbers, and a new tag enters the shared map at once, so that the next table
 * doesn't get the same number.
 */
#include "main/user_definitions/user_table_tags.h"

#include "main/data.h"
#include "main/user_definitions/user_table_names.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

const QString tagSection = u"USERTABLES"_s;

struct Tag {
    int kind = 0, number = 0;
};
// By the number of the definition: the present one, then those of kinds that the table had before.
using Tags = std::map<int, std::vector<Tag>>;

// Also of tables that were deleted since: a template may still name them.
Tags storedTags() {
    Tags tags;
    const auto rows = selectRows(
        commonDatabase, u"SELECT [KEY],[VALUE] FROM DBASEINIT WHERE [X_IUSER]=0 AND [SECTION]=:Section"_s,
        {{u"Section"_s, tagSection}});
    for (const TDataSet &row : rows) {
        std::vector<Tag> &ofTable = tags[row.FieldByName(u"KEY").AsString().toInt()];
        // A value "2/1 1/3" means kind 2 with number 1 now, and kind 1 with number 3 before.
        for (const QString &tag : row.FieldByName(u"VALUE").AsString().split(u' ', Qt::SkipEmptyParts))
            ofTable.push_back({tag.section(u'/', 0, 0).toInt(), tag.section(u'/', 1).toInt()});
    }
    return tags;
}

void store(int table, const std::vector<Tag> &tags) {
    QStringList texts;
    for (const auto &[kind, number] : tags)
        texts += u"%1/%2"_s.arg(kind).arg(number);
    DM->WriteProgramIniString(tagSection, QString::number(table), texts.join(u' '));
}

// A table that gets back a kind of before also gets back its number.
int freeNumber(int forTable, int kind, const Tags &tags, const std::set<int> &present) {
    std::set<int> everUsed, inUse;
    for (const auto &[table, ofTable] : tags)
        for (const Tag &tag : ofTable)
            if (tag.kind == kind) {
                everUsed.insert(tag.number);
                // Only the front tag of a table that still exists holds its number; the others are
                // merely remembered.
                if (present.contains(table) && &tag == &ofTable.front())
                    inUse.insert(tag.number);
            }
    // at() needs the entry that userTableTags has made with tags[table].
    for (const Tag &former : tags.at(forTable))
        if (former.kind == kind && former.number > 0 && !inUse.contains(former.number))
            return former.number;
    // Numbers that no table ever had within the kind go first, and those of deleted tables or
    // former kinds only when all 8 have been used.
    for (const std::set<int> &taken : {everUsed, inUse})
        for (int number = 1; number <= userTableTagsOfKind; ++number)
            if (!taken.contains(number))
                return number;
    return 0;
}

} // namespace

std::map<int, int> userTableTags() {
    std::vector<std::pair<int, int>> tables; // with their kinds
    std::set<int> present;
    const auto rows = selectRows(
        commonDatabase, u"SELECT [X_I],[NAME],[KIND],[ADDON] FROM USERTABLES WITH (NOLOCK) ORDER BY [X_I]"_s);
    for (const TDataSet &row : rows)
        if (!row.FieldByName(u"ADDON").AsBoolean() &&
            !isNameOfRegister(row.FieldByName(u"NAME").AsString())) {
            tables.emplace_back(row.FieldByName(u"X_I").AsInteger(),
                                row.FieldByName(u"KIND").AsInteger());
            present.insert(tables.back().first);
        }
    std::map<int, int> numbers;
    if (tables.empty())
        return numbers;
    Tags tags = storedTags();
    for (const auto &[table, kind] : tables) {
        if (kind <= 0)
            continue; // libraries have no tags
        std::vector<Tag> &ofTable = tags[table];
        if (ofTable.empty() || ofTable.front().kind != kind || ofTable.front().number == 0) {
            const Tag tag = {kind, freeNumber(table, kind, tags, present)};
            // One tag is kept for each kind. With "1/3" stored, a change to kind 2 gives "2/1 1/3"
            // if 1 is free, and going back gives "1/3 2/1" if 3 is still free.
            std::erase_if(ofTable,
                          [&](const Tag &former) { return former.kind == kind || former.number == 0; });
            ofTable.insert(ofTable.begin(), tag);
            // A 0 isn't stored, so the next call tries again.
            if (tag.number > 0)
                store(table, ofTable);
        }
        numbers[table] = ofTable.front().number;
    }
    return numbers;
}
