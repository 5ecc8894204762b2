#pragma once

#include <QString>

class TField;

// The word that stands for a stored code. Papers show nothing for a code that has none.
QString codeWord(const TField &code);
