#pragma once

#include <Qt>

class QWidget;

// The control that comes after CurControl, or before it, when one goes round the controls of ParentControl. A
// control that is made of several under one name counts as one. CheckParent: only those that stand directly
// on ParentControl.
QWidget *MyFindNextControl(QWidget *ParentControl, QWidget *CurControl, bool GoForward, bool CheckTabStop,
                           bool CheckParent);
// Gives it the keyboard; the parent is CurControl's.
void MySelectNext(QWidget *CurControl, bool GoForward, bool CheckTabStop, bool CheckParent);

// Types a key as if it came from the keyboard: whoever has that when the event loop goes on gets it.
// Extended: the grey key, not its double on the numeric pad.
void SimulateKeyPress(Qt::Key Key, Qt::KeyboardModifiers Shift, bool Extended);
