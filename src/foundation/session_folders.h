#pragma once

#include <QString>

// The folders that a session has to itself: temporary files, exports and the remote view.

// Makes a new folder for temporary files that only this user can read, where the settings say, else in the
// system's temporary folder. Those that killed programs of the same account have left there go: they hold
// pages about people.
QString PrepareTempDir();

// Removes the session's folders. What can't be removed stays.
void RemoveTempDir();
