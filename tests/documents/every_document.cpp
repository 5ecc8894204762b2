// Every document is printed once about the same firm and employee, as a host would who has chosen the rows
// and options that it needs.

#include "documents/documents_module.h"
#include "documents/engine/page_names.h"
#include "documents/print_options.h"
#include "documents/realistic_firm.h"
#include "payroll/positions/position_values.h"
#include "worktime/cards/card_buffers.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {

// A host's choices, where a document needs any.
struct Preparation {
    int document;
    void (*prepare)();
};
QStringList takenChoices;

void choose(std::initializer_list<std::pair<QString, Variant>> options) {
    for (const auto &[name, value] : options) {
        setPrintOption(name, value);
        takenChoices += name;
    }
}

void forgetChoices() {
    for (const QString &name : takenChoices)
        setPrintOption(name, {});
}

void prepareAnswerToBailiff() {
    choose({{u"mainZaswMiesOd"_s, 3},
            {u"mainZaswRokOd"_s, 2024},
            {u"mainZaswMiesDo"_s, 5},
            {u"mainZaswRokDo"_s, 2024},
            {u"mainZaswTabelka"_s, 1}});
}

void preparePayslipFromFile() {
    for (const QStringView range : {u"Kart", u"Wypl"})
        choose({{u"mainPasekRok%1Od"_s.arg(range), 2024},
                {u"mainPasekMc%1Od"_s.arg(range), 3},
                {u"mainPasekRok%1Do"_s.arg(range), 2024},
                {u"mainPasekMc%1Do"_s.arg(range), 5}});
}

void prepareInvoice() {
    choose({{u"mainFaktNumer"_s, u"FV/2024/05/0137"_s},
            {u"mainFaktDataWystawienia"_s, u"31-05-2024"_s},
            {u"mainFaktDataSprzedazy"_s, u"28-05-2024"_s},
            {u"mainFaktTresc"_s, u"Szkolenie okresowe z bezpieczeństwa i higieny pracy"_s},
            {u"mainFaktKwotaNetto"_s, u"123 456,78"_s},
            {u"mainFaktVat"_s, u"23%"_s},
            {u"mainFaktKwotaVat"_s, u"28 395,06"_s},
            {u"mainFaktKwotaBrutto"_s, u"151 851,84"_s},
            {u"mainFaktZaplacono"_s, u"51 851,84"_s},
            {u"mainFaktTermin"_s, u"14"_s},
            {u"mainFaktSposobZaplaty"_s, 1},
            {u"mainFaktOdebral"_s, u"Genowefa Brzęczyszczykiewicz"_s},
            {u"mainFaktWystawil"_s, u"Włodzimierz Żuraw"_s}});
}

void prepareYearOfInsured() {
    setCardMonth({2024, 3});
    choose({{u"mainInfoRPoczatekWydruku"_s, true},
            {u"mainInfoRTylkoOswiadczenie"_s, true},
            {u"mainInfoRPodsumowanie"_s, true},
            {u"mainInfoRKoniecWydruku"_s, true}});
}

// The bill refuses a position that pays a salary too.
void preparePayForTheCar() {
    const int position = LDM->PozListT[u"X_I"].AsInteger();
    pozlistWartoscSys gross;
    pzlstGetSysI(position, SysField::TPlacaBrutto, gross);
    pzlstSetSys(position, ListLayout::mostSlots, {.I = SysField::TRyczaltSamoch, .ww = gross.ww});
}

constexpr Preparation preparations[] = {
    {12, [] { PDM->FromPozlist = true; }}, // the bill of the position
    {14, [] { PDM->FromPozlist = true; }},
    {30, preparePayForTheCar},
    {38, [] { MainVar::mainNoUmorgList = true; }},
    {47, preparePayslipFromFile},
    {64, prepareAnswerToBailiff},
    {124, prepareInvoice},
    {141,
     [] {
         setCardMonth({2024, 5});
     }},
    {142, prepareYearOfInsured},
};

void prepareFor(int document) {
    for (const Preparation &preparation : preparations)
        if (preparation.document == document)
            preparation.prepare();
}

QString printed(int document) {
    MainVar::mainLastError.clear();
    QString file;
    if (!RApi::PreviewMakieta(document, {}, {}, file)) {
        ADD_FAILURE() << document << ": " << MainVar::mainLastError.toStdString();
        return {};
    }
    return file;
}

// Pictures that the page names and that aren't there.
QStringList missingPictures(const QString &page) {
    QStringList missing;
    static const QRegularExpression picture(u"<img[^>]*src=\"?([^\" >]+)"_s,
                                            QRegularExpression::CaseInsensitiveOption);
    for (const auto &match : picture.globalMatch(page))
        if (!QFileInfo::exists(match.captured(1)))
            missing += match.captured(1);
    return missing;
}

} // namespace

TEST_F(RealisticFirm, PrintsEveryDocumentWithoutATagLeft) {
    addRow(tuZakonczenie, {{u"Data_zakonczenia_pracy", day(2024, 6, 30)}}); // for the certificates of work
    static const QRegularExpression tag(u"#[^#;<>]+#"_s);
    for (const auto &document : RmlDM->Items) {
        prepareFor(document->Ide);
        const QString first = printed(document->Ide);
        for (int number = 1; !first.isEmpty() && number <= document->IlStron; ++number) {
            const QString file = QFileInfo(first).path() + u'/' +
                                 pageName(document->DestFilePrefix, {}, document->Ide, number),
                          page = readUtf16File(file).join(u'\n');
            EXPECT_FALSE(page.contains(tag))
                << file.toStdString() << ": " << tag.match(page).captured().toStdString();
            EXPECT_THAT(missingPictures(page), testing::IsEmpty()) << file.toStdString();
        }
    }
    forgetChoices();
}
