#pragma once

// Whether the employment has a position on a later list that adjusts (Korekta) or corrects (Korekta2) this
// one.
class LaterLists {
public:
    static bool CheckWyrList(int IdeListy, int IZatr);
    static bool CheckKorList(int IdeListy, int IZatr);
    static bool CheckKorOrWyrList(int IdeListy, int IZatr);
};
