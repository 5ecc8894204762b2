#include "main/lang_data.h"

#include "foundation/code_fields.h"
#include "platform/dataset/field.h"

namespace {

const QStringList &languageNames() {
    static const QStringList names = [] {
        QStringList list;
        for (const tables::Code &code : JezykVal)
            list += code.text.toString();
        return list;
    }();
    return names;
}

} // namespace

void showLanguage(const TField &field, QString &text) { SmallIntGetText(field, text, languageNames()); }

void enterLanguage(TField &field, const QString &text) {
    if (text.isEmpty())
        field.Clear();
    else
        SmallIntSetText(field, text, languageNames());
}
