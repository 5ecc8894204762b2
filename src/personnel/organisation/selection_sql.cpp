#include "personnel/organisation/selection_sql.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView storedEmployees = u"(A.[X_I]>0) AND (A.[Skasowany]=0) ";
constexpr QStringView currentEmploymentsOnly = u"AND (B.[AktZatrudnienie]=1) ";
constexpr QStringView ownEmploymentsOnly = u"AND (B.[AzNazwa]<>'') "; // not schools and other employers

QString joinsOfUnits(QChar placed) {
    return u"LEFT JOIN DZIAL C ON %1.[X_IOddzial]=C.[X_I] and (C.[Strukt]=1) "
           u"LEFT JOIN DZIAL D ON %1.[X_IDzial]=D.[X_I] and ((D.[Strukt]=0) or (D.[Strukt] is null)) "
           u"LEFT JOIN DZIAL E ON %1.[X_IZespol]=E.[X_I] and (E.[Strukt]=-1) "
           u"LEFT JOIN DZIAL J ON %1.[X_IJednostka]=J.[X_I] and (J.[Strukt]=-2) "
           u"LEFT JOIN PRACODAWCY PW ON %1.[X_IPracodawcy]=PW.[X_I] "
           u"LEFT JOIN GRUPY X ON A.[X_IGrupa]=X.[X_I] "_s.arg(placed);
}

QString dayInSelection(TDateTime day) { return MyFormatDateTime(MainVar::SQLDateFormat, day); }

QString rangeCondition(const QString &number, OrderRange range) {
    if (!range.restricts())
        return {};
    return u"AND (%1>=%2) AND (%1<=%3) "_s.arg(number, QString::number(range.from),
                                               QString::number(range.to));
}

// Without a day: by the present units.
QString rangeConditions(const UnitRanges &ranges, std::optional<TDateTime> day = {}) {
    const auto ofLevel = [&](QStringView alias, QStringView level, OrderRange range) {
        return rangeCondition(day ? u"dbo.fn_X_J%1(B.[X_I],%2)"_s.arg(level, dayInSelection(*day))
                                  : u"%1.[X_J]"_s.arg(alias),
                              range);
    };
    return ofLevel(u"C", u"Oddzial", ranges.branches) + ofLevel(u"E", u"Zespol", ranges.teams) +
           ofLevel(u"J", u"Jednostka", ranges.units) + ofLevel(u"D", u"Dzial", ranges.departments) +
           rangeCondition(u"PW.[X_J]"_s, ranges.employers) +
           (ranges.group > 0 ? u"AND (X.[X_I]=%1) "_s.arg(ranges.group) : QString());
}

// Leaves out who ended before the period, begins after it, or has no dates at all.
QString periodCondition(bool wanted, TDateTime from, TDateTime to, QStringView begin = u"B.[Od]",
                        QStringView end = u"B.[Do]") {
    if (!wanted || from <= 0 || to <= 0)
        return {};
    return u" AND NOT (    ( (%1<%3) AND ((NOT %2 IS NULL) AND (%2<%3)) ) "
           u" OR ( (%1>%4) AND ((%2 IS NULL) OR (%2>%4)) )"
           u" OR ( (%1 IS NULL) AND (%2 IS NULL) ) ) "_s.arg(begin, end, dayInSelection(from),
                                                             dayInSelection(to));
}

} // namespace

QString SelectionSql::FromZatr() {
    return u"HISTORIA B WITH (NOLOCK) LEFT JOIN PRACOWNK A ON B.[X_IPracownik]=A.[X_I] "_s +
           joinsOfUnits(u'B');
}

QString SelectionSql::FromPrac() { return u"PRACOWNK A WITH (NOLOCK) "_s + joinsOfUnits(u'A'); }

QString SelectionSql::WhereZatr(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                                const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                                const QString &OdPracodawcy, const QString &DoPracodawcy, bool AktOnly,
                                const QString &Grupa, bool CheckZatrOnDay, TDateTime ZatrDateOd,
                                TDateTime ZatrDateDo, bool MainZatrOnly, const QString &OdJednostki,
                                const QString &DoJednostki) {
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, Grupa, OdPracodawcy,
                      DoPracodawcy, OdJednostki, DoJednostki);
    const bool byHistory = MainVar::mainHistory && MainVar::mainRapHist;
    QString where = storedEmployees.toString();
    where += rangeConditions(rangesInForce(), byHistory ? std::optional(ZatrDateOd) : std::nullopt);
    if (AktOnly)
        where += currentEmploymentsOnly;
    if (MainZatrOnly)
        where += u"AND (B.[X_Default]=1) "_s;
    where += ownEmploymentsOnly;
    return where + periodCondition(CheckZatrOnDay, ZatrDateOd, ZatrDateDo);
}

QString SelectionSql::WhereZatrExt(const QString &OdOddzialu, const QString &DoOddzialu,
                                   const QString &OdDzialu, const QString &DoDzialu, const QString &OdZespolu,
                                   const QString &DoZespolu, const QString &OdPracodawcy,
                                   const QString &DoPracodawcy, bool CheckZatr, bool, const QString &Grupa,
                                   bool CheckZatrOnDay, TDateTime ZatrDateOd, TDateTime ZatrDateDo,
                                   const QString &OdJednostki, const QString &DoJednostki) {
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, Grupa, OdPracodawcy,
                      DoPracodawcy, OdJednostki, DoJednostki);
    QString where = storedEmployees.toString() + u' ' + rangeConditions(rangesInForce());
    if (CheckZatr)
        where += currentEmploymentsOnly;
    where += ownEmploymentsOnly;
    return where + periodCondition(CheckZatrOnDay, ZatrDateOd, ZatrDateDo);
}

QString SelectionSql::WherePrac(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                                const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu,
                                const QString &OdPracodawcy, const QString &DoPracodawcy, bool CheckZatr,
                                bool CheckHist, const QString &Grupa, bool CheckZatrOnDay,
                                TDateTime ZatrDateOd, TDateTime ZatrDateDo, const QString &OdJednostki,
                                const QString &DoJednostki) {
    NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, Grupa, OdPracodawcy,
                      DoPracodawcy, OdJednostki, DoJednostki);
    QString where = storedEmployees.toString() + rangeConditions(rangesInForce());
    if (CheckZatr) // the OR would let removed employees back in
        where =
            u"((%1) OR ( (SELECT COUNT(B.[X_I]) FROM HISTORIA B WHERE (B.[X_IPracownik]=A.[X_I]) %2) >%3)) "
            u"AND (A.[Skasowany]=0) "_s.arg(where, CheckHist ? ownEmploymentsOnly : currentEmploymentsOnly,
                                            CheckHist ? u"0"_s : u"1"_s);
    return where + periodCondition(CheckZatrOnDay, ZatrDateOd, ZatrDateDo, u"A.[Data_zatrudnienia]",
                                   u"A.[Data_zwolnienia]");
}
