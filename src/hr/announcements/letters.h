#pragma once

#include <functional>

class RADOTable;

// What messages and requests for consent have in common: a title, a text, and the employees who get them.

void bindLetters(RADOTable &letters, RADOTable &addressees);

// To run before the addressees are opened: they show the names also where the database keeps those coded.
std::function<void()> namesOfAddressees(RADOTable &addressees);
