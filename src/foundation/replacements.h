#pragma once

#include <QString>

#include <functional>
#include <span>

// A mark in a text that users write, such as "<USERIDE>", and what is put in its place.
struct Replacement {
    QStringView mark; // begins with "<"
    std::function<QString()> value;
};

// A mark counts in any letter case up to the last place where it stands exactly so. What is put in is never
// read again, so a name that holds a mark does no harm.
QString withReplacements(const QString &text, std::span<const Replacement> replacements);
