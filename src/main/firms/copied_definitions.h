#pragma once

// A copy of a firm that keeps definitions or rights of its own begins with those, and not with the common
// ones. Into the company database of the new firm, which has none yet.
void copyOwnDefinitions(int original, int copy);
