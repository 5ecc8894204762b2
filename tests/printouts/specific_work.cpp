// The notification about a contract for a specific work, in XML for the insurer.

#include "printouts/zus_forms/specific_work.h"

#include "support/print_qstring.h"

#include <QXmlStreamReader>

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

// "element=text" of each element that has no others, with "nil" for its text where it is marked so.
QStringList elementsOf(const QByteArray &xml) {
    QXmlStreamReader reader(xml);
    QStringList elements;
    QString text;
    // A start tag sets isInner and the next end tag clears it, so the ends of the enclosing
    // elements find it false and are skipped: <a><b>x</b></a> gives only "b=x".
    for (bool isInner = false; !reader.atEnd();) {
        reader.readNext();
        if (reader.isStartElement()) {
            isInner = true;
            text = reader.attributes().hasAttribute(u"xsi:nil"_s) ? u"nil"_s : QString();
        } else if (reader.isCharacters()) {
            // Text may come in several pieces, hence the appending. Blanks between elements land
            // here too, and the next start tag discards them.
            text += reader.text();
        } else if (reader.isEndElement() && std::exchange(isInner, false)) {
            // name() comes without the prefix, so wnio:Nazwisko is listed as Nazwisko. Both values
            // go into one arg() call, which keeps a "%2" inside them from being replaced.
            elements += u"%1=%2"_s.arg(reader.name(), text);
        }
    }
    // The loop also ends at an error, so malformed XML would otherwise only look like a shorter
    // list.
    EXPECT_FALSE(reader.hasError()) << reader.errorString().toStdString();
    return elements;
}

SpecificWorkNotice noticeOfFirm() {
    SpecificWorkNotice notice{.kind = SpecificWorkNotice::correction};
    notice.client.name = u"Kowal & Syn"_s;
    notice.client.nip = u"5260001246"_s;
    // Blanks alone count as empty: the application goes from NIP straight to NazwaSkrocona.
    notice.client.regon = QString(14, u' ');
    notice.contractor.surname = u"Żółć <junior>"_s;
    notice.contractor.document = {u"2"_s, u"AB123"_s};
    notice.contractor.born = encodeDate(1979, 12, 31);
    notice.contractor.residence.street = u"Długa"_s;
    notice.contractor.residence.country = u"POLSKA"_s;
    notice.contractor.correspondence.street = u" Długa "_s;
    notice.concluded = encodeDate(1979, 3, 5);
    // The vertical tab is not allowed in XML 1.0 and comes back as a blank, the line break as a
    // single \n.
    notice.subject = u"Mapa\r\nplik\vtekst"_s;
    return notice;
}

using Elements = QStringList;
using testing::IsSupersetOf;
using testing::Not;

} // namespace

TEST(SpecificWorkInXml, LeavesOutOfTheApplicationWhatIsEmpty) {
    SpecificWorkNotice notice = noticeOfFirm();
    const Elements elements = elementsOf(specificWorkApplication(notice));
    EXPECT_EQ(elements.first(10).join(u'|'),
              u"OpisDokumentu=|NazwaDokumentu=|Wartosc=RUD|Wartosc=1|Zgloszenie=false|KorektaZgloszenia=true|"
              u"NIP=5260001246|NazwaSkrocona=Kowal & Syn|AdresZamawiajacego=|PESEL=");
    // The comparison stops before the first element named exactly Data, whose value is not
    // checked; DataUrodzenia does not match because of the "=".
    EXPECT_EQ(elements.sliced(10).join(u'|').section(u"|Data="_s, 0, 0),
              u"RodzajDokumentu=2|SeriaINumerDokumentu=AB123|DataUrodzenia=1979-12-31|Nazwisko=Żółć <junior>|"
              u"Ulica=Długa|NazwaPanstwa=POLSKA|DataZawarcia=1979-03-05|Od=|Do=|"
              u"PrzedmiotUmowy=Mapa\nplik tekst|LiczbaUmow=1|LiczbaUmowRobocza=1");

    // Blanks around the street did not make it a second address, as only one Ulica came out above.
    // Capitals do, and the address for letters is written.
    notice.contractor.correspondence.street = u"DŁUGA"_s;
    EXPECT_TRUE(specificWorkApplication(notice).contains("<wnio:AdresDoKorespondencji>"));
}

TEST(SpecificWorkInXml, MarksInTheImportFileWhatIsEmpty) {
    SpecificWorkNotice notice = noticeOfFirm();
    // Here the street for letters is written although it equals the residence, and keeps its
    // blanks. An empty PESEL is not marked nil, an empty IMIE is.
    EXPECT_THAT(elementsOf(specificWorkImport(notice)),
                IsSupersetOf({u"PESEL="_s, u"TYP_DOKUMENTU=2"_s, u"NUMER_DOKUMENTU=AB123"_s, u"IMIE=nil"_s,
                              u"ULICA_K= Długa "_s, u"PANSTWO_K=nil"_s, u"DATA_ZAWARCIA_UMOWY=1979-03-05"_s,
                              u"DATA_KONCA_REALIZACJI=nil"_s}));
    // A PESEL displaces the document, whose type and number become nil although the notice still
    // holds them.
    notice.contractor.pesel = u"79123100000"_s;
    EXPECT_THAT(elementsOf(specificWorkImport(notice)),
                IsSupersetOf({u"PESEL=79123100000"_s, u"TYP_DOKUMENTU=nil"_s, u"NUMER_DOKUMENTU=nil"_s}));
}

TEST(SpecificWork, NamesTheDocumentOfTheContractor) {
    struct Case {
        bool isForeigner;
        QString passport, card, text;
    };
    // A citizen's card goes before the passport, and a blank card falls back on it. A foreigner is
    // named by the passport only, so a card alone gives an empty text. Blanks are dropped from the
    // numbers.
    for (const auto &[isForeigner, passport, card, text] :
         {Case{false, u"AB 1"_s, u" ABC 123 "_s, u"Dowód osobisty, ABC123"_s},
          {false, u"AB 1"_s, u" "_s, u"Paszport, AB1"_s},
          {true, u"AB 1"_s, u"ABC 123"_s, u"Paszport, AB1"_s},
          {true, {}, u"ABC 123"_s, {}},
          {false, {}, {}, {}}})
        EXPECT_EQ(documentOfContractor(isForeigner, passport, card).text(), text);
}
