#pragma once

#include <QString>

// Who and where this process is.

QString computerName(); // in capitals, without its domain
QString userName();     // of the account that runs the process; empty when the account has no name

QString programFile(); // the running program, with its folder
QString libraryFile(); // the file that holds this code: the library, or a program that has it built in

enum class SpecialFolder { UserData, CommonData, UserConfiguration };
QString specialFolder(SpecialFolder folder);
