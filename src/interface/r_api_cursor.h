#pragma once

#include "platform/system/variant.h"

// Moving through the rows of an opened table, finding, filtering and sorting them.
namespace RApi {

void TableFirst(int Handle);
void TableLast(int Handle);
void TableNext(int Handle);
void TablePrior(int Handle);
bool TableBOF(int Handle);
bool TableEOF(int Handle);
int TableRecordCount(int Handle);
int TableRecNo(int Handle);
int TableState(int Handle);
void TableClose(int Handle);

bool TableLocate(int Handle, const QString &KeyFields, const Variant &KeyValues, bool Ref);
bool TableOrder(int Handle, const QString &IndexFieldNames);
void TableFilter(int Handle, const QString &SFilter, const QString &CFilter);
void TableParseUserObject(int Handle, const QString &Value, QString &NewValue);
void TableSetParam(int Handle, int Param, const Variant &Value);
void SetTableParam(int Handle, const QString &Param, const Variant &Value);

bool TableCheckRef(int Handle);
void TableRequery(int Handle);
void TableRefresh(int Handle, bool Lookups, bool Force);

bool TableSelectedRecord(int Handle);
void TableSelectRecord(int Handle);
void TableUnselectRecord(int Handle);

} // namespace RApi
