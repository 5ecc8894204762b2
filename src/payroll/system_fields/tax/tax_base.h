#pragma once

class TCompiler;

// What of a tax base is above 0, or below. While the tax is computed as if nothing were exempt, all of it.
double PodstRDod(const TCompiler &compiler, double x);
double PodstRUjm(const TCompiler &compiler, double x);
