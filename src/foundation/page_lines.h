#pragma once

#include <QStringList>

// Pages in HTML are files in a folder of data/. A line "@letter_head" in one stands for the lines of
// blocks/letter_head.html in the same folder, which many pages share. Words behind it take the places of %1,
// %2 there: "@signatures Pracodawca|Pracownik".
QStringList pageLines(const QString &folder, const QString &name); // throws when there is no such page
QStringList withBlocks(const QString &folder, const QStringList &lines);
