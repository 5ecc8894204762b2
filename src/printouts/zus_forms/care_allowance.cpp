#include "printouts/zus_forms/care_allowance.h"

#include "foundation/pictures_folder.h"
#include "personnel/personnel_module.h"
#include "printouts/printout.h"
#include "printouts/zus_forms/boxes.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

struct Form {
    QString file, title;
};
const Form forChild{u"z15a"_s, u"ZUS Z-15A"_s}, forRelative{u"z15b"_s, u"ZUS Z-15B"_s};

void write(const QString &path, const Form &form, int page, PageValues values) {
    values.emplace_back(u"pictures", picturesFolder());
    values.emplace_back(u"no_pesel", peselBoxes({}));
    const PageParts texts(form.file + u"_texts"_s);
    std::ranges::copy(texts.asValues(), std::back_inserter(values));
    writePage(path, form.title, PageParts(u"%1_%2"_s.arg(form.file).arg(page)).fill({}, values));
}

PageValue capitals(const TField &field) { return inCapitals(field.AsString()); }

// A country is asked for only when it is another one.
PageValue countryBox(const TField &country) {
    const QString name = inCapitals(country.AsString());
    return name.trimmed() == u"POLSKA" ? QString() : name;
}

PageValues applicant() {
    const TDataSet &employee = *PDM->PracownikT, &person = *PDM->PracDaneT, &address = *PDM->AdresT;
    return {{u"pesel", peselBoxes(person[u"PESEL"].AsString())},
            {u"identity", capitals(person[u"Seria_i_nr_DO"])},
            {u"name", capitals(employee[u"Imie"])},
            {u"surname", capitals(employee[u"Nazwisko"])},
            {u"street", capitals(address[u"Z_Ulica"])},
            {u"house", capitals(address[u"Z_Nr_domu"])},
            {u"flat", capitals(address[u"Z_Nr_lokalu"])},
            {u"postcode", capitals(address[u"Z_Kod_pocztowy"])},
            {u"town", capitals(address[u"Z_Miejscowosc"])},
            {u"country", countryBox(address[u"Z_Kraj"])},
            {u"telephone", capitals(address[u"Z_Telefon"])}};
}

PageValues caredFor() {
    const TDataSet &relative = *PDM->DzieciT;
    return {{u"pesel", peselBoxes(relative[u"PESEL"].AsString())},
            {u"identity", capitals(relative[u"Seria_i_nr_DO"])},
            {u"name", capitals(relative[u"Imie"])},
            {u"surname", capitals(relative[u"Nazwisko"])},
            {u"born", dateBoxes(relative[u"Data_urodzenia"].AsDateTime())}};
}

void addHouseholdAnswer(PageValues &values, bool isAsked) {
    const bool isShared = PDM->DzieciT[u"WspolneGosp"].AsBoolean();
    values.emplace_back(u"shares_household", checkMark(isAsked && isShared));
    values.emplace_back(u"lives_elsewhere", checkMark(isAsked && !isShared));
}

// Without the code that stands before it.
QString relation(const QString &kinship) {
    static const QRegularExpression code(u"^\\d\\d - "_s);
    const auto found = code.match(kinship);
    return found.hasMatch() ? kinship.sliced(found.capturedLength()) : QString();
}

PageValues accountAndDate() {
    const QString account = PDM->RachunkiT[u"Nr_rachunku_1"].AsString().remove(u' ');
    return {{u"account", characterBoxes(account, accountLength)}, {u"today", dateBoxes(today())}};
}

} // namespace

bool isFourteen(TDateTime born, TDateTime today) {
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

void FillZ15bPage2(const QString &path) {
    PageValues values = applicant();
    addHouseholdAnswer(values, true);
    write(path, forRelative, 2, values);
}

void FillZ15bPage3(const QString &path) { write(path, forRelative, 3, {}); }
void FillZ15bPage4(const QString &path) { write(path, forRelative, 4, accountAndDate()); }
