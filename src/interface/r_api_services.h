#pragma once

#include "platform/system/date_time.h"

#include <QString>

// Messages for the host, texts in other languages, and what the library tells about itself.
namespace RApi {

// While the table of messages is open, whatever a rule reports also becomes a row there.
bool OpenDllMessage(); // false also when it was open already
void WriteDllMessage(const QString &Text);
void CloseDllMessage();

// Languages: 1 English, 2 German, 3 French, 4 Russian.
void GetControlLangStrings(const QString &FormName, const QString &ControlName, quint8 LangIde,
                           QString &Value);
void GetControlLangOrigins(const QString &FormName, const QString &ControlName, quint8 LangIde,
                           QString &Value);
void GetLangMessage(const QString &Msg, int Mode, quint8 LangIde, QString &Value); // Mode: a MessageKind
// The caption that users gave a control. Without a control: whether they gave any in that window.
bool GetLabelCaption(const QString &FormName, const QString &ControlName, QString &Value);

// By the mail settings of that user; Attachment is a file.
bool SendMail(const QString &To, const QString &Cc, const QString &Subject, const QString &Body,
              const QString &Attachment, int UserIde);

void PobierzNazweDokumentu(int Doc, bool NoPl, QString &Value);
void GetDllVersion(int &VerMajor, int &VerMinor, int &VerCompile, TDateTime &VerDate);

// What it measures: see DatabaseSpeed.
void CheckSpeed(double &ReadSpeed, double &WriteSpeed, int &Delay, int &Flow);

} // namespace RApi
