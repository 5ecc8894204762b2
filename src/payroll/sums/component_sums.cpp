#include "payroll/sums/component_sums.h"

#include "payroll/lists/column_index.h"
#include "payroll/positions/position_values.h"
#include "payroll/sums/chosen_components.h"
#include "payroll/sums/common_selections.h"

using ListDate = PositionSelection::ListDate;

bool ComponentSums::isChosen(int ISkl, ssklOps mode) const {
    return mode == ssklWszystkie || ChosenComponents(*this, {}, mode).has({.id = ISkl, .isColumn = true});
}

Money ComponentSums::sumOfChosen(int ISkl, wwwzOps value, const PositionSelection &selection, ssklOps mode) {
    return isChosen(ISkl, mode) ? sumOfComponent(ISkl, value, selection) : Money();
}

// --- One component

Money ComponentSums::pzlstSumaSklWgISklIKartoteki(int ISkl, int ILista, int IZatrudnienie, Days months,
                                                  ssklOps mode) {
    return sumOfChosen(ISkl, wwwzWyliczony,
                       without(ILista, selectionByCards(IZatrudnienie, months, averaging)), mode);
}

Money ComponentSums::pzlstSumaSklWgISklIKartoteki_Wz(int ISkl, int ILista, int IZatrudnienie, Days months,
                                                     ssklOps mode) {
    return sumOfChosen(ISkl, wwwzZadany, without(ILista, selectionByCards(IZatrudnienie, months, averaging)),
                       mode);
}

Money ComponentSums::pzlstSumaSklWgISklIDatyWyplaty(int ISkl, int ILista, int IZatrudnienie, Days months,
                                                    ssklOps mode) {
    return sumOfChosen(ISkl, wwwzWyliczony, ofEmployment(IZatrudnienie, ListDate::payment, months, ILista),
                       mode);
}

Money ComponentSums::pzlstSumaSklWgISklIDatyWyplaty_Wz(int ISkl, int ILista, int IZatrudnienie, Days months,
                                                       ssklOps mode) {
    return sumOfChosen(ISkl, wwwzZadany, ofEmployment(IZatrudnienie, ListDate::payment, months, ILista),
                       mode);
}

Money ComponentSums::pzlstSumaSklWgISklIDatyWyplatyPrac(int ISkl, int IPozLista, int IPracownik, Days months,
                                                        ssklOps mode) {
    return sumOfChosen(ISkl, wwwzWyliczony,
                       withoutPosition(IPozLista, ofEmployee(IPracownik, ListDate::payment, months)), mode);
}

Money ComponentSums::pzlstSumaSklWgISklIOkresuWynagr(int ISkl, int ILista, int IZatrudnienie, Days days,
                                                     ssklOps mode) {
    return sumOfChosen(ISkl, wwwzWyliczony, ofEmployment(IZatrudnienie, ListDate::wagePeriod, days, ILista),
                       mode);
}

Money ComponentSums::pzlstSumaSklWgISklIOkresuWynagr_Wz(int ISkl, int ILista, int IZatrudnienie, Days days,
                                                        ssklOps mode) {
    return sumOfChosen(ISkl, wwwzZadany, ofEmployment(IZatrudnienie, ListDate::wagePeriod, days, ILista),
                       mode);
}

Money ComponentSums::pzlstSumaSklWgISklIOkresuWynagrPrac(int ISkl, int IPozLista, int IPracownik, Days days,
                                                         ssklOps mode) {
    return sumOfChosen(ISkl, wwwzWyliczony,
                       withoutPosition(IPozLista, ofEmployee(IPracownik, ListDate::wagePeriod, days)), mode);
}

Money ComponentSums::pzlstSumaSklWgISklIOkresuWynagr_WzPrac(int ISkl, int IPozLista, int IPracownik,
                                                            Days days, ssklOps mode) {
    return sumOfChosen(ISkl, wwwzZadany,
                       withoutPosition(IPozLista, ofEmployee(IPracownik, ListDate::wagePeriod, days)), mode);
}

// --- One field

Money ComponentSums::pzlstSumaPolaWgNumeruIDatyWyplatyPoz(int IPole, int IPozLista, int IZatrudnienie,
                                                          Days months) {
    return sumOfFields({IPole},
                       withoutPosition(IPozLista, ofEmployment(IZatrudnienie, ListDate::payment, months)));
}

Money ComponentSums::pzlstSumaPolaWgNumeruIDatyWyplatyPrac(int IPole, int IPozLista, int IPracownik,
                                                           Days months) {
    return sumOfFields({IPole},
                       withoutPosition(IPozLista, ofEmployee(IPracownik, ListDate::payment, months)));
}

Money ComponentSums::pzlstSumaPolaWgNumeruIOkresuWynagrPrac(int IPole, int IPozLista, int IPracownik,
                                                            Days days) {
    return sumOfFields({IPole},
                       withoutPosition(IPozLista, ofEmployee(IPracownik, ListDate::wagePeriod, days)));
}

// --- One position

std::vector<StoredValues::Component> ComponentSums::componentsOfPosition() const {
    const ListLayout layout = ListLayout::of(*TmpListaT);
    const int position = TmpPozListT[u"X_I"].AsInteger();
    std::vector<StoredValues::Component> components;
    for (const ListColumn column : layout.columns()) {
        if (column.kind != rpSkladnik)
            continue;
        pozlistWartoscSkl value;
        pzlstGetSkl(position, column.slot, value);
        components.push_back(
            {.id = layout.idIn(column), .isColumn = true, .WZ = value.wz, .WW = value.ww, .NOM = value.nom});
    }
    return components;
}

Money ComponentSums::pzlstWartoscSkladnika(int ISkladnik) const {
    pozlistWartoscSkl value;
    pzlstGetSklI(TmpPozListT[u"X_I"].AsInteger(), ISkladnik, value);
    return value.ww;
}

Money ComponentSums::pzlstWartoscPola(int IPole) const {
    return _pzlstWartoscPola(TmpPozListT[u"X_I"].AsInteger(), IPole);
}

Money ComponentSums::_pzlstWartoscPola(int IPozList, int IPole) {
    pozlistWartoscSys value;
    pzlstGetSysI(IPozList, IPole, value);
    return value.ww;
}

bool ComponentSums::pzlstJestSklWgKodu(Condition condition, ssklOps mode) const {
    return ChosenComponents(*this, condition, mode).hasAny(componentsOfPosition());
}

Money ComponentSums::pzlstSumaSklWgKodu(Condition condition, ssklOps mode) const {
    return ChosenComponents(*this, condition, mode).sum(componentsOfPosition());
}

Money ComponentSums::firstOfPosition(int ISkl, Money StoredValues::Component::*value, ssklOps mode) const {
    const StoredValues stored = {.components = componentsOfPosition(), .fields = {}};
    const StoredValues::Component *column = stored.column(ISkl);
    return column && isChosen(ISkl, mode) ? column->*value : Money();
}

Money ComponentSums::pzlstSumaSklWgI(int ISkl, ssklOps mode) const {
    return firstOfPosition(ISkl, &StoredValues::Component::WW, mode);
}

Money ComponentSums::pzlstSumaSklWgI_Wz(int ISkl, ssklOps mode) const {
    return firstOfPosition(ISkl, &StoredValues::Component::WZ, mode);
}

Money ComponentSums::pzlstSumaSklWgKoduZarrPP(Condition condition, ssklOps mode) const {
    return ChosenComponents(*this, condition, mode).sum(componentsBeingComputed());
}

Money ComponentSums::pzlstSumaSklWgKoduNomin(Condition condition) {
    if (isBeingComputed(TmpPozListT[u"X_I"].AsInteger()))
        return pzlstSumaSklWgKoduZarrPPNom(condition, ssklWszystkie);
    return sumOfNominal(ChosenComponents(*this, condition, ssklWszystkie), componentsOfPosition());
}

Money ComponentSums::pzlstSumaSklWgKoduZarrPPNom(Condition condition, ssklOps mode) {
    return sumOfNominal(ChosenComponents(*this, condition, mode), componentsBeingComputed());
}
