#pragma once

struct TSourceData;

double minimumWage(const TSourceData &source); // of the wage month, for full time
