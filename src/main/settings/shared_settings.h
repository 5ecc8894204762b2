#pragma once

#include "foundation/sql_helpers.h"
#include "main/main_components.h"
#include "main/settings/setting_values.h"

// The kinds of system settings: document templates, printing, documents.
inline constexpr int MAKSYSINI = 1, PRINTSYSINI = 2, DOCSYSINI = 3;

// The settings of the whole program and the system settings. Each call asks the database; before it is
// connected, readers give their default and writers do nothing.
class SharedSettings : public virtual MainComponents {
public:
    SharedSettings();

    // --- Of the whole program ---

    QString ReadProgramIniString(const QString &Section, const QString &Ident, const QString &Default) {
        return read(programScope, Section, Ident, itString, Default).toString();
    }
    int ReadProgramIniInt(const QString &Section, const QString &Ident, int Default) {
        return read(programScope, Section, Ident, itInteger, Default).toInt();
    }
    bool ReadProgramIniBool(const QString &Section, const QString &Ident, bool Default) {
        return read(programScope, Section, Ident, itBoolean, Default).toBool();
    }
    TDateTime ReadProgramIniDate(const QString &Section, const QString &Ident, TDateTime Default) {
        return read(programScope, Section, Ident, itDate, DateTimeValue{Default}).toDateTime();
    }
    TDateTime ReadProgramIniTime(const QString &Section, const QString &Ident, TDateTime Default) {
        return read(programScope, Section, Ident, itTime, DateTimeValue{Default}).toDateTime();
    }
    QString ReadProgramIniMemo(const QString &Section, const QString &Ident, const QString &Default) {
        return read(programScope, Section, Ident, itMemo, Default).toString();
    }

    void WriteProgramIniString(const QString &Section, const QString &Ident, const QString &Value) {
        write(programScope, Section, Ident, itString, Value);
    }
    void WriteProgramIniInt(const QString &Section, const QString &Ident, int Value) {
        write(programScope, Section, Ident, itInteger, Value);
    }
    void WriteProgramIniBool(const QString &Section, const QString &Ident, bool Value) {
        write(programScope, Section, Ident, itBoolean, Value);
    }
    void WriteProgramIniDate(const QString &Section, const QString &Ident, TDateTime Value) {
        write(programScope, Section, Ident, itDate, DateTimeValue{Value});
    }
    void WriteProgramIniTime(const QString &Section, const QString &Ident, TDateTime Value) {
        write(programScope, Section, Ident, itTime, DateTimeValue{Value});
    }
    void WriteProgramIniMemo(const QString &Section, const QString &Ident, const QString &Value) {
        write(programScope, Section, Ident, itMemo, Value);
    }
    void WriteProgramIniCommon(const QString &Section, const QString &Ident, const QString &Value,
                               TIniType _Type) {
        writeText(programScope, Section, Ident, _Type, Value);
    }

    bool ProgramIniSectionExists(const QString &Section) { return !keys(programScope, Section).isEmpty(); }
    void ReadProgramIniSection(const QString &Section, QStringList &Lines) {
        Lines = keys(programScope, Section);
    }
    void ReadProgramIniSections(QStringList &Lines) { Lines = sections(programScope); }
    void EraseProgramIniSection(const QString &Section) { eraseSection(programScope, Section); }
    void DeleteProgramIniKey(const QString &Section, const QString &Ident) {
        deleteKey(programScope, Section, Ident);
    }
    void CloseProgramIni();

    // Those that a firm with definitions of its own kept for itself, its document templates' too.
    void eraseSettingsOfFirm(int firm);
    void copySettingsOfFirm(int original, int copy);

    // --- System settings ---

    QString GetSysIde(int SysIde) const { return QString::number(scopeOf(SysIde)); }

    QString ReadSystemIniString(int SysIde, const QString &Section, const QString &Ident,
                                const QString &Default) {
        return read(scopeOf(SysIde), Section, Ident, itString, Default).toString();
    }
    int ReadSystemIniInt(int SysIde, const QString &Section, const QString &Ident, int Default) {
        return read(scopeOf(SysIde), Section, Ident, itInteger, Default).toInt();
    }
    bool ReadSystemIniBool(int SysIde, const QString &Section, const QString &Ident, bool Default) {
        return read(scopeOf(SysIde), Section, Ident, itBoolean, Default).toBool();
    }
    TDateTime ReadSystemIniDate(int SysIde, const QString &Section, const QString &Ident, TDateTime Default) {
        return read(scopeOf(SysIde), Section, Ident, itDate, DateTimeValue{Default}).toDateTime();
    }
    QString ReadSystemIniMemo(int SysIde, const QString &Section, const QString &Ident,
                              const QString &Default) {
        return read(scopeOf(SysIde), Section, Ident, itMemo, Default).toString();
    }

    void WriteSystemIniString(int SysIde, const QString &Section, const QString &Ident,
                              const QString &Value) {
        write(scopeOf(SysIde), Section, Ident, itString, Value);
    }
    void WriteSystemIniInt(int SysIde, const QString &Section, const QString &Ident, int Value) {
        write(scopeOf(SysIde), Section, Ident, itInteger, Value);
    }
    void WriteSystemIniBool(int SysIde, const QString &Section, const QString &Ident, bool Value) {
        write(scopeOf(SysIde), Section, Ident, itBoolean, Value);
    }
    void WriteSystemIniDate(int SysIde, const QString &Section, const QString &Ident, TDateTime Value) {
        write(scopeOf(SysIde), Section, Ident, itDate, DateTimeValue{Value});
    }
    void WriteSystemIniMemo(int SysIde, const QString &Section, const QString &Ident, const QString &Value) {
        write(scopeOf(SysIde), Section, Ident, itMemo, Value);
    }
    void WriteSystemIniCommon(int SysIde, const QString &Section, const QString &Ident, const QString &Value,
                              TIniType _Type) {
        writeText(scopeOf(SysIde), Section, Ident, _Type, Value);
    }

    bool SystemIniSectionExists(int SysIde, const QString &Section) {
        return !keys(scopeOf(SysIde), Section).isEmpty();
    }
    void ReadSystemIniSection(int SysIde, const QString &Section, QStringList &Lines) {
        Lines = keys(scopeOf(SysIde), Section);
    }
    void ReadSystemIniSections(int SysIde, QStringList &Lines) { Lines = sections(scopeOf(SysIde)); }
    void EraseSystemIniSection(int SysIde, const QString &Section) { eraseSection(scopeOf(SysIde), Section); }
    void DeleteSystemIniKey(int SysIde, const QString &Section, const QString &Ident) {
        deleteKey(scopeOf(SysIde), Section, Ident);
    }

private:
    static constexpr int programScope = 0;
    int scopeOf(int SysIde) const;
    void UserInitAllTCalcFields();

    Variant read(int scope, const QString &Section, const QString &Ident, TIniType type,
                 const Variant &Default);
    void write(int scope, const QString &Section, const QString &Ident, TIniType type, const Variant &Value);
    void writeText(int scope, const QString &Section, const QString &Ident, TIniType type,
                   const QString &text);
    QStringList keys(int scope, const QString &Section);
    QStringList sections(int scope);
    void eraseSection(int scope, const QString &Section);
    void deleteKey(int scope, const QString &Section, const QString &Ident);

    TADOQuery &prepared(const QString &sql, const SqlParameters &parameters);
    QStringList firstColumn(const QString &sql, const SqlParameters &parameters);
};
