/*
 * Writes a notice as two different XML documents: the application for electronic services and the
 * import file for the insurer's program. Both are built with NoticeXml, where groups nest through
 * lambdas that run at once, so the calls follow the order of the output. The application leaves
 * most unknown items out, while the import file mostly keeps their elements and marks them as nil.
 * Neither reads a table; apart from today's date in the application, the data come from the
 * notice. A NoticeXml serves one document and is finished by end().
 */
#include "platform/system/format_date.h"
#include "printouts/zus_forms/specific_work.h"

#include <QXmlStreamWriter>

using namespace Qt::StringLiterals;

namespace {

// The insurer's services know a form by these names, which their owners publish. That of the notice itself was
// not at hand: compare it with the insurer's schema before the first application is sent.
namespace Schema {
// Namespaces are compared character by character, so the closing slashes belong to them. Those of
// notice and repository are also needed because further text is joined straight on to them.
const QString notice = u"http://www.zus.pl/wnioski/RUD/1/"_s,
              instance = u"http://www.w3.org/2001/XMLSchema-instance"_s,
              signature = u"http://www.w3.org/2000/09/xmldsig#"_s,
              repository = u"http://crd.gov.pl/xml/schematy/"_s,
              countries = u"http://www.unece.org/etrades/unedocs/repository/codelists/xml/CountryCode.xsd"_s;
} // namespace Schema

// One element or tag to a line. Names carry their prefix.
class NoticeXml {
public:
    using Attributes = std::vector<std::pair<QString, QString>>;

    // The XML declaration is written at once, so whatever is called later comes after it.
    NoticeXml() {
        xml.setAutoFormatting(true);
        xml.writeStartDocument();
    }

    void instruction(const QString &target, const QString &data) {
        xml.writeProcessingInstruction(target, data);
    }

    // Closes the document and changes its line ends in place, so it may be called once only: a
    // second call would turn "\r\n" into "\r\r\n". Texts hold no "\r" by then, as readable removes
    // it.
    QByteArray end() {
        xml.writeEndDocument();
        return content.replace("\n", "\r\n");
    }

    // Texts of elements are cleaned here, but attribute values are written as they are given.
    void element(const QString &name, const QString &text) { xml.writeTextElement(name, readable(text)); }
    void emptyElement(const QString &name) { xml.writeEmptyElement(name); }
    void elementIfAny(const QString &name, const QString &text) {
        if (!text.isEmpty())
            element(name, text);
    }
    void elementOrNil(const QString &name, const QString &text) {
        if (!text.isEmpty())
            return element(name, text);
        // The tag of an empty element stays open until the next write, so the attribute must
        // follow directly. The prefix xsi has to be declared on an enclosing element, as the root
        // of the import file does.
        emptyElement(name);
        xml.writeAttribute(u"xsi:nil"_s, u"true"_s);
    }

    template <typename Content>
    void group(const QString &name, Content &&writeContent) {
        group(name, {}, writeContent);
    }
    template <typename Content>
    void group(const QString &name, const Attributes &attributes, Content &&writeContent) {
        // Attributes must come between the start of the element and its content; once content is
        // written, the writer has closed the tag. The end is written here, so a caller can't leave
        // a group open.
        xml.writeStartElement(name);
        for (const auto &[attribute, value] : attributes)
            xml.writeAttribute(attribute, value);
        writeContent();
        xml.writeEndElement();
    }

private:
    // Texts that were pasted may hold characters that no XML may.
    static QString readable(QString text) {
        // Pairs are joined first, or their "\r" would become a stray blank before the line end.
        // "a\r\nb" becomes "a\nb", and end() makes it "\r\n" again. Other control characters, a
        // lone "\r" among them, become blanks; tabs stay.
        text.replace(u"\r\n"_s, u"\n"_s);
        for (QChar &c : text)
            if (c < u' ' && c != u'\n' && c != u'\t')
                c = u' ';
        return text;
    }

    QByteArray content;
    // Declared after content because it writes into it, and members are made in the order of their
    // declaration.
    QXmlStreamWriter xml{&content};
};

// 7 March 2024 gives "2024-03-07". An unknown date gives an empty text, on which elementIfAny and
// elementOrNil rely.
QString dateText(TDateTime date) { return date == 0 ? QString() : formatDateTime(u"yyyy-mm-dd", date); }
QString flag(bool isSet) { return isSet ? u"true"_s : u"false"_s; }

// --- The application

void writeHead(NoticeXml &notice) {
    // Wraps a value in its own element and names its kind in an attribute.
    const auto identifier = [&](const QString &kind, const QString &value) {
        notice.group(u"meta:Identyfikator"_s, {{u"typIdentyfikatora"_s, kind}},
                     [&] { notice.element(u"meta:Wartosc"_s, value); });
    };
    notice.emptyElement(u"wnio:OpisDokumentu"_s);
    notice.group(u"wnio:DaneDokumentu"_s, [&] {
        notice.group(u"str:Naglowek"_s, [&] {
            notice.emptyElement(u"str:NazwaDokumentu"_s);
            identifier(u"kodTypuDok"_s, u"RUD"_s);
            identifier(u"wersjaWzoruDokumentu"_s, u"1"_s);
        });
    });
}

void writeDocumentAndBirth(NoticeXml &notice, const NoticeParty &party) {
    // Kind and number are written together or not at all, so the code "X" for no document doesn't
    // reach the application.
    if (party.document.exists()) {
        notice.element(u"wnio:RodzajDokumentu"_s, party.document.kind);
        notice.element(u"wnio:SeriaINumerDokumentu"_s, party.document.number);
    }
    notice.elementIfAny(u"wnio:DataUrodzenia"_s, dateText(party.born));
}

void writeAddress(NoticeXml &notice, const QString &name, const NoticeAddress &address) {
    // The address element itself is written even when all its items are empty.
    notice.group(name, [&] {
        notice.elementIfAny(u"wnio:Ulica"_s, address.street);
        notice.elementIfAny(u"wnio:NumerDomu"_s, address.house);
        notice.elementIfAny(u"wnio:NumerLokalu"_s, address.flat);
        notice.elementIfAny(u"wnio:KodPocztowy"_s, address.postcode);
        notice.elementIfAny(u"wnio:Miejscowosc"_s, address.town);
        notice.elementIfAny(u"wnio:NazwaPanstwa"_s, address.country);
        notice.elementIfAny(u"wnio:NumerTelefonu"_s, address.telephone);
        notice.elementIfAny(u"wnio:Email"_s, address.email);
    });
}

void writeParties(NoticeXml &notice, const WorkClient &client, const WorkContractor &contractor) {
    notice.group(u"wnio:DaneZamawiajacego"_s, [&] {
        // An unknown number is a row of blanks meant for the printed boxes. Trimmed, it is empty
        // and the element is left out.
        notice.elementIfAny(u"wnio:NIP"_s, client.nip.trimmed());
        notice.elementIfAny(u"wnio:REGON"_s, client.regon.trimmed());
        notice.elementIfAny(u"wnio:PESEL"_s, client.pesel);
        writeDocumentAndBirth(notice, client);
        notice.elementIfAny(u"wnio:NazwaSkrocona"_s, client.name);
    });
    writeAddress(notice, u"wnio:AdresZamawiajacego"_s, client.address);
    notice.group(u"wnio:DaneWykonawcy"_s, [&] {
        // Written even when empty, unlike the client's PESEL above.
        notice.element(u"wnio:PESEL"_s, contractor.pesel);
        writeDocumentAndBirth(notice, contractor);
        notice.elementIfAny(u"wnio:Imie"_s, contractor.givenName);
        notice.elementIfAny(u"wnio:Nazwisko"_s, contractor.surname);
    });
    writeAddress(notice, u"wnio:AdresZamieszkania"_s, contractor.residence);
    // One differing item is enough for the whole second address to be written, including the items
    // that equal those of the residence.
    if (contractor.hasOtherCorrespondence())
        writeAddress(notice, u"wnio:AdresDoKorespondencji"_s, contractor.correspondence);
}

void writeContract(NoticeXml &notice, const SpecificWorkNotice &work) {
    notice.group(u"wnio:Umowy"_s, [&] {
        notice.group(u"wnio:UmowaODzielo1"_s, [&] {
            // Dates and subject keep their elements when they are unknown, with empty content.
            notice.element(u"wnio:DataZawarcia"_s, dateText(work.concluded));
            notice.element(u"wnio:Od"_s, dateText(work.begins));
            notice.element(u"wnio:Do"_s, dateText(work.ends));
            notice.element(u"wnio:PrzedmiotUmowy"_s, work.subject);
        });
        // A notice holds a single contract, so both counts are fixed.
        notice.element(u"wnio:LiczbaUmow"_s, u"1"_s);
        notice.element(u"wnio:LiczbaUmowRobocza"_s, u"1"_s);
    });
}

NoticeXml::Attributes namespacesOfApplication() {
    // Element names are written with their prefix as plain text, so a new prefix used above needs
    // an entry here. The default namespace and wnio are the same one. In the schema location both
    // places take the notice's namespace: first alone, then with the file name joined to it.
    return {{u"xmlns:wnio"_s, Schema::notice},
            {u"xmlns"_s, Schema::notice},
            {u"xmlns:adr"_s, Schema::repository + u"adres/2009/11/09/"_s},
            {u"xmlns:ds"_s, Schema::signature},
            {u"xmlns:inst"_s, Schema::repository + u"instytucja/2009/11/16/"_s},
            {u"xmlns:meta"_s, Schema::repository + u"meta/2009/11/16/"_s},
            {u"xmlns:oso"_s, Schema::repository + u"osoba/2009/11/16/"_s},
            {u"xmlns:str"_s, Schema::repository + u"struktura/2009/11/16/"_s},
            {u"xmlns:un.ece.unedocs.cl.iso3166"_s, Schema::countries},
            {u"xmlns:xsi"_s, Schema::instance},
            {u"xsi:schemaLocation"_s, u"%1 %1schemat.xsd"_s.arg(Schema::notice)}};
}

// --- The import file

void writeImportedAddress(NoticeXml &notice, QChar kind, const NoticeAddress &address) {
    // The letter completes the name: u'Z' gives "ULICA_Z" for the residence, u'K' gives "ULICA_K"
    // for letters. Telephone and email are left to the caller, because the file has them once and
    // not per address.
    notice.elementOrNil(u"ULICA_"_s + kind, address.street);
    notice.elementOrNil(u"NR_DOMU_"_s + kind, address.house);
    notice.elementOrNil(u"NR_LOKALU_"_s + kind, address.flat);
    notice.elementOrNil(u"KOD_POCZTOWY_"_s + kind, address.postcode);
    notice.elementOrNil(u"MIEJSCOWOSC_"_s + kind, address.town);
    notice.elementOrNil(u"PANSTWO_"_s + kind, address.country);
}

void writeImportedContractor(NoticeXml &notice, const WorkContractor &contractor) {
    // The document only stands in for a missing PESEL; beside a known one its two elements are
    // nil. The birth date is written in either case.
    const bool needsDocument = contractor.pesel.isEmpty() && contractor.document.exists();
    notice.element(u"LP"_s, u"1"_s);
    notice.element(u"PESEL"_s, contractor.pesel);
    notice.elementOrNil(u"TYP_DOKUMENTU"_s, needsDocument ? contractor.document.kind : QString());
    notice.elementOrNil(u"NUMER_DOKUMENTU"_s, needsDocument ? contractor.document.number : QString());
    notice.elementOrNil(u"DATA_URODZENIA"_s, dateText(contractor.born));
    notice.elementOrNil(u"IMIE"_s, contractor.givenName);
    notice.elementOrNil(u"NAZWISKO"_s, contractor.surname);
    writeImportedAddress(notice, u'Z', contractor.residence);
    // Written without asking hasOtherCorrespondence, so an address equal to the residence is
    // repeated.
    writeImportedAddress(notice, u'K', contractor.correspondence);
    notice.elementOrNil(u"TELEFON"_s, contractor.residence.telephone);
    notice.elementOrNil(u"EMAIL"_s, contractor.residence.email);
}

} // namespace

QByteArray specificWorkApplication(const SpecificWorkNotice &work) {
    NoticeXml notice;
    // Has to precede the root element, where a stylesheet instruction belongs.
    notice.instruction(u"xml-stylesheet"_s, u"type=\"text/xsl\" href=\"styl.xsl\""_s);
    notice.group(u"wnio:Dokument"_s, namespacesOfApplication(), [&] {
        writeHead(notice);
        notice.group(u"wnio:TrescDokumentu"_s,
                     {{u"format"_s, {}}, {u"kodowanie"_s, u"XML"_s}, {u"rodzaj"_s, u"wniosek"_s}}, [&] {
                         notice.group(u"wnio:RodzajWniosku"_s, [&] {
                             // A kind that is neither new nor a correction gives "false" in both
                             // elements.
                             notice.element(u"wnio:Zgloszenie"_s,
                                            flag(work.kind == SpecificWorkNotice::isNew));
                             notice.element(u"wnio:KorektaZgloszenia"_s,
                                            flag(work.kind == SpecificWorkNotice::correction));
                         });
                         writeParties(notice, work.client, work.contractor);
                         writeContract(notice, work);
                         notice.element(u"wnio:Data"_s, dateText(today()));
                     });
    });
    return notice.end();
}

QByteArray specificWorkImport(const SpecificWorkNotice &work) {
    NoticeXml notice;
    // These elements have no namespace, hence the other form of schema location. Neither the
    // client nor the kind of notice is written to this file.
    notice.group(u"Import"_s,
                 {{u"xmlns:xsi"_s, Schema::instance},
                  {u"xsi:noNamespaceSchemaLocation"_s, u"RUD_schemat_importu_XML.xsd"_s}},
                 [&] {
                     notice.group(u"DaneWykonawcy"_s, [&] {
                         writeImportedContractor(notice, work.contractor);
                         // The contract lies inside the contractor's element, after his own data.
                         notice.group(u"UMOWAODZIELO"_s, [&] {
                             notice.elementOrNil(u"DATA_ZAWARCIA_UMOWY"_s, dateText(work.concluded));
                             notice.elementOrNil(u"DATA_STARTU_REALIZACJI"_s, dateText(work.begins));
                             notice.elementOrNil(u"DATA_KONCA_REALIZACJI"_s, dateText(work.ends));
                             notice.elementOrNil(u"PRZEDMIOT_UMOWY"_s, work.subject);
                         });
                     });
                 });
    return notice.end();
}
