#pragma once

#include "personnel/organisation/selection_bounds.h"

// The FROM and WHERE texts of statements that select employments (Zatr) or employees (Prac) by the names of
// units. Aliases: A the employee, B the employment, C branch, D department, E team, J unit, PW employer, X
// group. With CheckZatrOnDay and both dates, only those who were employed at some time between them are
// selected.
class SelectionSql : public virtual SelectionBounds {
public:
    static QString FromZatr();
    static QString FromPrac();

    // Where reports go by the history of placements: by the units of the day ZatrDateOd.
    QString WhereZatr(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                      const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                      const QString &OdPracodawcy, const QString &DoPracodawcy, bool AktOnly,
                      const QString &Grupa, bool CheckZatrOnDay, TDateTime ZatrDateOd, TDateTime ZatrDateDo,
                      bool MainZatrOnly, const QString &OdJednostki, const QString &DoJednostki);
    // Always by the present units. CheckZatr: current employments only.
    QString WhereZatrExt(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                         const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                         const QString &OdPracodawcy, const QString &DoPracodawcy, bool CheckZatr,
                         bool CheckHist, const QString &Grupa, bool CheckZatrOnDay, TDateTime ZatrDateOd,
                         TDateTime ZatrDateDo, const QString &OdJednostki, const QString &DoJednostki);
    // By the units in the employee's own row. CheckZatr also lets in those whose employments the caller has
    // to test one by one: who have several current ones, with CheckHist who have or had any.
    QString WherePrac(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                      const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                      const QString &OdPracodawcy, const QString &DoPracodawcy, bool CheckZatr,
                      bool CheckHist, const QString &Grupa, bool CheckZatrOnDay, TDateTime ZatrDateOd,
                      TDateTime ZatrDateDo, const QString &OdJednostki, const QString &DoJednostki);
};
