#include "main/settings/default_settings.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "platform/system/machine.h"
#include "platform/system/settings_file.h"

#include <QDir>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

int geometry(const QString &window, const QString &key, int fallback) {
    return DM->UserIniSectionExists(window) ? DM->ReadUserIniInt(window, key, fallback)
                                            : DM->ReadDefaultIniInt(window, key, fallback);
}

} // namespace

void DefaultSettings::ReadUserLeftTop(const QString &Name, int &Left, int &Top) {
    Left = std::max(geometry(Name, u"Left"_s, 0), 0);
    Top = std::max(geometry(Name, u"Top"_s, 0), 0);
}

void DefaultSettings::WriteUserLeftTop(const QString &Name, int Left, int Top) {
    DM->WriteUserIniInt(Name, u"Left"_s, Left);
    DM->WriteUserIniInt(Name, u"Top"_s, Top);
}

void DefaultSettings::ReadUserWidthHeight(const QString &Name, int &Width, int &Height) {
    Width = geometry(Name, u"Width"_s, 400);
    Height = geometry(Name, u"Height"_s, 200);
}

void DefaultSettings::WriteUserWidthHeight(const QString &Name, int Width, int Height) {
    DM->WriteUserIniInt(Name, u"Width"_s, Width);
    DM->WriteUserIniInt(Name, u"Height"_s, Height);
}

SettingsFile DefaultSettings::CreateDefaultIniFile() {
    QString name = mainScreenWidth <= 800    ? u"800x600.ini"_s
                   : mainScreenWidth == 1024 ? u"1024x768.ini"_s
                                             : u"1152x864.ini"_s;
    if (mainPixelsPerInch != 96)
        name.replace(u'x', u'B');
    return SettingsFile(QFileInfo(programFile()).dir().filePath(name));
}

QString DefaultSettings::ReadDefaultIniString(const QString &Section, const QString &Ident,
                                              const QString &Default) {
    return CreateDefaultIniFile().readString(Section, Ident, Default);
}

bool DefaultSettings::ReadDefaultIniBool(const QString &Section, const QString &Ident, bool Default) {
    return CreateDefaultIniFile().readBool(Section, Ident, Default);
}

int DefaultSettings::ReadDefaultIniInt(const QString &Section, const QString &Ident, int Default) {
    return CreateDefaultIniFile().readInteger(Section, Ident, Default);
}

void DefaultSettings::WriteDefaultIniString(const QString &Section, const QString &Ident,
                                            const QString &Value) {
    CreateDefaultIniFile().writeString(Section, Ident, Value);
}

void DefaultSettings::WriteDefaultIniBool(const QString &Section, const QString &Ident, bool Value) {
    CreateDefaultIniFile().writeBool(Section, Ident, Value);
}

void DefaultSettings::WriteDefaultIniInt(const QString &Section, const QString &Ident, int Value) {
    CreateDefaultIniFile().writeInteger(Section, Ident, Value);
}
