/*
 * Fills the fields of a ZUS form that name the payer, the insured person and the signatory.
 * fillParties runs the three parts in turn; each reads the tables of the firm or of the current
 * employee and writes through setFormField. partyTags lists the tags that these parts fill, so a
 * new field has to be added in both places.
 */
#include "documents/zus_information/parties.h"

#include "documents/engine/open_tables.h"
#include "documents/values/code_word.h"
#include "documents/values/firm_owner.h"
#include "documents/values/identity_document.h"
#include "foundation/my_lib_text.h"
#include "foundation/pesel.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

// --- The payer

// A natural person is known by his own papers. Others have none, so somebody may write into the gaps.
struct PayerPerson {
    // These underscores are printed when no owner's data apply. The date of birth has none and
    // comes out blank.
    QString surname = u"__________"_s, givenName = u"___________"_s, pesel = u"___________"_s,
            kindOfDocument = u"_"_s, document = u"_________"_s, born = {};
};

// The gaps are returned both for a firm that is no natural person and when no owner is found.
PayerPerson payerPerson() {
    if (!firmIsNaturalPerson())
        return {};
    const auto owner = firmOwner();
    if (!owner)
        return {};
    // Once an owner is found, his empty fields replace the underscores and print as blanks. The
    // printed kind of document is one above the stored one: no value or 0 gives "1", and 1 gives
    // "2".
    return {.surname = owner->surname,
            .givenName = owner->givenName,
            .pesel = owner->pesel,
            .kindOfDocument = QString::number(owner->kindOfDocument.value_or(0) + 1),
            .document = owner->document,
            .born = owner->born == 0 ? QString() : formatDateTime(u"yyyy-mm-dd", owner->born)};
}

void fillPayer(BuiltInDocument &document) {
    const PayerPerson person = payerPerson();
    setFormField(document, u"#F_Nazwisko#", person.surname);
    setFormField(document, u"#F_Imię#", person.givenName);
    setFormField(document, u"#F_Pesel#", person.pesel);
    setFormField(document, u"#F_Rodzaj_dokumentu#", person.kindOfDocument);
    setFormField(document, u"#F_Seria_i_numer_dokumentu#", person.document);
    setFormField(document, u"#F_Data_urodzenia#", person.born);
    const QString shortName = DM->FirmT[u"NazwaPP"].AsString();
    setFormField(document, u"#NazwaPS#", shortName.isEmpty() ? DM->FirmT[u"Nazwa"].AsString() : shortName);
}

// --- The insured person

PersonalPapers papersOfEmployee() {
    const TDataSet &person = *PDM->PracDaneT;
    return {.hasIdentityCard = hasIdentityCard(),
            .pesel = person[u"PESEL"].AsString(),
            .identityCard = person[u"Seria_i_nr_DO"].AsString(),
            .passport = person[u"Paszport"].AsString(),
            .otherDocument = person[u"NrDokNIP"].AsString()};
}

void fillInsured(BuiltInDocument &document) {
    // Both tables must be open before the papers and the NFZ code are read from them.
    openWithMasters({&*PDM->PracDaneT, &*PDM->UbezpieczeniaT});
    const InsuredIdentifier identifier = insuredIdentifier(papersOfEmployee());
    setFormField(document, u"#P_TypId#", identifier.kind);
    // The number is shown according to the user's rights to the column it came from. Without any
    // paper there is no column to ask about, and the zeros are written as they are.
    setFormField(document, u"#P_Id#",
                 identifier.column.isEmpty()
                     ? identifier.number
                     : asUserMaySee(PDM->PracDaneT->FieldByName(identifier.column), identifier.number));
    setFormField(document, u"#Kod_oddziału_NFZ#", codeWord(PDM->UbezpieczeniaT[u"Kasa_chorych"]));
}

// --- The signature

void fillSignature(BuiltInDocument &document) {
    // Both stay empty unless PodpisRmua is set for the firm, and their fields then print as
    // blanks.
    QString stamp, signatory;
    if (DM->FirmT[u"PodpisRmua"].AsBoolean()) {
        stamp = DM->FirmT[u"NazwaPelna"].AsString();
        QStringList words;
        for (const int part : {0, 1, 2}) // given name, surname, position
            BDM->ImieNazwiskoPITOsobaReprezentujaca(part, false, words.emplace_back());
        // Non-breaking spaces keep the name and the position together on one line.
        signatory = words.join(QChar::Nbsp);
    }
    setFormField(document, u"#PieczatkaAdresowa#", stamp);
    setFormField(document, u"#F_Osoba_reprezentujaca#", signatory);
}

} // namespace

void setFormField(BuiltInDocument &document, QStringView tag, const TagText &value) {
    document.set(tag, value, u" "_s);
}

// The first paper that fits wins: the PESEL, then the identity card, or for a person without one
// the passport and after it the other document. A passport number is therefore ignored while
// hasIdentityCard holds, even if the card's number is empty, and the answer is then "Brak" with
// zeros.
InsuredIdentifier insuredIdentifier(const PersonalPapers &papers) {
    constexpr int longestNumber = 9;
    const auto cut = [](const QString &number) { return StrLeft(number, longestNumber); };
    // For a holder of an identity card whatever is not a digit leaves the PESEL before the cut, so
    // separators cost no digits. Otherwise the text is cut as it was entered.
    if (!papers.pesel.isEmpty())
        return {u"PESEL"_s,
                StrLeft(papers.hasIdentityCard ? OnlyDigits(papers.pesel) : papers.pesel, peselLength),
                u"PESEL"};
    // Spaces go before the cut: "ABC 123456" becomes "ABC123456", just nine characters, while
    // cutting first would lose the 6.
    if (papers.hasIdentityCard && !papers.identityCard.isEmpty())
        return {u"Seria i nr. dowodu"_s, cut(RemoveNonAlphaNumeric(papers.identityCard)), u"Seria_i_nr_DO"};
    if (!papers.hasIdentityCard && !papers.passport.isEmpty())
        return {u"Paszport"_s, cut(papers.passport), u"Paszport"};
    if (!papers.hasIdentityCard && !papers.otherDocument.isEmpty())
        return {u"Nr dokumentu"_s, cut(papers.otherDocument), u"NrDokNIP"};
    return {u"Brak"_s, u"00000000000"_s};
}

std::vector<DocumentContent::Tag> partyTags() {
    return {{u"#F_Nazwisko#"},
            {u"#F_Imię#"},
            {u"#F_Pesel#"},
            {u"#F_Rodzaj_dokumentu#"},
            {u"#F_Seria_i_numer_dokumentu#"},
            {u"#F_Data_urodzenia#"},
            {u"#NazwaPS#"},
            {u"#P_TypId#"},
            {u"#P_Id#"},
            {u"#Kod_oddziału_NFZ#"},
            {u"#PieczatkaAdresowa#"},
            {u"#F_Osoba_reprezentujaca#"}};
}

void fillParties(BuiltInDocument &document) {
    fillPayer(document);
    fillInsured(document);
    fillSignature(document);
}
