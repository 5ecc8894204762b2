#pragma once

#include "platform/system/date_time.h"

#include <QString>

// The settings in the common database. A getter gives the default for a setting that is missing, has another
// type or can't be read.
namespace RApi {

// The logged-in user's
void GetUserIniString(const QString &Section, const QString &Ident, const QString &DefaultValue,
                      QString &Value);
int GetUserIniInt(const QString &Section, const QString &Ident, int DefaultValue);
bool GetUserIniBool(const QString &Section, const QString &Ident, bool DefaultValue);
TDateTime GetUserIniDate(const QString &Section, const QString &Ident, TDateTime DefaultValue);
void WriteUserIniString(const QString &Section, const QString &Ident, const QString &Value);
void WriteUserIniInt(const QString &Section, const QString &Ident, int Value);
void WriteUserIniBool(const QString &Section, const QString &Ident, bool Value);
void WriteUserIniDate(const QString &Section, const QString &Ident, TDateTime Value);

// The whole program's
void GetProgramIniString(const QString &Section, const QString &Ident, const QString &DefaultValue,
                         QString &Value);
int GetProgramIniInt(const QString &Section, const QString &Ident, int DefaultValue);
bool GetProgramIniBool(const QString &Section, const QString &Ident, bool DefaultValue);
TDateTime GetProgramIniDate(const QString &Section, const QString &Ident, TDateTime DefaultValue);
void WriteProgramIniString(const QString &Section, const QString &Ident, const QString &Value);
void WriteProgramIniInt(const QString &Section, const QString &Ident, int Value);
void WriteProgramIniBool(const QString &Section, const QString &Ident, bool Value);
void WriteProgramIniDate(const QString &Section, const QString &Ident, TDateTime Value);

// The program's, unless the firm keeps its own
void GetLocalDefProgramIniString(const QString &Section, const QString &Ident, const QString &DefaultValue,
                                 QString &Value);
int GetLocalDefProgramIniInt(const QString &Section, const QString &Ident, int DefaultValue);
bool GetLocalDefProgramIniBool(const QString &Section, const QString &Ident, bool DefaultValue);

} // namespace RApi
