#pragma once

#include "personnel/personnel_components.h"

// Pieces of printouts that tell which units they cover. Where the firm has departments only, the other levels
// are left out.
class SelectionHtml : public virtual PersonnelComponents {
public:
    // A line for each level: its range, or "all" without a lower name.
    static QString DzialyToHTML(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                                const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                                const QString &OdJednostki, const QString &DoJednostki,
                                const QString &KolorTabeli, const QString &KolorKomorki);
    static QString DzialyToHTML(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                                const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                                const QString &KolorTabeli, const QString &KolorKomorki);

    // The head of a column, and its cell with the units of the current employment.
    static QString DzialyNaglowekToHTML(const QString &KolorKomorki);
    QString DzialyNazwaToHTML(const QString &KolorKomorki) const;
};
