#pragma once

#include "main/main_components.h"

// Program settings that a firm with definitions of its own keeps for itself. What it has not set, it takes
// from the common section.
class FirmSettings : public virtual MainComponents {
public:
    QString ReadLocalDefProgramIniString(const QString &Section, const QString &Ident,
                                         const QString &Default);
    void WriteLocalDefProgramIniString(const QString &Section, const QString &Ident, const QString &Value);
    bool ReadLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool Default);
    void WriteLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool Value);
    int ReadLocalDefProgramIniInt(const QString &Section, const QString &Ident, int Default);
    void WriteLocalDefProgramIniInt(const QString &Section, const QString &Ident, int Value);
};
