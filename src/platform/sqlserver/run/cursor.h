#pragma once

#include "platform/ado/session.h"
#include "platform/sqlserver/value.h"

#include <map>

namespace sqlserver {

class Routine;
namespace syntax {
struct DeclareCursor;
}

// The variables of one run of a routine, and the values of its "?".
struct Frame {
    std::vector<Value> variables;
    std::vector<Value> markers;
    std::vector<SqlType> markerTypes;
};

// OPEN reads all rows, so a cursor holds no lock and does not see later changes.
struct Cursor {
    std::shared_ptr<Routine> routine; // owns the declaration
    const syntax::DeclareCursor *declaration = nullptr;
    Frame frame; // as it was at DECLARE

    bool open = false;
    ado::Columns columns;
    std::vector<SqlType> types;
    std::vector<std::vector<Value>> rows;
    qint64 position = 0; // from 1; 0 is before the first row
};

using Cursors = std::map<QString, Cursor>; // by their names in upper case

} // namespace sqlserver
