#pragma once

#include "platform/system/date_time.h"

#include <QString>

// The values of the current row of an opened table, by the names of its fields.
namespace RApi {

bool GetTableFieldAsString(int Handle, const QString &Name, QString &Value); // memos too
bool GetTableFieldAsDecodedString(int Handle, const QString &Name, QString &Value);
int GetTableFieldAsInteger(int Handle, const QString &Name);
bool GetTableFieldAsBoolean(int Handle, const QString &Name);
bool GetTableFieldIsNull(int Handle, const QString &Name);
TDateTime GetTableFieldAsDate(int Handle, const QString &Name);
double GetTableFieldAsFloat(int Handle, const QString &Name);
bool GetTableFieldAsBytes(int Handle, const QString &Name, void *Buffer);
bool GetTableFieldAsBlob(int Handle, const QString &Name, void *Buffer, int Length);
bool GetTableFieldToFile(int Handle, const QString &Name, const QString &FileName);

bool SetTableFieldAsString(int Handle, const QString &Name, const QString &Value);
bool SetTableFieldAsCodedString(int Handle, const QString &Name, const QString &Value);
bool SetTableFieldAsInteger(int Handle, const QString &Name, int Value);
bool SetTableFieldAsBoolean(int Handle, const QString &Name, bool Value);
bool SetTableFieldClear(int Handle, const QString &Name);
bool SetTableFieldAsDate(int Handle, const QString &Name, TDateTime Value);
bool SetTableFieldAsFloat(int Handle, const QString &Name, double Value);
bool SetTableFieldAsBytes(int Handle, const QString &Name, const void *Buffer);
bool SetTableFieldAsBlob(int Handle, const QString &Name, const void *Buffer, int BufferSize);
bool SetTableFieldFromFile(int Handle, const QString &Name, const QString &FileName);

} // namespace RApi
