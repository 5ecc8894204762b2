/*
 * Finds out what a template asks for: the categories it loops over, the categories whose tags it
 * uses and the names of those tags. GetUsedTags cuts the lines at their # marks and hands the
 * pieces to UsedTags, which keeps them sorted and searches them by how they begin.
 * GetUsedCategories builds on that by searching for the prefix of each category.
 */
#include "documents/values/template_use.h"

#include "documents/engine/conditions.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

QString withoutMarks(QString tag) { return tag.remove(u'#'); }

} // namespace

ctSet GetLoopTables(const QStringList &Lines) {
    static const QString command = u"#LOOP "_s;
    ctSet looped;
    for (const QString &line : Lines) {
        const qsizetype from = line.indexOf(command);
        if (from < 0)
            continue;
        // Takes the text up to the next mark, "Historia" in "#LOOP Historia#". Only the first loop
        // in a line is seen, and a description that no category has adds nothing.
        const QString description = line.sliced(from + command.size()).section(u'#', 0, 0);
        for (int mode = 0; mode < ctCount; ++mode)
            if (CategoryTable()[size_t(mode)].description == description)
                looped.set(size_t(mode));
    }
    return looped;
}

ctSet GetUsedCategories(const QStringList &Lines, const ctSet &Collection) {
    const UsedTags tags = GetUsedTags(Lines);
    ctSet used;
    // The underscore ends the prefix, so that a category is not found by the tags of another whose
    // longer prefix begins alike.
    for (size_t mode = 0; mode < ctCount; ++mode)
        used[mode] = Collection[mode] && tags.contain(CategoryTable()[mode].prefix + u'_');
    return used;
}

// contain searches by halves and depends on this order.
UsedTags::UsedTags(std::vector<QString> names) : names(std::move(names)) { std::ranges::sort(this->names); }

bool UsedTags::contain(const QString &tag) const {
    const QString name = withoutMarks(tag);
    // Names that begin with the text stand together from this place on, so a look at the first one
    // is enough. "SKL_Premia" is also found where only "SKL_Premia2" is used, which costs a
    // needless read but misses nothing.
    const auto first = std::ranges::lower_bound(names, name);
    return first != names.end() && first->startsWith(name);
}

UsedTags GetUsedTags(const QStringList &Lines) {
    static const QString condition = u"IF "_s;
    std::vector<QString> names;
    // The piece before the first mark is not a tag and is dropped. split returns at least one
    // piece even for an empty line, so sliced(1) stays within the list.
    for (const QString &line : Lines)
        for (const QString &name : line.split(u'#').sliced(1)) {
            if (!name.startsWith(condition)) {
                names.push_back(name);
                continue;
            }
            // "IF SKL_Premia>"0"" is put between marks again without its IF for the parser. The
            // left side counts as a used name, the right side only if it is a tag.
            const TemplateCondition parts = parsedCondition(u'#' + name.sliced(condition.size()) + u'#');
            names.push_back(withoutMarks(parts.left));
            if (parts.rightIsTag)
                names.push_back(withoutMarks(parts.right));
        }
    return UsedTags(std::move(names));
}
