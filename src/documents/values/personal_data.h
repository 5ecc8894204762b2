#pragma once

// For a paper that says something untrue without the employee's personal data, such as that he has no PESEL,
// or lacks its words: throws when they are hidden from the user.
void requirePersonalData();
