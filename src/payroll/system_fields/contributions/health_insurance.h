#pragma once

class TCompiler;

// The tax on the position's taxed benefits, or with Global on those of the month, which the health
// contribution must not use up. 0 where that limit doesn't apply.
double GetPodatekZasilkiZUS(const TCompiler &compiler, bool Global);
