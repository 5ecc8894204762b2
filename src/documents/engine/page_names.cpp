#include "documents/engine/page_names.h"

#include "documents/engine/template_config.h"

using namespace Qt::StringLiterals;

namespace {

const QString extension = u".htm"_s;

QString withoutFolders(QString name) { return name.replace(u'/', u'_').replace(u'\\', u'_'); }

} // namespace

QString firstPageName(const QString &prefix, const QString &suffix, int document) {
    const QString name = prefix + (suffix.isEmpty() ? templateNumber(document) + u'1' : suffix);
    return withoutFolders(name) + extension;
}

QString pageName(const QString &first, int page) {
    if (page == 1)
        return first;
    const QString base = first.chopped(extension.size() + 1);
    static constexpr QStringView marks = u"23456789abcdef";
    if (page - 2 < marks.size())
        if (const QString name = base + marks[page - 2] + extension; name != first)
            return name;
    return u"%1_page%2_"_s.arg(base).arg(page) + extension;
}

QString checkedPageName(const QString &templateName, int page) {
    const QString name = u'_' + withoutFolders(templateName);
    return page == 1 ? name
                     : u"%1_page_%2.rml"_s.arg(name.chopped(std::min<qsizetype>(4, name.size()))).arg(page);
}
