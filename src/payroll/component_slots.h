#pragma once

class RADOTable;

// How many pay components a definition, list or position has room for: 50 or 99 in the whole installation.
// The codes of their columns depend on it, since the system fields are numbered on behind the components.
class ComponentSlots {
public:
    static constexpr int usualSlots = 50, enhancedSlots = 99, MaxSystemowe = 100;
    static inline int MaxSkladnik = usualSlots;
    static inline int MaxPola = MaxSystemowe + usualSlots; // the greatest code of a column

    static void CheckMaxPola(); // reads the number from the program's settings, at every login

    // For X_EnhSkl, by which each row tells which codes it holds.
    static bool isEnhanced() { return MaxSkladnik == enhancedSlots; }
    static bool CheckMaxPolaLocal(const RADOTable &table); // some row holds the other ones
    static void refuseOtherCodes(const RADOTable &table);  // the table, before it opens

    // From 50 to 99 for good, in the definitions, lists and positions of all firms. They can be opened again
    // after the next login.
    static void EnhanceMaxPola();
};
