#pragma once

#include <QString>

class TField;

// Boolean fields as people read and enter them.

void GetTextTakNie(TField &Sender, QString &Text, bool DisplayText); // null is "Nie"
void SetTextTakNie(TField &Sender, const QString &Text);             // only "Tak", to the letter, is true
void showAsYesNo(TField &field);                                     // gives it both

void PokazywacGetText(TField &Sender, QString &Text, bool DisplayText); // "X" or nothing
