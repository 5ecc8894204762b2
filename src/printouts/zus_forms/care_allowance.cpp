/*
 * Builds the values for the pages of both applications from the rows on which the personnel tables
 * stand. No table is opened or moved here, so the caller must have put them on the right rows
 * first. The page functions gather what their page needs from a few shared builders and hand it to
 * write, which adds what all pages have in common and makes the file. Applicant and cared-for
 * person come from different tables, and the two forms print them on opposite pages.
 */
#include "printouts/zus_forms/care_allowance.h"

#include "foundation/pictures/pictures_folder.h"
#include "personnel/personnel_module.h"
#include "printouts/printout.h"
#include "printouts/zus_forms/boxes.h"
#include "printouts/zus_forms/person_values.h"
#include "tables/column_rights.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

struct Form {
    QString file, title;
};
const Form forChild{u"z15a"_s, u"ZUS Z-15A"_s}, forRelative{u"z15b"_s, u"ZUS Z-15B"_s};

// Takes the values by copy, since it adds to them. The page's template is named from form and
// number, so forChild with page 2 gives "z15a_2"; texts shared by the form's pages come from
// "z15a_texts".
void write(const QString &path, const Form &form, int page, PageValues values) {
    values.emplace_back(u"pictures", picturesFolder());
    values.emplace_back(u"no_pesel", peselBoxes({}));
    const PageParts texts(form.file + u"_texts"_s);
    std::ranges::copy(texts.asValues(), std::back_inserter(values));
    writePage(path, form.title, PageParts(u"%1_%2"_s.arg(form.file).arg(page)).fill({}, values));
}

PageValues applicant() {
    const TDataSet &person = *PDM->PracDaneT;
    PageValues values = nameAndResidence();
    values.emplace_back(u"pesel", peselBoxes(capitals(person[u"PESEL"])));
    values.emplace_back(u"identity", capitals(person[u"Seria_i_nr_DO"]));
    return values;
}

PageValues caredFor() {
    const TDataSet &relative = *PDM->DzieciT;
    return {{u"pesel", peselBoxes(capitals(relative[u"PESEL"]))},
            {u"identity", capitals(relative[u"Seria_i_nr_DO"])},
            {u"name", capitals(relative[u"Imie"])},
            {u"surname", capitals(relative[u"Nazwisko"])},
            {u"born", dateBoxes(relative[u"Data_urodzenia"])}};
}

// When the question isn't asked, neither place is marked; otherwise exactly one of them is.
void addHouseholdAnswer(PageValues &values, bool isAsked) {
    const bool isShared = PDM->DzieciT[u"WspolneGosp"].AsBoolean();
    values.emplace_back(u"shares_household", checkMark(isAsked && isShared));
    values.emplace_back(u"lives_elsewhere", checkMark(isAsked && !isShared));
}

// Without the code that stands before it.
QString relation(const QString &kinship) {
    // "01 - son" matches five characters and leaves "son". A text without two digits and the dash
    // in front gives an empty string.
    static const QRegularExpression code(u"^\\d\\d - "_s);
    const auto found = code.match(kinship);
    return found.hasMatch() ? kinship.sliced(found.capturedLength()) : QString();
}

PageValues accountAndDate() {
    const TField &account = PDM->RachunkiT[u"Nr_rachunku_1"];
    const QString number = asUserMaySee(account, account.AsString().remove(u' '));
    return {{u"account", characterBoxes(number, accountLength)}, {u"today", dateBoxes(today())}};
}

} // namespace

bool isFourteen(TDateTime born, TDateTime today) {
    // Someone born on 10 May 2010 passes from 10 May 2024 on, as 168 months back is then his birth
    // date itself.
    constexpr int months = 14 * 12;
    return born <= addMonths(today, -months);
}

void FillZ15aPage1(const QString &path) { write(path, forChild, 1, applicant()); }

void FillZ15aPage2(const QString &path) {
    PageValues values = caredFor();
    addHouseholdAnswer(values, isFourteen(PDM->DzieciT[u"Data_urodzenia"].AsDateTime(), today()));
    write(path, forChild, 2, values);
}

void FillZ15aPage3(const QString &path) { write(path, forChild, 3, {}); }
void FillZ15aPage4(const QString &path) { write(path, forChild, 4, accountAndDate()); }

void FillZ15bPage1(const QString &path) {
    PageValues values = caredFor();
    values.emplace_back(u"kinship", inCapitals(relation(PDM->DzieciT[u"Rodzaj"].DisplayText())));
    write(path, forRelative, 1, values);
}

// A relative's age doesn't matter, so the household question is put without a condition.
void FillZ15bPage2(const QString &path) {
    PageValues values = applicant();
    addHouseholdAnswer(values, true);
    write(path, forRelative, 2, values);
}

void FillZ15bPage3(const QString &path) { write(path, forRelative, 3, {}); }
void FillZ15bPage4(const QString &path) { write(path, forRelative, 4, accountAndDate()); }
