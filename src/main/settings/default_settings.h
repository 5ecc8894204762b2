#pragma once

#include "main/main_components.h"

class SettingsFile;

// Where windows stand and how large they are: as the user left them, else as a file beside the host program
// says for this screen.
class DefaultSettings : public virtual MainComponents {
public:
    void ReadUserLeftTop(const QString &Name, int &Left, int &Top);
    void WriteUserLeftTop(const QString &Name, int Left, int Top);
    void ReadUserWidthHeight(const QString &Name, int &Width, int &Height);
    void WriteUserWidthHeight(const QString &Name, int Width, int Height);

    static SettingsFile CreateDefaultIniFile();
    static QString ReadDefaultIniString(const QString &Section, const QString &Ident, const QString &Default);
    static bool ReadDefaultIniBool(const QString &Section, const QString &Ident, bool Default);
    static int ReadDefaultIniInt(const QString &Section, const QString &Ident, int Default);
    static void WriteDefaultIniString(const QString &Section, const QString &Ident, const QString &Value);
    static void WriteDefaultIniBool(const QString &Section, const QString &Ident, bool Value);
    static void WriteDefaultIniInt(const QString &Section, const QString &Ident, int Value);
};
