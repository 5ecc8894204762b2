#pragma once

enum stuOps { stuCheck, stuSynchro }; // before the row is posted, and after it

// What the main data module tells the module that keeps the databases of sibling programs in step. Each call
// is about the current row of the main module's table; a check refuses by an exception.
class Synchronisation {
public:
    virtual ~Synchronisation() = default;

    virtual void SynchronizeThisUser(stuOps stuMode) = 0;
    virtual void DeleteThisUser() = 0;
};

inline Synchronisation *dtmZASync = nullptr; // none unless a program makes one
