#include "main/settings/firm_settings.h"

#include "foundation/main_var.h"
#include "main/data.h"

namespace {

QString sectionOfFirm(const QString &Section) {
    return DM->firmKeepsOwnDefinitions() ? Section + u'/' + QString::number(MainVar::mainFirmaIde) : Section;
}

template <typename Value>
Value readForFirm(auto read, const QString &Section, const QString &Ident, const Value &Default) {
    const Value common = (DM->*read)(Section, Ident, Default);
    const QString own = sectionOfFirm(Section);
    return own == Section ? common : (DM->*read)(own, Ident, common);
}

} // namespace

QString FirmSettings::ReadLocalDefProgramIniString(const QString &Section, const QString &Ident,
                                                   const QString &Default) {
    return readForFirm(&TDM::ReadProgramIniString, Section, Ident, Default);
}

void FirmSettings::WriteLocalDefProgramIniString(const QString &Section, const QString &Ident,
                                                 const QString &Value) {
    DM->WriteProgramIniString(sectionOfFirm(Section), Ident, Value);
}

bool FirmSettings::ReadLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool Default) {
    return readForFirm(&TDM::ReadProgramIniBool, Section, Ident, Default);
}

void FirmSettings::WriteLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool Value) {
    DM->WriteProgramIniBool(sectionOfFirm(Section), Ident, Value);
}

int FirmSettings::ReadLocalDefProgramIniInt(const QString &Section, const QString &Ident, int Default) {
    return readForFirm(&TDM::ReadProgramIniInt, Section, Ident, Default);
}

void FirmSettings::WriteLocalDefProgramIniInt(const QString &Section, const QString &Ident, int Value) {
    DM->WriteProgramIniInt(sectionOfFirm(Section), Ident, Value);
}
