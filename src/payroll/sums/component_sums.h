#pragma once

#include "payroll/sums/position_sums.h"

// Sums of a single component or field under their own names, and the values of a single position. Nothing in
// the library asks them; programs that are built on it do.
class ComponentSums : public virtual PositionSums {
public:
    // What the component paid, or with _Wz what was given for it. An employment's sums leave a list out, an
    // employee's (Prac) a position.
    Money pzlstSumaSklWgISklIKartoteki(int ISkl, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIKartoteki_Wz(int ISkl, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIDatyWyplaty(int ISkl, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIDatyWyplaty_Wz(int ISkl, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIDatyWyplatyPrac(int ISkl, int IPozLista, int IPracownik, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIOkresuWynagr(int ISkl, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIOkresuWynagr_Wz(int ISkl, int ILista, int IZatrudnienie, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIOkresuWynagrPrac(int ISkl, int IPozLista, int IPracownik, Days, ssklOps mode);
    Money pzlstSumaSklWgISklIOkresuWynagr_WzPrac(int ISkl, int IPozLista, int IPracownik, Days, ssklOps mode);

    Money pzlstSumaPolaWgNumeruIDatyWyplatyPoz(int IPole, int IPozLista, int IZatrudnienie, Days);
    Money pzlstSumaPolaWgNumeruIDatyWyplatyPrac(int IPole, int IPozLista, int IPracownik, Days);
    Money pzlstSumaPolaWgNumeruIOkresuWynagrPrac(int IPole, int IPozLista, int IPracownik, Days);

    // The position on which TmpPozListT stands, with TmpListaT on its list.
    Money pzlstWartoscSkladnika(int ISkladnik) const;
    Money pzlstWartoscPola(int IPole) const;
    static Money _pzlstWartoscPola(int IPozList, int IPole);
    bool pzlstJestSklWgKodu(Condition, ssklOps mode) const; // whether the list has such a column
    Money pzlstSumaSklWgKodu(Condition, ssklOps mode) const;
    Money pzlstSumaSklWgI(int ISkl, ssklOps mode) const; // its first column
    Money pzlstSumaSklWgI_Wz(int ISkl, ssklOps mode) const;
    Money pzlstSumaSklWgKoduZarrPP(Condition, ssklOps mode) const; // of the position being computed

    // Of nominal values, which enter arrSklNom too. The first asks the computation if it is at that position.
    Money pzlstSumaSklWgKoduNomin(Condition);
    Money pzlstSumaSklWgKoduZarrPPNom(Condition, ssklOps mode);

private:
    Money sumOfChosen(int ISkl, wwwzOps value, const PositionSelection &selection, ssklOps mode);
    bool isChosen(int ISkl, ssklOps mode) const;
    std::vector<StoredValues::Component> componentsOfPosition() const;
    Money firstOfPosition(int ISkl, Money StoredValues::Component::*value, ssklOps mode) const;
};
