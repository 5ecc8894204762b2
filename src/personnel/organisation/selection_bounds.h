#pragma once

#include "personnel/organisation/unit_ranges.h"
#include "personnel/personnel_components.h"

// From the names that a user chose to the order numbers by which people are selected, and the lists from
// which the names are chosen.
class SelectionBounds : public virtual PersonnelComponents {
public:
    int JOdOddzialu = 0, JDoOddzialu = 0, JOdDzialu = 0, JDoDzialu = 0, JOdZespolu = 0, JDoZespolu = 0;
    int JOdJednostki = 0, JDoJednostki = 0, JOdPracodawcy = 0, JDoPracodawcy = 0, IGrupy = 0;

    // Sets all of them. An empty name is no bound; with one that nothing has, its level admits nobody.
    void NazwyDzialowToInt(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                           const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                           const QString &Grupa, const QString &OdPracodawcy, const QString &DoPracodawcy,
                           const QString &OdJednostki, const QString &DoJednostki);
    // The bounds, but for the levels that the firm doesn't use.
    UnitRanges rangesInForce() const;

    // Both lists get the same names: of the active units only, where the user has asked for that.
    void FillOddzialOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const;
    void FillDzialOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const;
    void FillZespolOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const;
    void FillJednostkaOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const;
    void FillPracodawcaOdDo(QStringList &D1, QStringList *D2, bool AddEmpty) const;
    void FillGrupa(QStringList &D, bool AddEmpty) const;
};
