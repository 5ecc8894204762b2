#pragma once

#include "documents/tag_categories.h"

#include <span>
#include <vector>

class RADOTable;

// Where the common tags of a category come from. The catalogue declares them, and each rendering fills them,
// by the same rows.
enum class TagSource {
    fields,        // one tag for each field of the table
    payComponents, // one for each pay component, by its name
    systemFields,  // one for each system field of pay
    numbers,       // 00 to 99
};
struct CategorySource {
    ctOps mode;
    TagSource source;
    RADOTable &(*table)() = nullptr;
};
std::span<const CategorySource> categorySources();

// The tables that users have defined, with the categories that stand for them: up to eight of each kind.
struct UserTableCategory {
    ctOps mode;
    QString name;
    RADOTable &table;
};
std::vector<UserTableCategory> userTableCategories();

// "#SYS_Wynagrodzenie_razem#", by the name that the field was created with.
QString systemFieldTagName(ctOps mode, int field);
