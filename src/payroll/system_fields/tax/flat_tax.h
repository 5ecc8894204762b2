#pragma once

class TCompiler;

// The tax of a position that the scale doesn't apply to.
double flatTax(TCompiler &compiler);
