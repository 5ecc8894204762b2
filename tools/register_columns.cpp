/*
 * Turns the table descriptions into plain text. columnsOfRegisters walks the registers and writes
 * a quoted heading for each, then one indented line for each field. That line comes from describe,
 * which puts together the words of typeOf, the marks for required and read-only, the label and the
 * codes.
 */
#include "register_columns.h"

#include "foundation/lib_text.h"
#include "registers.h"

#include <QStringList>

using namespace Qt::StringLiterals;
using namespace tables;

namespace {

QString typeOf(const Field &field) {
    // clang-format off
    switch (field.type) {
    case Type::string:
    case Type::wideString: return u"text of %1"_s.arg(sizeOf(field));
    case Type::memo:
    case Type::wideMemo: return u"text"_s;
    case Type::smallint:
    case Type::integer:
    case Type::identity: return u"whole number"_s;
    case Type::boolean: return u"yes or no"_s;
    case Type::real: return u"number"_s;
    case Type::currency: return u"amount"_s;
    case Type::date: return u"date"_s;
    case Type::time: return u"time"_s;
    case Type::dateTime: return u"date and time"_s;
    case Type::bytes: return u"%1 bytes"_s.arg(field.size);
    case Type::picture: return u"picture"_s;
    }
    // clang-format on
    return {};
}

// Codes without a text are left out but still counted, so the others keep their value: by
// position, the texts "a", "" and "c" give "0 a, 2 c".
QString meaningOf(List<Code> codes) {
    QStringList texts;
    int place = 0;
    for (const Code &code : codes) {
        const int value = code.value == Code::byPosition ? place : code.value;
        if (!code.text.trimmed().isEmpty())
            texts += u"%1 %2"_s.arg(QString::number(value), code.text.trimmed());
        ++place;
    }
    return texts.join(u", ");
}

QString describe(const Field &field) {
    QStringList about = {typeOf(field)};
    if (field.required)
        about += u"required"_s;
    if (field.readOnly || field.calculated || !field.origin.isEmpty() || !field.lookup.component.isEmpty())
        about += u"only to read"_s;
    QString line = u"    %1: %2"_s.arg(field.name, about.join(u", "));
    QString label = field.label.toString();
    if (label.startsWith(u'@')) // grids hide it
        label.remove(0, 1);
    if (!label.isEmpty())
        line += u"; "_s + label;
    if (field.codes.size() > 0)
        line += u" ("_s + meaningOf(field.codes) + u')';
    return line;
}

} // namespace

QString columnsOfRegisters(const QString &name) {
    QStringList lines;
    for (const auto &[outwardName, found] : allRegisters()) {
        // Only the name asked for is raised to capitals, so a register is found in any spelling of
        // case as long as its outward name is in capitals.
        if (!name.isEmpty() && outwardName != Lib::PLUpperCase(name))
            continue;
        lines += u"\"%1\""_s.arg(outwardName);
        for (const Field &field : fieldsOf(*found.module, *found.component))
            lines += describe(field);
    }
    return lines.join(u'\n');
}
