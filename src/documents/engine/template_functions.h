#pragma once

#include "documents/engine/line_text.h"

class RADOTable;

struct TemplateTags {
    const TagTable &document, &common, &system;
};

// What the functions of a line ask of the rendering.
struct FieldMarkers {
    bool IfStarted = false, ElseStarted = false, IfEnded = false; // {^IF} … {^ELSE} … {^ENDIF}
    bool CountStarted = false, SQLStarted = false, WordStarted = false;
    bool LoopStarted = false, LoopEnded = false; // {table.^BEGINLOOP} … {table.^ENDLOOP}
    RADOTable *LoopTable = nullptr;
};

// "{table.field}" and its relatives. A line without any keeps its braces, as styles need them.
void ProcessFieldFunctions(LineText &line, FieldMarkers &markers);

// "$Oblicz{#A#+#B#}". Inside a loop the tags of its category have the value of its pass.
struct LoopPass {
    QString prefix;
    int number = 0;
};
void ReplaceObliczFunctions(LineText &line, const TemplateTags &tags, const LoopPass &pass);

// "$SQL{select …}": one value, or rows of a table.
void ReplaceSqlFunctions(LineText &line);
