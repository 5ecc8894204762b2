#pragma once

#include <QString>

class TField;

// Text columns that are stored scrambled (CodeStringEx), such as the marks of assessments.

// For a field of a table component, which then scrambles it at each post. A field without a display handler
// of its own gets DecodeGetText.
void AddDecodeField(TField &Field);
bool isScrambled(const TField &Field); // such a field
void DecodeGetText(TField &Sender, QString &Text, bool DisplayText);
