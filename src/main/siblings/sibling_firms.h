#pragma once

#include "main/siblings/sibling_connections.h"

// Firms as the siblings keep them: their columns, with what each program needs besides.
class SiblingFirms : public virtual SiblingConnections {
public:
    void SynchronizeThisFirm() override;

private:
    void writeFirm(const QString &ProgramName, TADOConnection &sibling);
    void setDefaults(const QString &ProgramName, TDataSet &firm);
};
