#pragma once

#include "main/main_components.h"

// Definitions and rights lie in the common database. A firm may keep its own instead: such a table is then
// read from its company database, where it begins as a copy of the common one.
class LocalTables : public virtual MainComponents {
public:
    // Called before the table opens; true when a copy was made now. FT is its master, which is prepared
    // first.
    bool MakeLocalTable(RADOTable &DataSet, RADOTable *FT = nullptr);
    bool MakeLocalRTable(RADOTable &DataSet);

    bool firmKeepsOwnDefinitions() const; // LocalDef of the current firm
    // After a change of firm. Common tables stay open over it, and would hide the firm's own.
    void closeCommonDefinitions();
    // All that the firm lacks, at its first connection: definitions name each other by number, and one that was
    // copied later would find other meanings. Such a firm also needs no common ones any more, and can move.
    void copyAllDefinitions();

    // The caption with " (LOKALNE)" where the firm keeps its own definitions (Mode 0) or rights (Mode 1).
    QString LocalizeCaption(const QString &ACaption, int Mode) const;

private:
    bool firmKeeps(QStringView column) const;
    bool connectedFirmKeeps(QStringView column) const;
    bool place(RADOTable &table, QStringView column);
};
