/*
 * Builds the file names of rendered pages, replacing slashes and backslashes by underscores.
 */
#include "documents/engine/page_names.h"

#include "documents/engine/template_config.h"

using namespace Qt::StringLiterals;

namespace {

const QString extension = u".htm"_s;

QString withoutFolders(QString name) { return name.replace(u'/', u'_').replace(u'\\', u'_'); }

} // namespace

QString pageName(const QString &prefix, const QString &suffix, int document, int page) {
    static constexpr QStringView marks = u"123456789abcdef";
    QString name = prefix + (suffix.isEmpty() ? templateNumber(document) : suffix);
    // Pages count from 1: page 10 takes marks[9], the "a", and page 16 is past the 15 marks, so it
    // falls to the longer form.
    if (suffix.isEmpty() && page <= marks.size())
        name += marks[page - 1];
    else if (page > 1)
        name += u"_page%1_"_s.arg(page);
    return withoutFolders(name) + extension;
}

QString checkedPageName(const QString &templateName, int page) {
    const QString name = u'_' + withoutFolders(templateName);
    // Drops a four-character extension; min keeps chopped within a shorter name.
    return page == 1 ? name
                     : u"%1_page_%2.rml"_s.arg(name.chopped(std::min<qsizetype>(4, name.size()))).arg(page);
}
