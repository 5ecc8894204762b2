#include "personnel/organisation/selection_html.h"

#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace {

QString unitNameInHtml(QString name) {
    return name.replace(u'&', u"&amp;"_s).replace(u'<', u"&lt;"_s).replace(u'>', u"&gt;"_s);
}

QString rangeInHtml(QStringView ofOne, QStringView all, const QString &from, const QString &to) {
    if (from.isEmpty())
        return u"<B>Wszystkie %1</B>"_s.arg(all);
    return u"Od %1: <B>%2</B> do %1: <B>%3</B>"_s.arg(ofOne, unitNameInHtml(from), unitNameInHtml(to));
}

// Of texts for branch, department, team and perhaps unit.
QStringList ofLevelsInUse(const QStringList &texts) { return MainVar::mainExDzial ? texts : texts.mid(1, 1); }

QStringList rangesInHtml(const QString &OdOddzialu, const QString &DoOddzialu, const QString &OdDzialu,
                         const QString &DoDzialu, const QString &OdZespolu, const QString &DoZespolu) {
    return {rangeInHtml(u"oddziału", u"oddziały", OdOddzialu, DoOddzialu),
            rangeInHtml(u"działu", u"działy", OdDzialu, DoDzialu),
            rangeInHtml(u"zespołu", u"zespoły", OdZespolu, DoZespolu)};
}

QString tableOfRanges(const QStringList &ranges, const QString &tableColour, const QString &cellColour) {
    const QString cell = u"<tr><td bgcolor=%1 align=center width=100%><FONT SIZE=4>"_s.arg(cellColour);
    return u"<table bgcolor=%1 cellspacing=0 cellpadding=1 width=\"100%\">"_s.arg(tableColour) + cell +
           ofLevelsInUse(ranges).join(u"</td></tr>"_s + cell) + u"</td></TR></table>"_s;
}

QString columnOfLevels(const QStringList &texts, QStringView alignment, const QString &colour) {
    QString html = u"<table cellspacing=0 cellpadding=0 WIDTH=\"100%\" bgcolor=%1 >"_s.arg(colour);
    for (const QString &text : ofLevelsInUse(texts))
        html +=
            u" <TR><TD bgcolor=%1 VALIGN=\"CENTER\" ALIGN=\"JUSTIFY\"><P ALIGN=\"%2\">%3</P></TD></TR>"_s.arg(
                colour, alignment, text);
    return html + u" </table>"_s;
}

} // namespace

QString SelectionHtml::DzialyToHTML(const QString &OdOddzialu, const QString &DoOddzialu,
                                    const QString &OdDzialu, const QString &DoDzialu,
                                    const QString &OdZespolu, const QString &DoZespolu,
                                    const QString &OdJednostki, const QString &DoJednostki,
                                    const QString &KolorTabeli, const QString &KolorKomorki) {
    QStringList ranges = rangesInHtml(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu);
    ranges += rangeInHtml(u"jednostki", u"jednostki", OdJednostki, DoJednostki);
    return tableOfRanges(ranges, KolorTabeli, KolorKomorki);
}

QString SelectionHtml::DzialyToHTML(const QString &OdOddzialu, const QString &DoOddzialu,
                                    const QString &OdDzialu, const QString &DoDzialu,
                                    const QString &OdZespolu, const QString &DoZespolu,
                                    const QString &KolorTabeli, const QString &KolorKomorki) {
    return tableOfRanges(rangesInHtml(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu),
                         KolorTabeli, KolorKomorki);
}

QString SelectionHtml::DzialyNaglowekToHTML(const QString &KolorKomorki) {
    return columnOfLevels({u" Oddział"_s, u" Dział"_s, u" Zespół"_s}, u"CENTER", KolorKomorki);
}

QString SelectionHtml::DzialyNazwaToHTML(const QString &KolorKomorki) const {
    QStringList names;
    for (const TField *unit : {&ZatrT[u"Oddzial"], &ZatrT[u"Dzial"], &ZatrT[u"Zespol"]})
        names += unit->AsString().isEmpty() ? u"&nbsp"_s : unitNameInHtml(unit->AsString());
    return columnOfLevels(names, u"LEFT", KolorKomorki);
}
