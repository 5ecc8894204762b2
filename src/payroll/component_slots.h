#pragma once

// How many pay components a definition, list or position has room for: 50 or 99 in the whole installation.
// The codes of their columns depend on it, since the system fields are numbered on behind the components.
class ComponentSlots {
public:
    static constexpr int usualSlots = 50, MaxSystemowe = 100;
    static inline int MaxSkladnik = usualSlots;
    static inline int MaxPola = MaxSystemowe + usualSlots; // the greatest code of a column

    static void CheckMaxPola(); // reads the number from the program's settings, at every login
};
