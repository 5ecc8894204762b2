#pragma once

#include <QString>

#include <functional>

class TADOQuery;

// Runs a statement of a template and hands its rows out. Templates need no right beyond that of their
// editors, so their SQL can only read: whatever it changes is taken back. One that could read a password
// fails.
void askForTemplate(const QString &statement, const std::function<void(TADOQuery &rows)> &read);
