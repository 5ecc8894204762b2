#pragma once

class TCompiler;

// The month's pay from which the equivalent for unused leave is taken; not rounded.
double SrMiesEkwiwUrl(TCompiler &compiler);
// Whether anything on the position is paid by it. Lists may show it in all other months, too.
bool isEquivalentSettled(const TCompiler &compiler);
