#pragma once

#include <QString>

class RADOTable;
class Variant;

// Which rows the user has selected in the lists, for rules that take only those. Selections are kept under
// the names of components ("ListaT").

bool IsRecordSelected(const RADOTable &Table, bool Bin,
                      const QString &Name = {});                            // no name: the component's own
bool isListedAsSelected(const QString &name, const Variant &key, bool Bin); // in HIGHLIGHTS

// The condition on a query over the company's table, which stands there under that alias. Where selections
// are kept in HIGHLIGHTS it is empty without a name.
QString SelectedRecordsFilter(const QString &Alias, const QString &TableName);
