#pragma once

#include "platform/system/date_time.h"

#include <QByteArray>
#include <QString>
#include <QStringList>

#include <array>
#include <span>
#include <vector>

class RADOTable;

// How many levels the stacks of filters, sorts and detached windows hold.
inline constexpr int tableLevels = 20;

// One saved level of SetFilter.
struct TSetFilter {
    QString Filter; // of the dataset
    bool Filtered = false;
    QString CFilter;
};

// A detail table of a master.
struct TMasterDetail {
    RADOTable *DTable = nullptr;
    bool Custom = false;       // linked by its own parameter, not by the data source
    bool LFormVisible = false; // its list window is visible
    bool ForceDetail = false;  // kept in step although its window is not shown
    bool DetailClosed = false; // not kept in step
};

// A declared column length.
struct TFieldLength {
    QString Name;
    int Len = 0;
    quint8 Typ = 0; // the server's type code
};

// A column whose earlier values are kept.
struct THistoryField {
    QString Name;
    QString Value; // an earlier value kept by the host's history window
    QString DefValue;
    int Group = 0;        // from 1; 0 for none
    int Master = 0;       // for a column without group: the number of the column it depends on
    bool Changed = false; // Value was written back meanwhile; a cancel restores it
};

// The texts of a small-integer field, and its values where they are not 0, 1, 2, ...
struct TSI {
    QString FieldName;
    QStringList Texts;
    std::vector<int> Values;
};

// A table that refers to this one: its rows keep ours from being deleted.
struct TRIDetail {
    QString DisplayName; // outward name
    QString TableName;
    QString DetailField; // its column that holds our key
    QString MasterField; // which key that is; empty for X_I
    QString Filter;      // condition added to the count
    QString BinMark;     // "Bin" for a table of the common database
};

// What the current user may not do with a column.
struct ColumnRight {
    QString FieldName;
    bool Hidden = false; // else it may be read, not written
};

enum class flrOps { flrFirst, flrLast };
enum class tsOps { tsBegin, tsCommit, tsRollBack };
