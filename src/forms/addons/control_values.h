#pragma once

class QString;
class QWidget;

// What a control holds, whatever its kind. Programs and databases know controls by name and value alone.

QString textOfControl(const QWidget &control); // of an edit, else its caption
void setTextOfControl(QWidget &control, const QString &text);
void setCaptionOfControl(QWidget &control, const QString &caption); // of those that have one
void fitToCaption(QWidget &control); // a label grows with its text, unless that is wrapped

int integerOfControl(QWidget &control); // a choice by its place, a date by its day; 0 for no number
void setIntegerOfControl(QWidget &control, int value);

double numberOfControl(const QWidget &control);
void setNumberOfControl(QWidget &control, double value);

// The field that a control shows takes what the control was given, as if people had entered it.
void enterIntoRow(QWidget &control);

bool isControlChecked(const QWidget &control);
void setControlChecked(QWidget &control, bool isChecked);
