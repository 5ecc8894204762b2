#pragma once

// What the pay-list module tells the interpreter about the computation under way.
class ComputationState {
public:
    bool CompileAll = false;  // a whole list: no error is reported and passed over
    bool CompileInfo = false; // the components' explanations are wanted
    int CountOneSkladnik = 0;
    bool CountOneSkladnikPure = false; // nothing but that component is computed

    bool computesOneComponentOnly() const { return CountOneSkladnikPure && CountOneSkladnik > 0; }
};
