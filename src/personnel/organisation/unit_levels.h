#pragma once

#include <QStringView>

#include <vector>

class RADOTable;
class TDataSet;

// Branches, departments, teams and units are rows of one table, told apart by Strukt.
enum UnitLevel { branchLevel = 1, departmentLevel = 0, teamLevel = -1, unitLevel = -2 };

struct LevelTables {
    UnitLevel level;
    RADOTable &units, &lookup;
    std::vector<RADOTable *> details;
    QStringView treeColumn =
        {}; // that names such a unit in the structure tree (DRZEWO); none: it has no place
};

// Gives all levels the same handlers.
void bindLevel(const LevelTables &tables);
