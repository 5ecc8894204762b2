#pragma once

// Finds positions on other lists than the current one.
class PositionSearch {
public:
    // The X_I of that employment's position with that number on the list; 0 for none.
    static int _GetKorPozycja2(int ILista, int IZatr, int NZatr);
};
