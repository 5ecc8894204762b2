#pragma once

#include "main/main_components.h"

// KODY: the texts of all code fields, for statements and hosts that can't ask the fields themselves.
class CodeTexts : public virtual MainComponents {
public:
    CodeTexts();

    // Rewrites the table when the fields know other texts than it holds. Without Force only while tracing.
    void CreateKody(bool Force);

private:
    void probe(const RADOTable &table, const TField &field);
};
