#pragma once

#include "platform/dataset/dataset.h"

// What several kinds of contracts share.

void setLengthOfWork(TDataSet &contract);          // the calculated field Okres
void requireEndAfterConclusion(const TField &end); // an empty end passes
void CheckIPozListy(const TDataSet &DataSet);      // fails for a row that a position of a pay list has paid
