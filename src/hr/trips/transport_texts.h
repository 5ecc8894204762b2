#pragma once

#include "tables/rado_types.h"

class RADOTable;

// Shows SRODEK_LOK of trips or legs by the kind of transport in the same row.
void showMeansOfTrip(RADOTable &trips);
void showMeansOfLeg(RADOTable &legs); // in short texts

extern const TSI SrodekLokValSkr; // those texts; hosts line them up by their blanks
