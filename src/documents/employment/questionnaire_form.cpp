/*
 * Builds a personal questionnaire as HTML, either with tags for the document engine to fill or
 * blank for writing by hand; isFilled decides. Functions at the top describe sections and
 * registers as data, and the form's methods append their markup to the body. Sections are rows of
 * a table that must be open already, so openBesidePhoto comes before the sections next to the
 * photo and closeBesidePhoto after them. Sections are numbered in the order of the calls.
 */
#include "documents/employment/questionnaire_form.h"

using namespace Qt::StringLiterals;

QuestionnaireSection educationSection() {
    return {u"WYKSZTAŁCENIE",
            2,
            {{u"wykształcenie", u"W_Wykształcenie"_s},
             {u"nazwa szkoły", u"W_Nazwa_szkoły"_s},
             {u"data ukończenia", u"W_Data_ukończenia_szkoły"_s},
             {u"ilość lat szkoły", u"W_Ilość_lat_szkoły"_s},
             {u"zawód", u"W_Zawód"_s},
             {u"specjalność wyuczona", u"W_Specjalność_wyuczona"_s},
             {u"stopień naukowy", u"W_Stopień_naukowy"_s}}};
}

// Kind "W" and column "Ulica" give the tag A_W_Ulica.
std::vector<QuestionnaireEntry> addressEntries(QStringView kind) {
    static constexpr QStringView labels[][2] = {{u"województwo", u"Województwo"},
                                                {u"powiat", u"Powiat"},
                                                {u"gmina", u"Gmina"},
                                                {u"ulica", u"Ulica"},
                                                {u"nr domu", u"Nr_domu"},
                                                {u"nr lokalu", u"Nr_lokalu"},
                                                {u"miejscowość", u"Miejscowość"},
                                                {u"kod pocztowy", u"Kod_pocztowy"},
                                                {u"poczta", u"Poczta"},
                                                {u"telefon", u"Telefon"},
                                                {u"fax", u"Fax"},
                                                {u"e-mail", u"E-mail"}};
    std::vector<QuestionnaireEntry> entries;
    for (const auto &[label, column] : labels)
        entries.push_back({label, u"A_%1_%2"_s.arg(kind, column)});
    return entries;
}

QuestionnaireSection personToNotifySection() {
    // An index into the labels of addressEntries: it skips województwo, powiat and gmina.
    // Reordering those labels changes what is left out here.
    static constexpr int street = 3; // whoever calls needs nothing before it
    const std::vector<QuestionnaireEntry> address = addressEntries(u"W");
    // The tag holds two: value() puts a # at either end, which makes #A_W_Imię# #A_W_Nazwisko# and
    // so prints both names in one cell.
    QuestionnaireSection section = {
        u"OSOBA, KTÓRĄ NALEŻY ZAWIADOMIĆ W RAZIE WYPADKU",
        3,
        {{.label = u"imię i nazwisko", .tag = u"A_W_Imię# #A_W_Nazwisko"_s, .isWide = true}}};
    section.entries.insert(section.entries.end(), address.begin() + street, address.end());
    return section;
}

QuestionnaireRegister earlierWorkRegister() {
    return {u"Historia",
            {{u"od", u"H_Od"_s, 10},
             {u"do", u"H_Do"_s, 10},
             {u"nazwa zakładu", u"H_Nazwa_zakładu"_s, 25},
             {u"rodzaj pracy", u"H_Rodzaj_pracy"_s, 25},
             {u"miejsce pracy", u"H_Miejsce_pracy"_s, 30}}};
}

// The blank form has two more columns without tags, to be filled in by hand. Their 10 and 12 bring
// the widths from 78 to 100.
QuestionnaireRegister familyRegister(bool isFilled) {
    QuestionnaireRegister family = {u"Członkowie rodziny",
                                    {{u"pokrewieństwo", u"R_Pokrewieństwo"_s, 20},
                                     {u"imię", u"R_Imię"_s, 15},
                                     {u"nazwisko", u"R_Nazwisko"_s, 25},
                                     {u"data ur.", u"R_Data_urodzenia"_s, 10},
                                     {u"uczy się", u"R_Uczy_się"_s, 8}}};
    if (!isFilled)
        family.columns.insert(family.columns.end(),
                              {{u"zasiłek rodzinny", {}, 10}, {u"zasiłek pielęgnacyjny", {}, 12}});
    return family;
}

// A blank form, or an entry without a tag, gets a hard space, so the cell isn't empty.
QString QuestionnaireForm::value(const QString &tag) const {
    return isFilled && !tag.isEmpty() ? u"#AON##%1##AOF#"_s.arg(tag) : u"&nbsp;"_s;
}

void QuestionnaireForm::addTitle(const QString &title) {
    add(u"<P ALIGN=CENTER><FONT SIZE=\"+2\"><B>%1</B></FONT></P>"_s.arg(title));
}

// --- The photo

// The choice ends before the loops, which can't stand inside one.
void QuestionnaireForm::openBesidePhoto() {
    // With a photo, an outer table is opened whose left cell holds the table of sections; without
    // one, just that table. closeBesidePhoto has to follow, with the sections in between.
    if (!isFilled)
        return openTable();
    add(u"#IF BrakZdjęcia#"_s);
    openTable();
    add(u"#ELSE#"_s);
    add(u"<table width=100% border=0 cellspacing=0 cellpadding=0><tr><td valign=top>"_s);
    openTable();
    add(u"#ENDIF#"_s);
}
void QuestionnaireForm::closeBesidePhoto() {
    if (!isFilled)
        return;
    // Without a photo there is nothing to do, as the table of sections simply goes on. Otherwise
    // that table and its cell end, the photo takes the right cell, and a new table is opened, so
    // that later sections find an open table in either case.
    add(u"#IF BrakZdjęcia#"_s);
    add(u"#ELSE#"_s);
    add(u"</table></td><td width=133 valign=top>"_s);
    add(u"<img src=\"#Zdjęcie#\" border=0 height=173 width=131 align=right>"_s);
    add(u"</td></tr></table>"_s);
    openTable();
    add(u"#ENDIF#"_s);
}

// --- Sections

void QuestionnaireForm::openSection(QStringView heading, int columns, QStringView counter) {
    // With a counter, the engine supplies the number through a tag and the form's own numbering
    // doesn't advance.
    const QString place = counter.isEmpty() ? QString::number(++number) : u"#%1#"_s.arg(counter);
    // The section is one row: its number, then a cell with a nested table. Both stay open until
    // closeSection.
    add(u"<tr style=\"break-inside: avoid\"><td width=19 valign=top align=center #bgCiemny#>%1.</td><td>"_s
            .arg(place));
    add(u"<table width=100% border=0 cellspacing=1 cellpadding=2 #_bgCiemny#>"_s);
    add(u"<tr><td colspan=%1 #bgCiemny#><b>%2</b></td></tr>"_s.arg(columns).arg(heading));
}
void QuestionnaireForm::closeSection() { add(u"</table></td></tr>"_s); }

void QuestionnaireForm::addEntries(const QuestionnaireSection &section) {
    static constexpr int valueWidths[] = {80, 30, 23};
    // "pairs" must be 1, 2 or 3, as it picks the width. A label gets the rest of its share: 100 -
    // 80 = 20, 50 - 30 = 20 or 33 - 23 = 10 percent.
    const int width = valueWidths[section.pairs - 1], labelWidth = 100 / section.pairs - width;
    // Blank rows get a height, to leave room for handwriting; filled ones adapt to their text.
    const auto heightOf = [&](const QuestionnaireEntry &entry) {
        return isFilled ? QString() : u" height=%1"_s.arg(section.rowHeight * (entry.isHigh ? 2 : 1));
    };
    int free = 0; // places of the row
    for (const QuestionnaireEntry &entry : section.entries) {
        if (free == 0) {
            add(u"<tr>"_s);
            free = section.pairs;
        }
        // The last one takes what is left of its row.
        const bool isLast = entry.isWide || &entry == &section.entries.back();
        // A pair takes two cells, and the label needs one of those left. The seventh entry of a
        // section with two pairs starts a row, so free is 2 and its value spans 2 * 2 - 1 = 3.
        const int cells = isLast ? 2 * free - 1 : 1;
        add(u"<td #bgJasny# width=%1% align=right%2>#SON#%3#SOF#</td>"_s.arg(labelWidth)
                .arg(heightOf(entry), entry.label));
        add(u"<td #_bgBiały# width=%1% colspan=%2>%3</td>"_s.arg(width).arg(cells).arg(value(entry.tag)));
        free = isLast ? 0 : free - 1;
        if (free == 0)
            add(u"</tr>"_s);
    }
}

// Twice the pairs, since the heading spans a label and a value for each; addEntries fills rows to
// the same total.
void QuestionnaireForm::addSection(const QuestionnaireSection &section, QStringView counter) {
    openSection(section.heading, 2 * section.pairs, counter);
    addEntries(section);
    closeSection();
}

void QuestionnaireForm::addRows(const QuestionnaireRegister &records, int emptyRows) {
    add(u"<tr>"_s);
    for (const QuestionnaireRegister::Column &column : records.columns)
        add(u"<td #bgJasny# width=%1% align=center>#SON#%2#SOF#</td>"_s.arg(column.width)
                .arg(column.heading));
    add(u"</tr>"_s);
    // A filled form needs the row once, inside a loop that the engine repeats over the category. A
    // blank one gets emptyRows copies of it, taller for writing.
    QString row = isFilled ? u"<tr>"_s : u"<tr height=30>"_s;
    for (const QuestionnaireRegister::Column &column : records.columns)
        row += u"<td #_bgBiały#>%1</td>"_s.arg(value(column.tag));
    row += u"</tr>"_s;
    if (isFilled)
        body += {u"#LOOP %1#"_s.arg(records.category), row, u"#ENDLOOP#"_s};
    else
        body += QStringList(emptyRows, row);
}

void QuestionnaireForm::addRegister(QStringView heading, const QuestionnaireRegister &records, int emptyRows,
                                    QStringView counter) {
    // The heading spans one cell per column, so the columns have to be complete before this call.
    openSection(heading, int(records.columns.size()), counter);
    addRows(records, emptyRows);
    closeSection();
}

void QuestionnaireForm::addSignature() {
    const QString dots(80, u'.');
    // A table of its own, kept on one page. The hard space of the blank form holds the line on
    // which the filled one prints place and date.
    add(u"<table width=100% border=0 style=\"break-inside: avoid\"><tr>"_s);
    add(u"<td width=50% align=center valign=bottom>%1<br>%2<br>#SON#miejscowość i data#SOF#</td>"_s.arg(
        isFilled ? u"#F_Miejscowość#, #AktualnaData#"_s : u"&nbsp;"_s, dots));
    add(u"<td width=50% align=center valign=bottom><br><br>%1<br>#SON#podpis osoby składającej kwestionariusz#SOF#</td>"_s
            .arg(dots));
    add(u"</tr></table>"_s);
}
