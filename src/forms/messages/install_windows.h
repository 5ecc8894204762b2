#pragma once

// From then on the system shows its messages and its progress in windows. A desktop program calls it once,
// after it made its QApplication. Unless it has a main window of its own, the tables' messages to that are
// answered too.
void installWindows();
void removeWindows(); // before the application ends
