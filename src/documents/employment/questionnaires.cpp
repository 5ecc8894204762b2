// The personnel questionnaire, filled with the employee's data or left empty for his pen.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/html.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/picture_file.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int filled = 25, toBeFilled = 26;

// --- The form

struct Entry {
    QStringView label, tag;
    bool isHigh = false; // room for handwriting
};

struct Section {
    QStringView heading;
    int pairs; // label and value, side by side
    std::vector<Entry> entries;
};

const QStringView dottedStatement = u"Oświadczam, że dane zawarte w pkt.1,2,4 i 6 są zgodne z dowodem "
                                    u"osobistym . . . . . . . . . . . . . . . . . . . . "
                                    "wydanym przez . . . . . . . . . . . . . . . . . . . . . . . . . . . . . "
                                    ". . . . . . . . . . . . . . . . . . . . . "
                                    ". . . .";

const std::vector<Section> personalSections = {
    {u"IMIĘ I NAZWISKO",
     2,
     {{u"imię (imiona)", u"P_Imię# #D_Drugie_imię"},
      {u"nazwisko", u"P_Nazwisko"},
      {u"imię ojca", u"D_Imię_ojca"},
      {u"imię matki", u"D_Imię_matki"},
      {u"nazwisko rodowe", u"D_Nazwisko_rodowe"},
      {u"nazwisko rodowe matki", u"D_Nazwisko_rodowe_matki"}}},
    {u"DATA I MIEJSCE URODZENIA",
     2,
     {{u"data urodzenia", u"D_Data_urodzenia"}, {u"miejsce urodzenia", u"D_Miejsce_urodzenia"}}},
    {u"OBYWATELSTWO", 1, {{u"obywatelstwo", u"D_Obywatelstwo"}}},
};

const std::vector<Section> schoolSections = {
    {u"NUMER EWIDENCYJNY (PESEL)", 1, {{u"PESEL", u"D_PESEL"}}},
    {u"MIEJSCE ZAMELDOWANIA",
     3,
     {{u"województwo", u"A_M_Województwo"},
      {u"powiat", u"A_M_Powiat"},
      {u"gmina", u"A_M_Gmina"},
      {u"ulica", u"A_M_Ulica"},
      {u"nr domu", u"A_M_Nr_domu"},
      {u"nr lokalu", u"A_M_Nr_lokalu"},
      {u"miejscowość", u"A_M_Miejscowość"},
      {u"kod pocztowy", u"A_M_Kod_pocztowy"},
      {u"poczta", u"A_M_Poczta"},
      {u"telefon", u"A_M_Telefon"},
      {u"fax", u"A_M_Fax"},
      {u"e-mail", u"A_M_E-mail"},
      {u"adres do korespondencji", u"A_AdresKorespondencyjny"}}},
    {u"WYKSZTAŁCENIE",
     2,
     {{u"wykształcenie", u"W_Wykształcenie"},
      {u"nazwa szkoły", u"W_Nazwa_szkoły"},
      {u"data ukończenia szkoły", u"W_Data_ukończenia_szkoły"},
      {u"ilość lat szkoły", u"W_Ilość_lat_szkoły"},
      {u"zawód", u"W_Zawód"},
      {u"specjalność wyuczona", u"W_Specjalność_wyuczona"},
      {u"stopień naukowy", u"W_Stopień_naukowy"}}},
    {u"WYKSZTAŁCENIE UZUPEŁNIAJĄCE", 1, {{u"ukończone kursy", u"W_Ukończone_kursy"}}},
};

const Section skills = {u"DODATKOWE UPRAWNIENIA, UMIEJĘTNOŚCI, ZAINTERESOWANIA",
                        1,
                        {{u"biegła znajomość języków obcych", u"W_Biegła_znajom.jęz.obcych"},
                         {u"słaba znajomość języków obcych", u"W_Słaba_znajom.jęz.obcych"},
                         {u"prawo jazdy", u"W_Prawo_jazdy", true},
                         {u"inne umiejętności", u"W_Inne_umiejętności", true}}};

const std::vector<Section> lastSections = {
    {u"POWSZECHNY OBOWIĄZEK OBRONY",
     2,
     {{u"stosunek do obowiązku obrony", u"O_Stosunek_do_obow.obrony"},
      {u"przynależność wojskowa", u"O_Przynależność_wojskowa"},
      {u"stopień wojskowy", u"O_Stopień_wojskowy"},
      {u"nr książeczki wojskowej", u"O_Nr_książeczki_wojskowej"},
      {u"specjalność wojskowa", u"O_Specjalność_wojskowa"},
      {u"przydział mobilizacyjny", u"O_Przydział_mobilizacyjny"}}},
    {u"OSOBA, KTÓRĄ NALEŻY ZAWIADOMIĆ W RAZIE WYPADKU",
     3,
     {{u"imię i nazwisko", u"A_W_Imię# #A_W_Nazwisko"},
      {u"ulica", u"A_W_Ulica"},
      {u"nr domu", u"A_W_Nr_domu"},
      {u"nr lokalu", u"A_W_Nr_lokalu"},
      {u"miejscowość", u"A_W_Miejscowość"},
      {u"kod pocztowy", u"A_W_Kod_pocztowy"},
      {u"poczta", u"A_W_Poczta"},
      {u"telefon", u"A_W_Telefon"},
      {u"fax", u"A_W_Fax"},
      {u"e-mail", u"A_W_E-mail"}}},
};

// Lines that repeat for each record of a register.
struct Register {
    QStringView category;
    struct Column {
        QStringView heading, tag;
        int width;
    };
    std::vector<Column> columns;
    int emptyRows;
};

const Register earlierWork = {u"Historia",
                              {{u"od", u"H_Od", 10},
                               {u"do", u"H_Do", 10},
                               {u"nazwa zakładu", u"H_Nazwa_zakładu", 25},
                               {u"rodzaj pracy", u"H_Rodzaj_pracy", 25},
                               {u"miejsce pracy", u"H_Miejsce_pracy", 30}},
                              7};
const Register family = {u"Członkowie rodziny",
                         {{u"pokrewieństwo", u"R_Pokrewieństwo", 16},
                          {u"imię", u"R_Imię", 16},
                          {u"nazwisko", u"R_Nazwisko", 24},
                          {u"data ur.", u"R_Data_urodzenia", 12},
                          {u"uczy się", u"R_Uczy_się", 10}},
                         5};
const std::vector<Register::Column> familyBenefits = {{u"zasiłek rodzinny", u"", 10},
                                                      {u"zasiłek pielęgnacyjny", u"", 12}};

class QuestionnaireBody {
public:
    explicit QuestionnaireBody(bool isFilled) : isFilled(isFilled) {}

    QStringList lines() {
        add(u"@title");
        if (isFilled)
            openBesidePhoto();
        else
            add(u"<table width=100% border=0 cellspacing=0 cellpadding=1>");
        addSections(personalSections);
        if (isFilled)
            closeBesidePhoto();
        addSections(schoolSections);
        addRegister(u"PRZEBIEG DOTYCHCZASOWEGO ZATRUDNIENIA", earlierWork);
        addSection(skills);
        addFamily();
        addSections(lastSections);
        addStatement();
        add(u"</table>");
        addSignature();
        return body;
    }

private:
    void add(QStringView line) { body += line.toString(); }
    void add(const QString &line) { body += line; }

    // The choice ends before the loops, which can't stand inside one.
    void openBesidePhoto() {
        add(u"#IF BrakZdjęcia#");
        add(u"<table width=100% border=0 cellspacing=0 cellpadding=1>");
        add(u"#ELSE#");
        add(u"<table width=100% border=0 cellspacing=0 cellpadding=0><tr><td valign=top>");
        add(u"<table width=100% border=0 cellspacing=0 cellpadding=1>");
        add(u"#ENDIF#");
    }
    void closeBesidePhoto() {
        add(u"#IF BrakZdjęcia#");
        add(u"#ELSE#");
        add(u"</table></td><td width=133 valign=top>");
        add(u"<img src=\"#Zdjęcie#\" border=0 height=173 width=131 align=right>");
        add(u"</td></tr></table>");
        add(u"<table width=100% border=0 cellspacing=0 cellpadding=1>");
        add(u"#ENDIF#");
    }

    void openSection(QStringView heading, int columns) {
        add(u"<tr><td width=19 valign=top align=center #bgCiemny#>%1.</td><td>"_s.arg(++number));
        add(u"<table width=100% border=0 cellspacing=1 cellpadding=2 #_bgCiemny#>");
        add(u"<tr><td colspan=%1 #bgCiemny#><b>%2</b></td></tr>"_s.arg(columns).arg(heading));
    }
    void closeSection() { add(u"</table></td></tr>"); }

    QString value(QStringView tag) const { return isFilled ? u"#AON##%1##AOF#"_s.arg(tag) : u"&nbsp;"_s; }
    QString height(bool isHigh) const {
        return isFilled ? QString() : isHigh ? u" height=60"_s : u" height=30"_s;
    }

    void addEntries(const Section &section) {
        static constexpr int valueWidths[] = {80, 30, 23};
        const int width = valueWidths[section.pairs - 1], labelWidth = 100 / section.pairs - width;
        const int count = int(section.entries.size());
        for (int first = 0; first < count; first += section.pairs) {
            add(u"<tr>");
            for (int place = first; place < std::min(first + section.pairs, count); ++place) {
                const Entry &entry = section.entries[size_t(place)];
                // The last one takes what is left of its row.
                const int cells = place == count - 1 ? 2 * (first + section.pairs - place) - 1 : 1;
                add(u"<td #bgJasny# width=%1% align=right%2>#SON#%3#SOF#</td>"_s.arg(labelWidth)
                        .arg(height(entry.isHigh), entry.label));
                add(u"<td #_bgBiały# width=%1% colspan=%2>%3</td>"_s.arg(width).arg(cells).arg(
                    value(entry.tag)));
            }
            add(u"</tr>");
        }
    }
    void addSection(const Section &section) {
        openSection(section.heading, 2 * section.pairs);
        addEntries(section);
        closeSection();
    }
    void addSections(const std::vector<Section> &sections) {
        for (const Section &section : sections)
            addSection(section);
    }

    void addRows(const Register &records) {
        add(u"<tr>");
        for (const Register::Column &column : records.columns)
            add(u"<td #bgJasny# width=%1% align=center>#SON#%2#SOF#</td>"_s.arg(column.width)
                    .arg(column.heading));
        add(u"</tr>");
        if (isFilled)
            add(u"#LOOP %1#"_s.arg(records.category));
        for (int row = 0; row < (isFilled ? 1 : records.emptyRows); ++row) {
            QString line = u"<tr>"_s;
            for (const Register::Column &column : records.columns)
                line += u"<td #_bgBiały#>%1</td>"_s.arg(value(column.tag));
            add(line + u"</tr>"_s);
        }
        if (isFilled)
            add(u"#ENDLOOP#");
    }
    void addRegister(QStringView heading, const Register &records) {
        openSection(heading, int(records.columns.size()));
        addRows(records);
        closeSection();
    }

    void addFamily() {
        Register records = family;
        if (!isFilled)
            records.columns.insert(records.columns.end(), familyBenefits.begin(), familyBenefits.end());
        const int columns = int(records.columns.size());
        openSection(u"STAN RODZINNY", columns);
        add(u"<tr><td #bgJasny# align=right>#SON#stan cywilny#SOF#</td><td #_bgBiały# colspan=%1>%2</td></tr>"_s
                .arg(columns - 1)
                .arg(value(u"D_Stan_cywilny")));
        addRows(records);
        closeSection();
    }

    void addStatement() {
        openSection(u"Oświadczenie", 1);
        if (isFilled)
            add(u"<tr><td #_bgBiały#>#Oświadczenie#</td></tr>");
        else
            add(u"<tr><td #_bgBiały# height=30>&nbsp;</td></tr>");
        closeSection();
    }

    void addSignature() {
        const QString dots(60, u'.');
        add(u"<table width=100% border=0><tr>");
        add(u"<td width=50% align=center valign=bottom>%1<br>%2<br>#SON#miejscowość i data#SOF#</td>"_s.arg(
            isFilled ? u"#F_Miejscowość#, #AktualnaData#"_s : u"&nbsp;"_s, dots));
        add(u"<td width=50% align=center valign=bottom><br><br>%1<br>#SON#podpis osoby składającej kwestionariusz#SOF#</td>"_s
                .arg(dots));
        add(u"</tr></table>");
    }

    const bool isFilled;
    QStringList body;
    int number = 0;
};

// --- The values

QString emphasised(const QString &data) { return u"#AON#%1#AOF#"_s.arg(html(data)); }

// The identity card goes before the passport.
TagText statement(const QString &identityCard, const QString &issuedBy, const QString &passport) {
    const QString agrees = u"Oświadczam, że dane zawarte w pkt.1,2,4 i 6 są zgodne z "_s;
    if (!identityCard.isEmpty())
        return TagText::markup(agrees + u"dowodem osobistym %1 wydanym przez %2"_s.arg(
                                            emphasised(identityCard), emphasised(issuedBy)));
    if (!passport.isEmpty())
        return TagText::markup(agrees + u"paszportem nr %1"_s.arg(emphasised(passport)));
    return dottedStatement.toString();
}

void fillQuestionnaire(BuiltInDocument &document) {
    const auto &person = PDM->PracDaneT;
    const QString photo =
        pictureFile(person[u"Zdjecie"], u"z%1.bmp"_s.arg(person[u"X_IPracownik"].AsInteger()));
    document.set(u"#Zdjęcie#", photo, {});
    document.set(u"#BrakZdjęcia#", photo.isEmpty() ? u"Tak"_s : u"Nie"_s);
    document.set(u"#Oświadczenie#",
                 statement(person[u"Seria_i_nr_DO"].AsString(), person[u"Organ_wydajacy_DO"].AsString(),
                           person[u"Paszport"].AsString()));
}

const DocumentContent::Registration questionnaire{{
    .document = filled,
    .tags = {{u"#Zdjęcie#", u"Zdjęcie pracownika"},
             {u"#BrakZdjęcia#", u"czy nie ma zdjęcia pracownika (IF..ENDIF)"},
             {u"#Oświadczenie#", u"Oświadczenie osoby wypełniającej kwestionariusz"}},
    .prepare = [](BuiltInDocument &) { openWithMasters(*PDM->PracDaneT); },
    .fill = fillQuestionnaire,
    .body = [] { return QuestionnaireBody(true).lines(); },
}};
const DocumentContent::Registration emptyQuestionnaire{{
    .document = toBeFilled,
    .body = [] { return QuestionnaireBody(false).lines(); },
}};

} // namespace
