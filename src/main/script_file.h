#pragma once

#include <QString>

#include <optional>

// The text of a script of the installation that lies in the folder of another file: read in code page 1250,
// each line ended by CR LF. None when there is no such script.
std::optional<QString> scriptBeside(const QString &neighbour, const QString &name);
