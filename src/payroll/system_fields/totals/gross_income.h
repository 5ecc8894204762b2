#pragma once

class TCompiler;

// The part of the taxed income that comes from the employer's payments to the capital plan: those of this
// month, or where the firm says so of the last.
double GetPrzychodPPK(const TCompiler &compiler);
