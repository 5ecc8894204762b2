#pragma once

#include <QString>

class TDataSet;

// An expression for first and last name of the rows of PRACOWNK, where the database keeps both coded.
QString decodedFullName(const TDataSet &employees);
