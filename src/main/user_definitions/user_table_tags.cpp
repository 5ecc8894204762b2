#include "main/user_definitions/user_table_tags.h"

#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "main/user_definitions/user_table_names.h"
#include "platform/ado/ado_query.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

const QString tagSection = u"USERTABLES"_s;

struct Tag {
    int kind = 0, number = 0;
};

// Also of tables that were deleted since: a template may still name them.
std::map<int, Tag> storedTags() {
    std::map<int, Tag> tags;
    const auto rows =
        ParseSQL(u"SELECT [KEY],[VALUE] FROM DBASEINIT WHERE [X_IUSER]=0 AND [SECTION]=:Section"_s,
                 {{u"Section"_s, tagSection}}, true, 60);
    for (; !rows->Eof(); rows->Next()) {
        const QString value = rows->FieldByName(u"VALUE").AsString();
        tags[rows->FieldByName(u"KEY").AsString().toInt()] = {value.section(u'/', 0, 0).toInt(),
                                                              value.section(u'/', 1).toInt()};
    }
    return tags;
}

int freeNumber(int kind, const std::map<int, Tag> &tags, const std::set<int> &present) {
    std::set<int> everUsed, inUse;
    for (const auto &[table, tag] : tags)
        if (tag.kind == kind) {
            everUsed.insert(tag.number);
            if (present.contains(table))
                inUse.insert(tag.number);
        }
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
    const auto rows = ParseSQL(
        u"SELECT [X_I],[NAME],[KIND],[ADDON] FROM USERTABLES WITH (NOLOCK) ORDER BY [X_I]"_s, true, 60);
    for (; !rows->Eof(); rows->Next())
        if (!rows->FieldByName(u"ADDON").AsBoolean() &&
            !isNameOfRegister(rows->FieldByName(u"NAME").AsString())) {
            tables.emplace_back(rows->FieldByName(u"X_I").AsInteger(),
                                rows->FieldByName(u"KIND").AsInteger());
            present.insert(tables.back().first);
        }
    std::map<int, int> numbers;
    if (tables.empty())
        return numbers;
    std::map<int, Tag> tags = storedTags();
    for (const auto &[table, kind] : tables) {
        if (kind <= 0)
            continue; // libraries have no tags
        Tag &tag = tags[table];
        if (tag.kind != kind || tag.number == 0) {
            tag = {};
            tag = {kind, freeNumber(kind, tags, present)};
            if (tag.number > 0)
                DM->WriteProgramIniString(tagSection, QString::number(table),
                                          u"%1/%2"_s.arg(kind).arg(tag.number));
        }
        numbers[table] = tag.number;
    }
    return numbers;
}
