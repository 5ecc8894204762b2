#pragma once

#include "payroll/pay_list_components.h"
#include "personnel/organisation/unit_ranges.h"

// The parts of statements by which hosts select positions of pay lists. Aliases: A the position, B its list,
// C the employee, H the employment, E branch, F department, G team, J unit, PW employer, X group.
class PositionQueries : public virtual PayListComponents {
public:
    static QString FromPozList();
    // By the names of units, which may be empty.
    static QString WherePozList(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                                const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                                const QString &OdPracodawcy, const QString &DoPracodawcy,
                                const QString &Grupa, const QString &OdJednostki, const QString &DoJednostki);
    QString RightsPozList() const;      // what the user may see
    static QString MakePozListFilter(); // what the host's filter on employees means for positions

    // Order numbers of units. An empty name, and one that no unit has, is no bound.
    static UnitRanges NazwyDzialowToInt(const QString &OdOddzialu, const QString &DoOddzialu,
                                        const QString &OdDzialu, const QString &DoDzialu,
                                        const QString &OdZespolu, const QString &DoZespolu,
                                        const QString &OdPracodawcy, const QString &DoPracodawcy,
                                        const QString &Grupa, const QString &OdJednostki,
                                        const QString &DoJednostki);
};
