#pragma once

// How the computation of positions goes, for the interpreter and the rules that it asks.
class ComputationState {
public:
    bool lstCompiling = false; // a position is being computed
    bool CompileAll = false;   // a whole list: no error is reported and passed over
    bool CompileInfo = false;  // the components' explanations are wanted
    bool ChangeIPL = false;    // the next computation is of another position, even if that has the same key
    bool WyplOffset = false;   // the employment's wages are paid in the month after their own
    int CountOneSkladnik = 0;
    bool CountOneSkladnikPure = false; // nothing but that component is computed

    bool computesOneComponentOnly() const { return CountOneSkladnikPure && CountOneSkladnik > 0; }
};
