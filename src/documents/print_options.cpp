#include "documents/print_options.h"

#include "main/data.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

const QString section = u"Zaświadczenie"_s;

std::map<QString, Variant> setByProgram;

const Variant *programsChoice(QStringView name) {
    const auto set = setByProgram.find(name.toString());
    return set == setByProgram.end() ? nullptr : &set->second;
}

} // namespace

void setPrintOption(const QString &name, const Variant &value) {
    if (value.isNull())
        setByProgram.erase(name);
    else
        setByProgram[name] = value;
}

void clearPrintOption(const QString &name) {
    setByProgram.erase(name);
    DM->DeleteUserIniKey(section, name);
}

void readPrintOption(QStringView name, int &value) {
    const Variant *set = programsChoice(name);
    value = set ? set->toInt() : DM->ReadUserIniInt(section, name.toString(), value);
}

void readPrintOption(QStringView name, bool &value) {
    const Variant *set = programsChoice(name);
    value = set ? set->toBool() : DM->ReadUserIniBool(section, name.toString(), value);
}

void readPrintOption(QStringView name, TDateTime &value) {
    const Variant *set = programsChoice(name);
    value = set ? set->toDateTime() : DM->ReadUserIniDate(section, name.toString(), value);
}

void readPrintOption(QStringView name, QString &value) {
    const Variant *set = programsChoice(name);
    value = set ? set->toString() : DM->ReadUserIniString(section, name.toString(), value);
}

void readPrintOption(QStringView name, QStringList &value) {
    QString lines = value.join(u'\n');
    readPrintOption(name, lines);
    lines.remove(u'\r');
    if (lines.endsWith(u'\n'))
        lines.chop(1);
    value = lines.isEmpty() ? QStringList() : lines.split(u'\n'); // an empty line is an empty value
}
