#pragma once

class TDataSet;
struct TSourceData;

// What the interpreter is told of a position, from the rows of the position and of its list.

// Keys and dates. GlobalIKorListy2 is the caller's.
void loadListAndPosition(TSourceData &source, const TDataSet &list, const TDataSet &position);
// The fraction of full time and the options of the current employment, which must be the position's.
void loadEmployment(TSourceData &source);

// Days and hours of the wage period and of the cards' period, from the months that were read last.
enum class MaternityDays { all, workingDays }; // which of them CHZP counts
void countDaysAndHours(TSourceData &source, MaternityDays ofMaternity);

void clearResults(TSourceData &source); // what the position before has left
