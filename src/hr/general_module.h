#pragma once

#include "hr/general_components.h"

inline class TGDM *GDM = nullptr;

// Stored statements, background jobs and their messages, attached documents, users' tables.
class TGDM final : public virtual GeneralComponents {
public:
    // For the current row of DM->UserTablesT. Tables that users define get no component: hosts reach them by
    // queries.
    void CreateUserTable() {}

private:
    GlobalInstance<TGDM> instance{GDM, this};
};
