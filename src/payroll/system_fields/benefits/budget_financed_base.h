#pragma once

class TCompiler;

// The state budget pays the pension contributions on maternity and childcare benefits, up to what is left of
// the yearly limit. Several fields know of such benefits, and each passes the sum of all.
void setBudgetFinancedBase(TCompiler &compiler, double benefits);
