#pragma once

class TCompiler;
struct TSourceData;

// Of those that a position evens out (ListCorrections::adjustedBy), marks the ones on lists that have paid
// something beside the adjusted one. What was typed into these is given anew only where they are adjusted
// themselves.
void markThoseBeside(TSourceData &adjustment);
// The component is worth what was typed into a list, which nothing else knows.
bool isOnlyTypedIn(int component);

// A list for several months computes each component once. That can't be compared with what each month was
// paid by a list of its own, so there only what is typed in can be paid.
void refuseMonthsPaidApart(TCompiler &adjustment);
