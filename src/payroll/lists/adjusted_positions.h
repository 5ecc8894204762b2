#pragma once

struct TSourceData;

// Of those that a position evens out (ListCorrections::adjustedBy): it stands on a list that has paid
// something beside the adjusted one. What was typed into that is given anew only where it is adjusted itself.
bool isPaidBeside(int position, const TSourceData &adjustment);
// The component is worth what was typed into a list, which nothing else knows.
bool isOnlyTypedIn(int component);
