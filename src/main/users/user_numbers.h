#pragma once

// A user's number is all that his settings, his messages and the rows that he has entered say of him, in the
// databases of all firms. So a deleted user's number is never given to another one.

constexpr int serviceAccountsAbove = 1000; // the numbers of servers and web users

int newUserNumber(int above = 0);
void retireUserNumber(int user); // deletes what was his alone: his mail's password among it
