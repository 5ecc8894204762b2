#pragma once

#include <QStringList>

class TDataSet;

// The fields of the row into which somebody has entered more than their columns hold: the text is too long,
// or has letters that the code page lacks. They are then forgotten. Only labels: a text may be a secret.
QStringList takeLostTexts(const TDataSet &row);
