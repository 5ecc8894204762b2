#pragma once

#include "platform/system/variant.h"

#include <QString>

class RADOTable;
class TDataSet;

// The links in the mail of a workflow action: one for each of its steps (POZOBIEGDOK) that has a name. Bin
// tells where the steps lie. RowKey is the key of the row that they are to change.
QString workflowLinks(RADOTable &table, const TDataSet &action, bool Bin, const Variant &rowKey);
