#pragma once

class TXForm;

// From then on the system shows its messages and its progress in windows. A desktop program calls it once,
// after it made its QApplication. Unless it has a main window of its own, the tables' messages to that are
// answered too.
void installWindows();
// The main window of a program that has one. It also answers what tables ask of such a window.
void becomeMainWindow(TXForm &window);
void removeWindows(); // before the application ends
