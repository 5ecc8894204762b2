#pragma once

#include "tables/table_module.h"

inline class TGDM *GDM = nullptr;

// Stored statements, background jobs and their messages, attached documents, users' tables.
class TGDM final : public TableModule {
public:
    TGDM() : TableModule(u"GDM") {}

    // For the current row of DM->UserTablesT. Tables that users define get no component: hosts reach them by
    // queries.
    void CreateUserTable() {}

private:
    GlobalInstance<TGDM> instance{GDM, this};
};
