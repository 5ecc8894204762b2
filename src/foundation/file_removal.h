#pragma once

#include <QString>

void FDelete(const QString &FileName); // a file that stays is a failure
// Deletes the files that match a folder with a mask ("C:\Tmp\*.*" means all), hidden ones aside. It keeps the
// one named ExcludeFile, and by their names without extension those of a list ";a.txt;b.txt".
void AllFMaskDelete(const QString &path, const QString &ExcludeFile = {}, const QString &ExcludeFiles = {});

// Deletes all that a folder holds. A symbolic link goes, and what it leads to stays.
void EmptyDirectory(const QString &SourceDir);
QString reasonNotToEmpty(const QString &SourceDir); // of a folder on which the machine or the user depends
