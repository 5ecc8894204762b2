#pragma once

#include "payroll/pay_list_components.h"

#include <optional>

// Why a position stays as it is: a later list has been computed from its amounts.
inline constexpr QStringView positionIsAdjusted = u"Pozycja jest wyrównana",
                             positionIsCorrected = u"Pozycja jest skorygowana";

// A list may adjust an earlier one (Korekta, "Wyrównanie") or correct it (Korekta2, "Korekta"). It then takes
// over that list's periods. A position of the earlier list is found on the later one by its employment and
// X_NZatr.
class ListCorrections : public virtual PayListComponents {
public:
    ListCorrections();

    // Follows adjustments back to a list that is none. TmpListaT then stands on it.
    bool FindFirstNotKorList(int ILista);

    // The current position has been adjusted, or corrected, on a later list.
    bool CheckIsKor();
    bool CheckIsKor2();
    // One of these texts when the current list has such a position, else empty.
    QStringView settledPosition() const;

    // The X_I of that employment's position with that number on the list; 0 for none.
    static int _GetKorPozycja2(int ILista, int IZatr, int NZatr);
    // The position that the one being computed corrects, and what it has stored; nothing on any other list.
    int GetKorPozycja2();
    bool GetKorPodatRyczalt2();
    Money GetKorPodstUKS2();
    std::optional<Money> correctedBenefitBase(); // PodstWymERBudz

    // The employment of the current position was paid for another month than that of payment on a main list
    // of the last three months.
    bool CheckWyplOffset();

private:
    void ListaTIKorListaChange();
    void ListaTIKorLista2Change();
    bool isOnLaterList(TADOQuery &laterPositions);
};
