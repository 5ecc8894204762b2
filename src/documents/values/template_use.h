#pragma once

#include "documents/tag_categories.h"

#include <QStringList>

#include <vector>

// What a template asks for, so that a rendering reads no more than that.

ctSet GetLoopTables(const QStringList &Lines); // the categories in "#LOOP Historia#"
ctSet GetUsedCategories(const QStringList &Lines, const ctSet &Collection);

// The names of its tags. Texts that only stand between two tags are among them, which costs nothing.
class UsedTags {
public:
    explicit UsedTags(std::vector<QString> names = {});
    // Also where a used tag only begins with it, as in "#IF SKL_Premia>"0"#".
    bool contain(const QString &tag) const;

private:
    std::vector<QString> names; // sorted
};
UsedTags GetUsedTags(const QStringList &Lines);
