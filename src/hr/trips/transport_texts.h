#pragma once

class RADOTable;

// Shows SRODEK_LOK of trips or legs by the kind of transport in the same row.
void showMeansOfTrip(RADOTable &trips);
void showMeansOfLeg(RADOTable &legs); // in short texts
