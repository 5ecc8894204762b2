// The insurer is told of a contract for a specific work, by the firm or by the person who owns it.

#include "foundation/whole_file.h"
#include "main/data.h"
#include "personnel/staff.h"

#include <QRegularExpression>
#include <QStringDecoder>

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

class NoticeOfWork : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        hire(u"Żółć", u"Ewa");
        change(*PDM->PracDaneT,
               {{u"Data_urodzenia", day(1990, 2, 1)}, {u"Paszport", u"AB 123"_s}}); // begins a PESEL
        change(*PDM->AdresT, {{u"X_KOps", 8}, {u"M_Ulica", u"Długa"_s}, {u"K_Ulica", u"Krótka <1>"_s}});
        add(*PDM->UmDzieloT, {{u"Data_zawarcia_umowy", day(2024, 3, 5)},
                              {u"Data_rozpoczecia_pracy", day(2024, 3, 6)},
                              {u"Tresc", u"Mapa & plan"_s}});
    }

    // What people read on a page, in one line; letters in boxes stand together.
    static std::string readable(const QString &path) {
        // The page is in UTF-16LE and must be decoded before the patterns can match.
        QString page = QStringDecoder(QStringDecoder::Utf16LE)(readWholeFile(path));
        // The seam between two neighbouring boxes: the end of one cell and the start of the next.
        static const QRegularExpression betweenBoxes(
            u"</FONT></TD>\\s*<TD WIDTH=\\d+ HEIGHT=15 ALIGN=center><FONT SIZE=5>"_s),
            tag(u"<[^>]*>"_s);
        // The seams must go first, because the last step turns each remaining tag into a blank and
        // would tear the digits of a number apart. An empty box holds &nbsp; and stays visible as
        // "_". Other entities are kept, so the tests look for "&amp;".
        page.remove(betweenBoxes).replace(u"&nbsp;"_s, u"_"_s).replace(tag, u" "_s);
        return page.simplified().toStdString();
    }
    // Both pages.
    static std::string print(int number) {
        QString path;
        PDM->ZUS_RUD_Druk_XML(number, 0, 0, {}, path);
        QString first = path;
        // The returned path is that of the second page, such as "_zus_rud00772.htm" for number 77.
        // The fifth character from the end is the digit of the page, and a 1 there leads to the
        // first page.
        return readable(first.replace(first.size() - 5, 1, u'1')) + readable(path);
    }
};

} // namespace

TEST_F(NoticeOfWork, OfAFirmIsPrintedAndWrittenForBothOfTheInsurersPrograms) {
    change(*DM->FirmT, {{u"RodzajPodatnika", 2},
                        {u"Nazwa", u"Kowal & Syn"_s},
                        {u"NIP", u"526-000-12-46"_s},
                        {u"Regon", u"012345678"_s}});
    // The NIP loses its hyphens, and the passport number its blank. SetUp() gives the contract no
    // end date, and the page shows the start, 06032024, as the end too.
    EXPECT_THAT(print(77),
                AllOf(HasSubstr("X ___ZGŁOSZENIE _ ___KOREKTA"),
                      HasSubstr("NIP_ 5260001246 REGON_ 012345678 PESEL_ ___________ "),
                      HasSubstr("Nazwa skrócona_ _ Kowal &amp; Syn Ulica"), HasSubstr("_ Paszport, AB123 "),
                      HasSubstr(" 01021990 "), HasSubstr("_ Krótka &lt;1&gt; "),
                      HasSubstr("05032024 Data rozpoczęcia wykonywania dzieła 06032024 Data zakończenia "
                                "wykonywania dzieła 06032024 Przedmiot umowy _Mapa &amp; plan")));

    QString path;
    PDM->ZUS_RUD_Druk_XML(77, 0, 0, {}, path);
    EXPECT_THAT(path.toStdString(), testing::EndsWith("/_zus_rud00772.htm"));
    constexpr int application = 2;
    // With a file name XML is written instead of pages, and 2 selects the application. The ending
    // is compared with regard to case, so ".XML" gets another ".xml" behind it.
    PDM->ZUS_RUD_Druk_XML(0, 0, application, installation.folder() + u"/rud.XML"_s, path);
    EXPECT_EQ(path, installation.folder() + u"/rud.XML.xml"_s);
    EXPECT_THAT(readWholeFile(path).toStdString(),
                AllOf(HasSubstr("<wnio:NazwaSkrocona>Kowal &amp; Syn</wnio:NazwaSkrocona>\r\n"),
                      HasSubstr("<wnio:Nazwisko>Żółć</wnio:Nazwisko>")));
    // A 0 in place of the 2 selects the import file, which has other element names.
    PDM->ZUS_RUD_Druk_XML(0, 0, 0, installation.folder() + u"/rud.xml"_s, path);
    EXPECT_THAT(readWholeFile(path).toStdString(), HasSubstr("<PRZEDMIOT_UMOWY>Mapa &amp; plan</"));
    const QString before = path;
    // Relies on there being no folder /none. After the refusal path must still name the file
    // written before.
    EXPECT_NE(refusalOf([&] { PDM->ZUS_RUD_Druk_XML(0, 0, 0, u"/none/rud.xml"_s, path); }), u"");
    EXPECT_EQ(path, before);
}

TEST_F(NoticeOfWork, OfANaturalPersonHasTheDataOfTheOwnerOnly) {
    change(*DM->FirmT, {{u"RodzajPodatnika", 0}, {u"Nazwa", u"Kowal"_s}});
    // The kinds of person as stored in Rodzaj: 1 for the owner, 2 for a helper.
    enum { owner = 1, helper };
    const auto addPerson = [](int kind, const QString &surname) {
        add(*DM->OwnerT, {{u"Rodzaj", kind},
                          {u"Nazwisko", surname},
                          {u"Data_urodzenia", day(1960, 4, 3)},
                          {u"Rodzaj_dokumentu", 1},
                          {u"Seria_i_nr", u"ZS 9"_s}});
    };
    // The helper is added first and alone, to show that nobody else stands in for a missing owner:
    // the NIP stays blank and the surname does not appear.
    addPerson(helper, u"Pomocna"_s);
    EXPECT_THAT(print(1), AllOf(HasSubstr("NIP_ __________ REGON_"), Not(HasSubstr("Pomocna"))));
    addPerson(owner, u"Kowalski"_s);
    // The firm's name "Kowal" is set but not printed, since a natural person is named by surname;
    // the short name stays empty.
    EXPECT_THAT(print(1), AllOf(HasSubstr("Nazwisko_ _ Kowalski Nazwa skrócona_ _ Ulica"),
                                HasSubstr("_ Paszport, ZS9 "), HasSubstr(" 03041960 ")));
}
