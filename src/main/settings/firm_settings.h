#pragma once

#include "main/main_components.h"

// Program and user settings that a firm with definitions of its own keeps for itself. What it has not set, it
// takes from the common section. Always: also for a firm without definitions of its own.
class FirmSettings : public virtual MainComponents {
public:
    QString ReadLocalDefProgramIniString(const QString &Section, const QString &Ident,
                                         const QString &Default);
    void WriteLocalDefProgramIniString(const QString &Section, const QString &Ident, const QString &Value);
    bool ReadLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool Default);
    void WriteLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool Value);
    int ReadLocalDefProgramIniInt(const QString &Section, const QString &Ident, int Default);
    void WriteLocalDefProgramIniInt(const QString &Section, const QString &Ident, int Value);

    QString ReadLocalDefUserIniString(const QString &Section, const QString &Ident, const QString &Default);
    void WriteLocalDefUserIniString(const QString &Section, const QString &Ident, const QString &Value);
    int ReadLocalDefUserIniInt(const QString &Section, const QString &Ident, int Default);
    void WriteLocalDefUserIniInt(const QString &Section, const QString &Ident, int Value);
    TDateTime ReadLocalDefUserIniDate(const QString &Section, const QString &Ident, TDateTime Default);
    void WriteLocalDefUserIniDate(const QString &Section, const QString &Ident, TDateTime Value);
    bool ReadLocalDefUserIniBool(const QString &Section, const QString &Ident, bool Default, bool Always);
    void WriteLocalDefUserIniBool(const QString &Section, const QString &Ident, bool Value, bool Always);
};
