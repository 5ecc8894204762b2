/*
 * Writes the five sections of workplace factors as lines of HTML in which tags stand for the
 * values. Lists of rows give each factor's key, its wording and the kind of cells it needs; a row
 * becomes one table line with a mark in front, and its tags are built from the key. The Sections
 * class puts these lines in order and, for the collapsing form, sets them under conditions on the
 * factor's "_jest" tag. No data is read here: whoever fills the document must give values to the
 * same tags, so a key changed here must be changed there too.
 */
#include "documents/employment/referral_sections.h"

#include <vector>

using namespace Qt::StringLiterals;

namespace {

// The key is the stem of the row's tags: "Halas" gives "#Halas_czy#" for the mark, "#Halas_czas#"
// for the time and "#Halas_pomiary#" for the measurements. The kind decides which of them the row
// has.
struct Row {
    enum Kind { measured, monitored, result, wholeWidth, described, vehicle };
    QStringView key;
    Kind kind;
    QStringView label;
    QStringView prefix = {}; // of the description; of a vehicle the options' common beginning
};

const std::vector<Row> physical = {
    {u"Halas", Row::measured, u"hałas"},
    {u"Ultradz", Row::measured, u"ultradźwięki"},
    {u"Wibrmiej", Row::measured, u"wibracja miejscowa"},
    {u"Wibrogol", Row::measured, u"wibracja ogólna"},
    {u"Promjona", Row::measured, u"promieniowanie jonizujące kat. A"},
    {u"Promjonb", Row::measured, u"promieniowanie jonizujące kat. B"},
    {u"Promelektrom", Row::measured, u"promieniowanie i pole elektromagnetyczne"},
    {u"Promnadf", Row::measured, u"promieniowanie nadfioletowe"},
    {u"Prompodcz", Row::measured, u"promieniowanie podczerwone"},
    {u"Promlaser", Row::measured, u"promieniowanie laserowe"},
    {u"Promwidz", Row::measured, u"promieniowanie widzialne światło"},
    {u"Mikrokgoracy", Row::measured, u"mikroklimat gorący"},
    {u"Mikrokzimny", Row::measured, u"mikroklimat zimny"},
    {u"Cisnienie", Row::measured, u"zwiększone lub obniżone ciśnienie atmosferyczne"},
};
// The labels are tags themselves, so the name of each dust comes in when the document is filled.
// The chemicals below work the same way.
const std::vector<Row> dusts = {
    {u"Pyl1", Row::measured, u"#Pyl1_nazwa#"},
    {u"Pyl2", Row::measured, u"#Pyl2_nazwa#"},
    {u"Pyl3", Row::measured, u"#Pyl3_nazwa#"},
};
const std::vector<Row> chemicals = {
    {u"Czynnchem1", Row::measured, u"#Czynnchem1_nazwa#"},
    {u"Czynnchem2", Row::measured, u"#Czynnchem2_nazwa#"},
    {u"Czynnchem3", Row::measured, u"#Czynnchem3_nazwa#"},
    {u"Czynnchem4", Row::measured, u"#Czynnchem4_nazwa#"},
    {u"Czynnchem5", Row::measured, u"#Czynnchem5_nazwa#"},
    {u"Czynnchem6", Row::measured, u"#Czynnchem6_nazwa#"},
};
const std::vector<Row> biological = {
    {u"Wzwb", Row::result, u"Wirus zapalenia wątroby typ B (HBV)"},
    {u"Wzwc", Row::result, u"Wirus zapalenia wątroby typ C (HCV)"},
    {u"Hiv", Row::result, u"Ludzki wirus niedoboru odporności nabytej (HIV)"},
    {u"Brucella", Row::result, u"Pałeczki Brucella abortus bovis"},
    {u"Grzyby", Row::result, u"Promieniowce termofilne, grzyby pleśniowe i inne o działaniu uczulającym"},
    {u"Gruzlica", Row::result, u"Prątek gruźlicy"},
    {u"Kzm", Row::result, u"Wirus kleszczowego zapalenia mózgu"},
    {u"Borrelia", Row::result, u"Borrelia burgdorferi"},
    {u"Innebio", Row::result, u"Inne szkodliwe czynniki biologiczne"},
};

// Of the last section, in two parts: between them stand the entries with rows of their own on both forms.
// Double blanks belong to the form's text.
const std::vector<Row> otherFactors = {
    {u"maszyny_pojazdy", Row::result,
     u"praca związana z obsługą narzędzi, maszyn  urządzeń i poruszających się poza drogami publicznymi "
     u"pojazdów "
     "mechanicznych (takich, jak wózki widłowe, koparkoładowarki itp.)"},
    {u"Monitor", Row::monitored, u"obsługa monitora komputerowego"},
    {u"kierowanie_pojazdy", Row::result,
     u"praca na stanowiskach związanych z kierowaniem pojazdami, szkoleniem  i egzaminowaniem kierowców"},
    {u"kierpojuprz", Row::vehicle, u"kierowanie pojazdu uprzywilejowanego kat. ", u"uprzzasw"},
    {u"kiersam", Row::vehicle, u"kierowca samochodu kat. ", u"kiersamzasw"},
    {u"pracazbronia", Row::wholeWidth, u"praca z bronią palną"},
    {u"sprawnosc", Row::described, u"praca wymagająca sprawności psychoruchowej", u"rodzaj"},
    {u"wysokosc", Row::described, u"praca na wysokości"},
    {u"zmianowa", Row::described, u"praca zmianowa, w tym praca w porze nocnej"},
    {u"fizyczna", Row::described,
     u"praca fizyczna z wydatkiem energetycznym na pracę powyżej 1500 kcal (8 godzin lub 3 kcal/min) dla "
     u"mężczyzn i "
     "powyżej 1000 kcal (8 godzin lub ponad 2 kcal/min) dla kobiet"},
    {u"wymuszpoz", Row::wholeWidth, u"praca w wymuszonej pozycji"},
    {u"monotyp", Row::wholeWidth, u"praca wymagająca ruchów monotypowych kończyn"},
    {u"wysglosowy", Row::wholeWidth, u"praca wymagająca stałego i długotrwałego wysiłku głosowego"},
    {u"inne_niebezpieczne", Row::result, u"inne prace związane z narażeniem na czynnik niebezpieczny"},
    {u"inne_uciazliwe", Row::result, u"praca w narażeniu na inny czynnik szkodliwy lub uciążliwy"},
    {u"nie_wystepuja", Row::result,
     u"prace na stanowiskach, na których nie występują czynniki niebezpieczne, szkodliwe lub uciążliwe"},
};
// These have no wording of their own to print when unused, so they stand under a condition on both
// forms, unlike the other rows.
const std::vector<Row> extraFactors = {
    {u"innyniebezp1", Row::described, u"inne czynniki : "},
    {u"innyniebezp2", Row::described, u"inne czynniki : "},
    {u"innyniebezp3", Row::described, u"inne czynniki : "},
    {u"innyniebezp4", Row::described, u"inne czynniki : "},
    {u"innyniebezp5", Row::described, u"inne czynniki : "},
    {u"innyniebezp6", Row::described, u"inne czynniki : "},
};
// Drawn by psychosocialLines and not by cellsOf, so its kind has no effect. It is a Row so that
// addLastSection can count it among the factors that may all be absent.
const Row psychosocial = {u"czynnpsychosp", Row::wholeWidth, u"niekorzystne czynniki psychospołeczne"};

const QString openTable = u"<table width=100% border=0 cellspacing=0 cellpadding=1 #_bgBiały#>"_s;
const QString closeTable = u"</table>"_s;

// The tag is the source of the image, so a picture must be set for it, not a text. The inner
// table's background shows through the spacing of one pixel around its cell and so draws the frame
// of the box.
QString mark(QStringView key) {
    return u"<td width=16 valign=top><table border=0 cellspacing=1 cellpadding=0 #_bgCzarny#><tr><td "
           u"#_bgBiały#>"
           "<img src=\"#%1_czy#\" width=9 height=9></td></tr></table></td>"_s.arg(key);
}

// The label has no width and takes what the other cells leave. For a measured factor these are 18%
// and 30%, so it gets about 52%, less the 16 pixels of the mark.
QString cellsOf(const Row &row) {
    const QString label = u"<td>%1</td>"_s.arg(row.label),
                  results = u"<td width=30%>#%1_pomiary#</td>"_s.arg(row.key);
    const QString time = u"<td width=18%>czas narażenia #%1_czas#</td>"_s.arg(row.key);
    switch (row.kind) {
    case Row::measured:
        return label + time + u"<td width=30%>pomiary #%1_pomiary#</td>"_s.arg(row.key);
    case Row::monitored:
        return label + time + results;
    case Row::result:
        return label + results;
    case Row::wholeWidth:
        return label;
    // Only a row with a prefix has a word before its description: "sprawnosc" gives "rodzaj
    // #sprawnosc_opis#".
    case Row::described:
        return label + u"<td width=40%>%1 #%2_opis#</td>"_s.arg(row.prefix, row.key);
    // The two certificates are options with marks of their own. The prefix "uprzzasw" gives
    // "#uprzzaswprac_czy#" for the employer's and "#uprzzaswkomun_czy#" for the other, so these
    // joined names must be options of a workplace factor to get a value.
    case Row::vehicle:
        return label + u"<td width=12%>#%1_kat#</td>"_s.arg(row.key) +
               mark(row.prefix.toString() + u"prac"_s) + u"<td width=18%>zaś. dla Pracodawcy</td>"_s +
               mark(row.prefix.toString() + u"komun"_s) +
               u"<td width=28%>zaś. dla Wydziału Komunikacji</td>"_s;
    }
    // Not reached by the kinds above, which all return; it only gives the function a value at its
    // end.
    return {};
}

QString lineOf(const Row &row) { return u"<tr>"_s + mark(row.key) + cellsOf(row) + u"</tr>"_s; }

// The empty first cell indents the options below the mark of their heading. Each line of this
// table adds up to five columns: here five cells, in the heading a mark and a span of four, in the
// last line two cells and a span of three.
QString optionsLine(QStringView first, QStringView firstLabel, QStringView second, QStringView secondLabel) {
    return u"<tr><td width=16></td>"_s + mark(first) + u"<td width=45%>%1</td>"_s.arg(firstLabel) +
           mark(second) + u"<td>%1</td></tr>"_s.arg(secondLabel);
}

QStringList psychosocialLines() {
    return {
        openTable,
        u"<tr>"_s + mark(psychosocial.key) + u"<td colspan=4>%1</td></tr>"_s.arg(psychosocial.label),
        optionsLine(u"dopinf", u"stały duży dopływ informacji i gotowość do odpowiedzi", u"standec",
                    u"stanowisko decyzyjne i związane z odpowiedzialnością"),
        optionsLine(u"narazenie", u"narażenie życia", u"monotonia", u"monotonia pracy"),
        u"<tr><td width=16></td>"_s + mark(u"organizacja") +
            u"<td colspan=3>organizacja pracy (praca pod presją czasu, nierównomierne obciążenie pracą, inne)</td></tr>"_s,
        closeTable};
}

// Collects the lines of one form in result. Each add function appends at the end, so the order of
// calls is the order on paper, and an object serves for a single call of lines(): a second one
// would append all sections again.
class Sections {
public:
    explicit Sections(ReferralForm form) : form(form) {}

    QStringList lines() {
        addSection(u"I. Czynniki fizyczne:", physical);
        addSection(u"II. Pyły:", dusts);
        addSection(u"III. Czynniki chemiczne:", chemicals);
        addSection(u"IV. Czynniki biologiczne:", biological);
        addLastSection();
        return result;
    }

private:
    bool collapses() const { return form == ReferralForm::collapsing; }

    // For "Halas" and "T" the lines stand between #IF Halas_jest="T"# and #ENDIF#. The state must
    // be spelled exactly as the filling code writes it.
    void addWhen(QStringView key, QStringView state, const QStringList &lines) {
        result += u"#IF %1_jest=\"%2\"#"_s.arg(key, state);
        result += lines;
        result += u"#ENDIF#"_s;
    }

    // On the whole form every row is printed and only its mark tells whether the factor occurs. On
    // the collapsing form the row itself disappears.
    void addRows(const std::vector<Row> &rows) {
        for (const Row &row : rows)
            if (collapses())
                addWhen(row.key, u"T", {lineOf(row)});
            else
                result += lineOf(row);
    }

    // Shown when none of them occurs.
    void addNone(const std::vector<Row> &rows) {
        // The conditions are nested, which joins them by "and": for the three dusts, three #IF
        // lines open, and the text inside is reached only if all three are "N". One factor with
        // "T" is enough to hide it.
        for (const Row &row : rows)
            result += u"#IF %1_jest=\"N\"#"_s.arg(row.key);
        result += u"<tr><td width=16></td><td colspan=3>nie występują</td></tr>"_s;
        // Closes as many conditions as were opened above. One too few would put everything that
        // follows under the condition of the first factor.
        for (size_t row = 0; row < rows.size(); ++row)
            result += u"#ENDIF#"_s;
    }

    void addHeading(QStringView heading) { result += u"<B>%1</B>"_s.arg(heading); }

    void addSection(QStringView heading, const std::vector<Row> &rows) {
        addHeading(heading);
        result += openTable;
        addRows(rows);
        // Must come before the table is closed, as it writes a table row.
        if (collapses())
            addNone(rows);
        result += closeTable;
    }

    void addLastSection() {
        addHeading(u"V. Inne czynniki, w tym niebezpieczne:");
        // The condition encloses the whole table, so nothing of the options is left when the main
        // factor does not occur, even though they have marks of their own.
        if (collapses())
            addWhen(psychosocial.key, u"T", psychosocialLines());
        else
            result += psychosocialLines();
        // The conditions go around the tables too, so that a factor left out leaves no empty table
        // behind.
        for (const Row &row : otherFactors) { // as wide as each needs, so each in a table of its own
            const QStringList table = {openTable, lineOf(row), closeTable};
            if (collapses())
                addWhen(row.key, u"T", table);
            else
                result += table;
        }
        // The two forms are filled with different states: the collapsing one has "T" or "N", the
        // whole one "X" or nothing. Testing for the wrong letter would hide these rows for good.
        for (const Row &row : extraFactors)
            addWhen(row.key, collapses() ? u"T" : u"X", {openTable, lineOf(row), closeTable});
        // The whole form has already listed its factors with their marks, so it needs no line for
        // their absence.
        if (!collapses())
            return;
        // The section counts as empty only if the psychosocial factor, the 16 rows of otherFactors
        // and the 6 of extraFactors are all absent, which makes 23 nested conditions. A list added
        // to this section must be added here as well, or "nie występują" could appear beside one
        // of its rows.
        std::vector<Row> all = {psychosocial};
        all.insert(all.end(), otherFactors.begin(), otherFactors.end());
        all.insert(all.end(), extraFactors.begin(), extraFactors.end());
        result += openTable;
        addNone(all);
        result += closeTable;
    }

    const ReferralForm form;
    QStringList result;
};

} // namespace

// A new object for each call, so the lines of one form never run into those of another.
QStringList factorSections(ReferralForm form) { return Sections(form).lines(); }
