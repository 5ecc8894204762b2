#pragma once

#include <map>

// Tags of templates tell the tables of users apart by their kind and a number from 1 to 8. Each keeps its
// own: if they were counted, templates would print another table's data once the first was deleted.
inline constexpr int userTableTagsOfKind = 8;

// By the number of the definition. New tables get theirs now, those of deleted ones last; 0: none is left.
std::map<int, int> userTableTags();
