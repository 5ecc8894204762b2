#pragma once

class TCompiler;

// The month's pay from which the equivalent for unused leave is taken; not rounded.
double SrMiesEkwiwUrl(TCompiler &compiler);
