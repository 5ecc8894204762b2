#pragma once

#include "personnel/organisation/selection_bounds.h"

#include <array>

struct TDzialOkres {
    TDateTime _Od = 0, _Do = 0; // 99999: no end
};
using TArrDzialOkres = std::array<TDzialOkres, 20>;

// Whether the current employee or employment lies in the ranges of units that the names give. ADate counts
// where reports go by the history of placements.
class SelectionChecks : public virtual SelectionBounds {
public:
    // The employment, against the bounds as they stand. HighOnly: the user must also have marked the
    // employee.
    bool CheckPracownik(bool HighOnly) const;

    bool CheckPracInDzial(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                          const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                          const QString &Grupa, const QString &OdJednostki, const QString &DoJednostki);
    bool CheckZatrInDzial(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                          const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                          const QString &Grupa, TDateTime ADate, const QString &OdJednostki,
                          const QString &DoJednostki);
    // Any current employment of the employee. Always true in a firm that has only one.
    bool CheckAllZatrInDzial(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                             const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                             const QString &Grupa, TDateTime ADate);
    // The employment at some time from DataP to DataK. Okres gets the whole spans of the placements that
    // count, the latest first. Without history or dates the present one decides, and Okres stays as it is.
    bool CheckZatrInDzialEx(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                            const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                            TDateTime DataP, TDateTime DataK, TArrDzialOkres &Okres,
                            const QString &OdJednostki, const QString &DoJednostki);
};
