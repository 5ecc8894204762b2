// The personnel questionnaire, filled with the employee's data or left empty for his pen.

#include "documents/employment/questionnaire_form.h"
#include "documents/employment/questionnaire_values.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int filled = 25, toBeFilled = 26;

// These stand beside the photo and take the first three numbers. A tag is kept without its outer
// "#", so "P_Imię# #D_Drugie_imię" becomes two tags with a blank between them once both ends are
// added.
const std::vector<QuestionnaireSection> personalSections = {
    {u"IMIĘ I NAZWISKO",
     2,
     {{u"imię (imiona)", u"P_Imię# #D_Drugie_imię"_s},
      {u"nazwisko", u"P_Nazwisko"_s},
      {u"imię ojca", u"D_Imię_ojca"_s},
      {u"imię matki", u"D_Imię_matki"_s},
      {u"nazwisko rodowe", u"D_Nazwisko_rodowe"_s},
      {u"nazwisko rodowe matki", u"D_Nazwisko_rodowe_matki"_s}}},
    {u"DATA I MIEJSCE URODZENIA",
     2,
     {{u"data urodzenia", u"D_Data_urodzenia"_s}, {u"miejsce urodzenia", u"D_Miejsce_urodzenia"_s}}},
    {u"OBYWATELSTWO", 1, {{u"obywatelstwo", u"D_Obywatelstwo"_s}}},
};

const QuestionnaireSection pesel = {u"NUMER EWIDENCYJNY (PESEL)", 1, {{u"PESEL", u"D_PESEL"_s}}};

const QuestionnaireSection courses = {
    u"WYKSZTAŁCENIE UZUPEŁNIAJĄCE", 1, {{u"ukończone kursy", u"W_Ukończone_kursy"_s}}};

const QuestionnaireSection skills = {u"DODATKOWE UPRAWNIENIA, UMIEJĘTNOŚCI, ZAINTERESOWANIA",
                                     1,
                                     {{u"biegła znajomość języków obcych", u"W_Biegła_znajom.jęz.obcych"_s},
                                      {u"słaba znajomość języków obcych", u"W_Słaba_znajom.jęz.obcych"_s},
                                      {u"prawo jazdy", u"W_Prawo_jazdy"_s, true},
                                      {u"inne umiejętności", u"W_Inne_umiejętności"_s, true}}};

const QuestionnaireSection militaryDuty = {u"POWSZECHNY OBOWIĄZEK OBRONY",
                                           2,
                                           {{u"stosunek do obowiązku obrony", u"O_Stosunek_do_obow.obrony"_s},
                                            {u"przynależność wojskowa", u"O_Przynależność_wojskowa"_s},
                                            {u"stopień wojskowy", u"O_Stopień_wojskowy"_s},
                                            {u"nr książeczki wojskowej", u"O_Nr_książeczki_wojskowej"_s},
                                            {u"specjalność wojskowa", u"O_Specjalność_wojskowa"_s},
                                            {u"przydział mobilizacyjny", u"O_Przydział_mobilizacyjny"_s}}};

// Built anew at each call, because the entry for correspondence is appended to the list that
// addressEntries returns for "M".
QuestionnaireSection registeredAddress() {
    QuestionnaireSection section = {u"MIEJSCE ZAMELDOWANIA", 3, addressEntries(u"M")};
    section.entries.push_back({u"adres do korespondencji", u"A_AdresKorespondencyjny"_s});
    return section;
}

// Marital status is a single value, while the family takes a line for each person, so both are
// written by hand into one open section instead of through addRegister, which is given a heading
// of its own.
void addFamily(QuestionnaireForm &form) {
    const QuestionnaireRegister family = familyRegister(form.isFilled);
    // The section is as wide as the register, and the marital status fills that width: one cell
    // for the label, and a value that spans the rest. With five columns it would span four. The
    // register therefore needs at least two columns.
    const int columns = int(family.columns.size());
    form.openSection(u"STAN RODZINNY", columns);
    form.add(
        u"<tr><td #bgJasny# align=right>#SON#stan cywilny#SOF#</td><td #_bgBiały# colspan=%1>%2</td></tr>"_s
            .arg(columns - 1)
            .arg(form.value(u"D_Stan_cywilny"_s)));
    form.addRows(family, 5);
    form.closeSection();
}

// The empty form registers no fill, so nothing would replace the tag there; it gets a blank cell
// of height 30 instead.
void addStatement(QuestionnaireForm &form) {
    form.openSection(u"Oświadczenie", 1);
    form.add(form.isFilled ? u"<tr><td #_bgBiały#>#Oświadczenie#</td></tr>"_s
                           : u"<tr><td #_bgBiały# height=30>&nbsp;</td></tr>"_s);
    form.closeSection();
}

// The order of the calls is the order on paper and also sets the numbers, since no section here
// passes a counter. A section put in between moves up the numbers of those behind it, but not the
// points named in the identity statement, which are fixed text.
QStringList questionnaireBody(bool isFilled) {
    QuestionnaireForm form(isFilled);
    form.addTitle(u"#TytułDokumentu#"_s);
    // The sections up to closeBesidePhoto share the width with the photo. This pair is called in
    // place of openTable, while closeTable at the end is still needed.
    form.openBesidePhoto();
    for (const QuestionnaireSection &section : personalSections)
        form.addSection(section);
    form.closeBesidePhoto();
    for (const QuestionnaireSection &section : {pesel, registeredAddress(), educationSection(), courses})
        form.addSection(section);
    form.addRegister(u"PRZEBIEG DOTYCHCZASOWEGO ZATRUDNIENIA", earlierWorkRegister(), 7);
    form.addSection(skills);
    addFamily(form);
    form.addSection(militaryDuty);
    form.addSection(personToNotifySection());
    addStatement(form);
    form.closeTable();
    form.addSignature();
    return form.lines();
}

// The tables are opened in the prepare step because both setters in the fill step read the
// personal data. The body holds only tags and is made when it is asked for.
const DocumentContent::Registration questionnaire{{
    .document = filled,
    .tags = questionnaireTags(),
    .prepare = openPersonalData,
    .fill =
        [](BuiltInDocument &document) {
            setPhoto(document);
            // When neither card nor passport can be shown, the dotted wording is printed, so the
            // statement can still be completed by pen.
            setIdentityStatement(document, u"pkt.1,2,4 i 6", statementToComplete());
        },
    .body = [] { return questionnaireBody(true); },
}};
const DocumentContent::Registration emptyQuestionnaire{{
    .document = toBeFilled,
    .body = [] { return questionnaireBody(false); },
}};

} // namespace
