#pragma once

#include "printouts/page_parts.h"

class TField;

// What insurance forms print of the current employee. Data are in capitals, as the forms ask for, and a column
// that the user may not read is asterisks.

QString capitals(const TField &field);
PageValue dateBoxes(const TField &date);

// {name} and {surname}, and where he lives: {street}, {house}, {flat}, {postcode}, {town}, {country},
// {telephone} and {email}. Forms ask for a country only when it isn't Poland.
PageValues nameAndResidence();
