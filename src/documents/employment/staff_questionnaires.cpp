// The questionnaires that the law allows an employer: one for an applicant, one for an employee. Users choose
// by their settings which sections they print, so the numbers of the others move up.

#include "documents/earnings_certificate/certificate_cells.h"
#include "documents/employment/questionnaire_form.h"
#include "documents/employment/questionnaire_values.h"
#include "main/data.h"
#include "personnel/personnel_module.h"

#include <functional>
#include <span>

using namespace Qt::StringLiterals;

namespace {

constexpr int ofApplicant = 48, ofEmployee = 49, applicantsByHand = 50, employeesByHand = 51;

// --- Sections that a setting can leave out, and those behind them

struct CountedSection {
    QStringView name; // of its setting and in its tags
    bool isOptional = false;
};
// The number in first is that of the first section counted here, after those that are always
// printed and count themselves. The span only points to its sections, so they must outlive it, as
// the constant arrays below do.
struct CountedSections {
    QString settings;
    int first;
    std::span<const CountedSection> sections;
};

// The order must be that in which applicantsForm writes the sections, and the optional ones must
// be those it writes with addOptional. Otherwise the printed numbers would be out of order or have
// gaps.
constexpr CountedSection applicantsSections[] = {{u"Wykształcenie", true},
                                                 {u"Kwalifikacje", true},
                                                 {u"Zatrudnienie"},
                                                 {u"Dodatkowe", true},
                                                 {u"Oswiadczenie"}};
// Follows the order of employeesForm in the same way.
constexpr CountedSection employeesSections[] = {
    {u"Wykształcenie", true}, {u"Zatrudnienie"}, {u"Dodatkowe", true}, {u"Rachunek"}, {u"Osoba"},
    {u"Oswiadczenie"}};

// Numbers are worked out when the document is filled, because only then are the settings read. For
// the applicant, counting from 4 with "Kwalifikacje" switched off: education gets 4,
// qualifications 4 without being printed, employment 5, further data 6.
void countSections(BuiltInDocument &document, const CountedSections &counted) {
    int number = counted.first;
    for (const CountedSection &section : counted.sections) {
        // A section that is not optional is shown without asking the settings. For the others true
        // is passed as the default.
        const bool isShown =
            !section.isOptional || DM->ReadUserIniBool(counted.settings, section.name.toString(), true);
        // Only optional sections have this flag, as only they stand under a condition in the body.
        if (section.isOptional)
            document.setFlag(u"#Print%1#"_s.arg(section.name), isShown);
        document.set(u"#Licznik%1#"_s.arg(section.name), QString::number(number));
        // Adds 1 for a section that is shown and 0 for one left out, whose number then passes to
        // the next.
        number += isShown;
    }
}

// --- The form

const QuestionnaireSection residentsNumber = {
    u"NUMER EWIDENCYJNY (PESEL)", 1, {{u"numer ewidencyjny", u"D_PESEL"_s}}};
const QuestionnaireSection birth = {u"DATA URODZENIA", 1, {{u"data urodzenia", u"D_Data_urodzenia"_s}}};
const QuestionnaireSection qualifications = {
    u"KWALIFIKACJE ZAWODOWE", 1, {{u"ukończone kursy", u"W_Ukończone_kursy"_s, true}}};
const QuestionnaireSection fullName = {
    u"IMIĘ I NAZWISKO", 1, {{u"imię (imiona) i nazwisko", u"P_Imię# #D_Drugie_imię# #P_Nazwisko"_s}}};

// What users can leave out stands under a condition and has its number from a tag; by hand neither is needed.
class StaffForm : public QuestionnaireForm {
public:
    using QuestionnaireForm::QuestionnaireForm;

    // Gives the name of the tag that countSections fills, such as "LicznikOsoba", without the "#"
    // at both ends. By hand it is empty, and the form counts on by itself.
    QString counter(QStringView section) const { return isFilled ? u"Licznik%1"_s.arg(section) : QString(); }
    // The section is written in either case. On the filled form the condition encloses it from
    // opening to closing, so leaving it out takes away whole table rows and not a part of them.
    void addOptional(QStringView section, const std::function<void(const QString &counter)> &write) {
        if (isFilled)
            add(u"#IF Print%1#"_s.arg(section));
        write(counter(section));
        if (isFilled)
            add(u"#ENDIF#"_s);
    }
    // A section without labels, for free handwriting or for data the program does not hold: the
    // given number of blank rows in a single column.
    void addRoom(QStringView heading, int rows, int height, QStringView counter = {}) {
        openSection(heading, 1, counter);
        for (int row = 0; row < rows; ++row)
            add(u"<tr><td #_bgBiały# height=%1>&nbsp;</td></tr>"_s.arg(height));
        closeSection();
    }
};

constexpr int roomHeight = 20;

void addEducation(StaffForm &form) {
    form.addOptional(u"Wykształcenie",
                     [&](const QString &counter) { form.addSection(educationSection(), counter); });
}
void addQualifications(StaffForm &form) {
    form.addOptional(u"Kwalifikacje",
                     [&](const QString &counter) { form.addSection(qualifications, counter); });
}
// Cannot be left out itself, but stands behind sections that can, so its number has to come from a
// tag.
void addEarlierWork(StaffForm &form, int emptyRows) {
    form.addRegister(u"PRZEBIEG DOTYCHCZASOWEGO ZATRUDNIENIA", earlierWorkRegister(), emptyRows,
                     form.counter(u"Zatrudnienie"));
}
void addFurtherData(StaffForm &form) {
    form.addOptional(u"Dodatkowe", [&](const QString &counter) {
        form.addRoom(u"DODATKOWE DANE OSOBOWE, JEŻELI PRAWO LUB OBOWIĄZEK ICH PODANIA WYNIKA Z PRZEPISÓW "
                     u"SZCZEGÓLNYCH",
                     2, roomHeight, counter);
    });
}

// The account to which the rest of the pay goes, unless it is paid in cash.
void addAccount(StaffForm &form) {
    form.openSection(u"NUMER RACHUNKU PŁATNICZEGO, JEŻELI PRACOWNIK NIE ZŁOŻYŁ WNIOSKU O WYPŁATĘ "
                     u"WYNAGRODZENIA DO RĄK WŁASNYCH",
                     1, form.counter(u"Rachunek"));
    // Both forms use the same row height, so the section takes the same room whether the account
    // is printed or written in.
    const auto cell = [&](const QString &tag) {
        form.add(u"<tr><td #_bgBiały# height=%1>%2</td></tr>"_s.arg(roomHeight).arg(form.value(tag)));
    };
    // The choice is made when the document is filled: "G" leaves the cell without an account, "1"
    // prints the first account, and anything else the second.
    if (form.isFilled) {
        form.add(u"#IF AZ_Reszta=\"G\"#"_s);
        cell({});
        form.add(u"#ELSE#"_s);
        form.add(u"#IF AZ_Reszta=\"1\"#"_s);
        cell(u"B_Nr_rachunku_1"_s);
        form.add(u"#ELSE#"_s);
        cell(u"B_Nr_rachunku_2"_s);
        // Two of them, because the second condition stands inside the #ELSE# of the first.
        form.add(u"#ENDIF#"_s);
        form.add(u"#ENDIF#"_s);
    } else {
        cell({});
    }
    form.closeSection();
}

QStringList applicantsForm(bool isFilled) {
    StaffForm form(isFilled);
    form.addTitle(isFilled ? u"KWESTIONARIUSZ DLA OSOBY UBIEGAJĄCEJ SIĘ O ZATRUDNIENIE"_s
                           : u"KWESTIONARIUSZ DLA OSOBY UBIEGAJĄCEJ SIĘ O ZATRUDNIENIE DO WYPEŁNIENIA"_s);
    form.openTable();
    form.addSection(fullName);
    form.addSection(birth);
    const QStringView contact = u"DANE KONTAKTOWE";
    // Either way this is one section, the third. The counting that starts at 4 for the filled form
    // relies on that.
    if (isFilled)
        form.addSection({contact, 3, addressEntries(u"K")});
    else
        form.addRoom(contact, 1, 80);
    // From here on the numbers of the filled form come from tags, so these calls must keep the
    // order of applicantsSections.
    addEducation(form);
    addQualifications(form);
    addEarlierWork(form, 7);
    addFurtherData(form);
    form.closeTable();
    form.addSignature();
    return form.lines();
}

QStringList employeesForm(bool isFilled) {
    StaffForm form(isFilled);
    form.addTitle(isFilled ? u"KWESTIONARIUSZ DLA PRACOWNIKA"_s
                           : u"KWESTIONARIUSZ DLA PRACOWNIKA DO WYPEŁNIENIA"_s);
    form.openBesidePhoto();
    form.addSection(fullName);
    form.addSection({u"ADRES ZAMIESZKANIA", 3, addressEntries(u"Z"), roomHeight});
    form.addSection(residentsNumber);
    form.closeBesidePhoto();
    // The sections before this one, this register and the room below count themselves. They make
    // five, so the counted sections of the filled form start at 6.
    form.addRegister(u"STAN RODZINNY", familyRegister(isFilled), 3);
    form.addRoom(u"INNE DANE OSOBOWE PRACOWNIKA NIEZBĘDNE DO KORZYSTANIA ZE SZCZEGÓLNYCH UPRAWNIEŃ "
                 u"PRZEWIDZIANYCH PRAWEM PRACY",
                 2, roomHeight);
    if (isFilled)
        addEducation(form);
    else
        addQualifications(form);
    // This and the sections behind it take their numbers from employeesSections and must stay in
    // its order.
    addEarlierWork(form, 4);
    addFurtherData(form);
    addAccount(form);
    form.addSection(personToNotifySection(), form.counter(u"Osoba"));
    form.closeTable();
    form.addSignature();
    return form.lines();
}

// --- The documents

void setPageTitle(BuiltInDocument &document) {
    // The forms for handwriting use this as their whole fill step, so even they bear the name of
    // the employee in the page's title.
    document.set(u"#HTMLTitle#", u"NAZWA "_s + PDM->PracownikT[u"Nazwisko_Imie"].AsString(), {});
}

// What the two filled questionnaires share. They differ in the points the statement names and in
// what it says without a card or passport.
void fillStatements(BuiltInDocument &document, QStringView points, const TagText &withoutEither) {
    setPageTitle(document);
    setPhoto(document);
    setIdentityStatement(document, points, withoutEither);
    document.set(u"#OświadczenieB#",
                 u"Oświadczam, że pozostaję/nie pozostaję w rejestrze bezrobotnych i poszukujących pracy"_s);
}

// Every section that is counted needs its "Licznik" tag, and every optional one its "Print" tag,
// either here or among those the caller adds.
std::vector<DocumentContent::Tag> staffTags(std::initializer_list<DocumentContent::Tag> more) {
    std::vector<DocumentContent::Tag> tags =
        questionnaireTags({{u"#OświadczenieB#", u"Oświadczenie dot. rejestru bezrobotnych"},
                           {u"#PrintWykształcenie#"},
                           {u"#PrintKwalifikacje#"},
                           {u"#PrintDodatkowe#"},
                           {u"#LicznikWykształcenie#"},
                           {u"#LicznikKwalifikacje#"},
                           {u"#LicznikZatrudnienie#"},
                           {u"#LicznikDodatkowe#"},
                           {u"#LicznikOswiadczenie#"}});
    tags.insert(tags.end(), more);
    return tags;
}

const DocumentContent::Registration applicantsQuestionnaire{{
    .document = ofApplicant,
    .tags = staffTags({}),
    .prepare = openPersonalData,
    .fill =
        [](BuiltInDocument &document) {
            // The points can be fixed text, because the first three sections are never left out
            // and so keep their numbers.
            fillStatements(document, u"pkt.1,2 i 3", statementToComplete());
            countSections(document, {u"KwestionariuszOsoba"_s, 4, applicantsSections});
        },
    .body = [] { return applicantsForm(true); },
}};
const DocumentContent::Registration employeesQuestionnaire{{
    .document = ofEmployee,
    .tags = staffTags({{u"#LicznikOsoba#"}, {u"#LicznikRachunek#"}}),
    .prepare = openPersonalData,
    .fill =
        [](BuiltInDocument &document) {
            // Without a card or passport this form prints a highlighted notice that the document
            // is not specified, where the applicant's form leaves dots to fill in.
            fillStatements(document, u"pkt.1 i 2",
                           TagText::markup(highlighted(u"NIEOKREŚLONY DOKUMENT TOŻSAMOŚCI"_s)));
            countSections(document, {u"KwestionariuszPracownik"_s, 6, employeesSections});
        },
    .body = [] { return employeesForm(true); },
}};
// Needs no counting of sections: by hand all of them are printed and numbered as they are written.
const DocumentContent::Registration applicantsEmptyQuestionnaire{{
    .document = applicantsByHand,
    .fill = setPageTitle,
    .body = [] { return applicantsForm(false); },
}};
const DocumentContent::Registration employeesEmptyQuestionnaire{{
    .document = employeesByHand,
    .fill = setPageTitle,
    .body = [] { return employeesForm(false); },
}};

} // namespace
