/*
 * Writes the paid garnishments into the document's tags, both as separate lists of lines and as
 * ready table rows. Each garnishment adds one entry to every list of names, so lines with the same
 * index belong together. Amounts can be withheld, and a text from the caller stands in when there
 * are no garnishments.
 */
#include "documents/earnings_certificate/garnishment_texts.h"

#include "documents/catalogue/built_in_document.h"
#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/engine/tag_modifiers.h"

using namespace Qt::StringLiterals;

namespace {

// The amount stays beside its matter, however many lines that takes.
QString rowOf(const QString &matter, const QString &amount, bool withHeadings) {
    const auto heading = [&](const QString &text) { return withHeadings ? smallHeading(text) : QString(); };
    return u"<tr><td colspan=2 width=70% valign=top #_bgBiały#>%1</td><td valign=top #_bgBiały#>%2</td></tr>"_s
        .arg(heading(u"oznaczenie komornika i numer sprawy egzekucyjnej"_s) + matter,
             heading(u"wysokość potrąconych kwot"_s) + amount);
}

// As far as it was entered. A paper that names neither leaves room to write them in.
QString matterOf(const QString &bailiff, const QString &matter) {
    QStringList known = {bailiff, matter};
    // Empty and null strings compare equal in Qt, so both go, and no stray separator remains
    // beside a single known part.
    known.removeAll(QString());
    return known.isEmpty() ? QString(40, u'.') : html(known.join(u" : "_s));
}

} // namespace

void setGarnishmentTags(BuiltInDocument &document, const std::vector<PaidGarnishment> &garnishments,
                        const QString &whenNone, bool withAmounts) {
    QStringList matters, amounts, fullNames, allNames;
    for (const PaidGarnishment &each : garnishments) {
        matters += matterOf(each.bailiff, each.matter);
        if (withAmounts)
            amounts += highlighted(currencyText(each.paid)) + u" zł"_s;
        // An empty line keeps the place of a garnishment without a full name, so the later ones
        // stay level with the other lists.
        fullNames += each.fullName.isEmpty() ? QString() : matterOf(each.fullName, each.matter);
        allNames += matterOf((each.bailiff + u' ' + each.fullName).trimmed(), each.matter);
    }
    const auto set = [&](QStringView tag, const QStringList &lines) {
        // The text for none goes in even when amounts are withheld.
        document.set(tag, TagText::markup(garnishments.empty() ? whenNone : lines.join(u"<br>"_s)));
    };
    set(u"#OznaczenieKomornika#", matters);
    set(u"#OznaczenieKomornikaNazwaiAdres#", fullNames);
    set(u"#OznaczenieKomornikaSkrotNazwaiAdres#", allNames);
    set(u"#WysokośćPotrąconychKwot#", amounts);
    // The table is built only for a document that uses its tag.
    if (!document.Tags.contains(garnishmentRows.toString()))
        return;
    QString rows = garnishments.empty() ? rowOf(whenNone, whenNone, true) : QString();
    // Only the first row carries headings. With amounts withheld that list is empty, and value(i)
    // then gives an empty text instead of reading past the end.
    for (qsizetype i = 0; i < matters.size(); ++i)
        rows += rowOf(matters[i], amounts.value(i), i == 0);
    document.set(garnishmentRows, TagText::markup(rows));
}
