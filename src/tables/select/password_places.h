#pragma once

#include <QString>

// The statement could read a stored password: it names one, takes all columns of a table that has one, or is
// put together only while it runs, so that nobody can tell. Who writes a template could decode what it
// prints.
bool couldReadPasswords(const QString &statement);
