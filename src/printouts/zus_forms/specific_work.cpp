/*
 * Gathers one notice about a contract for a specific work from the current rows, so that the
 * printed pages and both XML files can be made from it without touching a table.
 * currentSpecificWork opens the tables, then reads the client, the contractor and the contract in
 * turn. The client is the firm or, for a natural person, its owner, with texts cut to the form's
 * lengths. The contractor's columns pass through the user's rights. The rules on documents and
 * addresses work on plain values and need no table.
 */
#include "printouts/zus_forms/specific_work.h"

#include "documents/engine/open_tables.h"
#include "foundation/my_lib_text.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "printouts/zus_forms/boxes.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int nipDigits = 10, regonDigits = 14;

// A number that isn't known leaves its boxes empty; one without digits has none.
QString digitsOr(const QString &stored, int emptyBoxes) {
    // With ten empty boxes, "" gives ten blanks, "123-45-67" gives "1234567" and "none" gives an
    // empty string. Blanks are needed because the printed row has as many boxes as the text has
    // characters.
    constexpr int mostDigits = 20;
    return stored.isEmpty() ? QString(emptyBoxes, u' ') : OnlyDigits(stored).left(mostDigits);
}

// --- The client

// The form's fields hold only so many characters.
ContactDetails cutToForm(ContactDetails contact) {
    // The first pair is written out in full so that the braced ones take their type from it. Texts
    // are trimmed before they are cut, so leading blanks use up none of the length.
    for (const auto &[item, length] : {std::pair(&ContactDetails::street, 60),
                                       {&ContactDetails::house, 10},
                                       {&ContactDetails::flat, 10},
                                       {&ContactDetails::postcode, 20},
                                       {&ContactDetails::town, 60},
                                       {&ContactDetails::telephone, 60},
                                       {&ContactDetails::email, 60}})
        contact.*item = (contact.*item).trimmed().left(length);
    return contact;
}

IdentityDocument documentOf(const FirmOwner &owner) {
    // The owner's kinds count from 0, while the form's codes are "1" and "2": a stored 1 is a
    // passport and becomes "2". Another number gives "X" without a document number.
    enum { identityCard, passport };
    const QString number = NoSpace(owner.document).left(50);
    if (owner.kindOfDocument == identityCard)
        return {IdentityDocument::card.toString(), number};
    if (owner.kindOfDocument == passport)
        return {IdentityDocument::passport.toString(), number};
    return {.kind = IdentityDocument::none.toString()};
}

WorkClient clientOf(const FirmOwner &owner) {
    WorkClient client;
    client.surname = owner.surname.left(100);
    client.givenName = owner.givenName.left(100);
    client.nip = digitsOr(owner.nip, nipDigits);
    client.regon = digitsOr(owner.regon, regonDigits);
    client.pesel = wholePesel(owner.pesel);
    client.born = owner.born;
    client.document = documentOf(owner);
    // The country stays empty, as an owner's contact details have none.
    client.address = {cutToForm(owner.contact)};
    return client;
}

WorkClient currentClient() {
    const TDataSet &firm = *DM->FirmT;
    if (firmIsNaturalPerson()) {
        DM->FindRealOwner(); // callers go on with him
        // When no owner is found, a default one takes his place, so the notice is still made.
        return clientOf(firmOwner().value_or(FirmOwner()));
    }
    // Only name, numbers and address are set for a firm. Its document keeps an empty kind, which
    // exists() takes for no document, just like "X".
    WorkClient client;
    client.name = firm[u"Nazwa"].AsString().left(200);
    client.nip = digitsOr(firm[u"NIP"].AsString(), nipDigits);
    client.regon = digitsOr(firm[u"Regon"].AsString(), regonDigits);
    client.address = {cutToForm(contactOfFirm())};
    return client;
}

// --- The contractor

NoticeAddress addressOfContractor(const QString &kind) {
    // The prefix picks the address within the same row: "Z_" and "Ulica" make the column "Z_Ulica"
    // of the residence, and "K_" leads to the address for letters.
    const auto item = [&](const QString &name) {
        return asUserMaySee(PDM->AdresT->FieldByName(kind + name));
    };
    return {{.street = item(u"Ulica"_s),
             .house = item(u"Nr_domu"_s),
             .flat = item(u"Nr_lokalu"_s),
             .postcode = item(u"Kod_pocztowy"_s),
             .town = item(u"Miejscowosc"_s),
             .telephone = item(u"Telefon"_s),
             .email = item(u"E_mail"_s)},
            item(u"Kraj"_s)};
}

WorkContractor currentContractor() {
    const TDataSet &employee = *PDM->PracownikT, &person = *PDM->PracDaneT;
    const TField &pesel = person[u"PESEL"], &born = person[u"Data_urodzenia"];
    WorkContractor contractor;
    contractor.givenName = asUserMaySee(employee[u"Imie"]);
    contractor.surname = asUserMaySee(employee[u"Nazwisko"]);
    contractor.pesel = asUserMaySee(pesel, wholePesel(pesel.AsString()));
    // A date can't be masked with asterisks, so a hidden one becomes 0, which the writers take for
    // an unknown date.
    contractor.born = isHiddenFromUser(born) ? 0 : born.AsDateTime();
    contractor.document =
        documentOfContractor(person[u"Cudzoziemiec"].AsInteger() != 0, asUserMaySee(person[u"Paszport"]),
                             asUserMaySee(person[u"Seria_i_nr_DO"]));
    contractor.residence = addressOfContractor(u"Z_"_s);
    contractor.correspondence = addressOfContractor(u"K_"_s);
    return contractor;
}

} // namespace

QString IdentityDocument::text() const {
    if (!exists())
        return {};
    // After exists() the kind can only be a card or a passport, so two texts are enough.
    return (kind == card ? u"Dowód osobisty, "_s : u"Paszport, "_s) + number;
}

bool WorkContractor::hasOtherCorrespondence() const {
    // The declared type lets members inherited from ContactDetails stand in one array with the
    // country, which NoticeAddress adds.
    constexpr std::array<QString NoticeAddress::*, 8> items = {
        &NoticeAddress::street, &NoticeAddress::house,   &NoticeAddress::flat,      &NoticeAddress::postcode,
        &NoticeAddress::town,   &NoticeAddress::country, &NoticeAddress::telephone, &NoticeAddress::email};
    return std::ranges::any_of(items, [this](QString NoticeAddress::*item) {
        // A blank item doesn't count as different. With the same street but another telephone the
        // answer is true; with all items blank it is false.
        const QString text = (correspondence.*item).trimmed();
        return !text.isEmpty() && text != (residence.*item).trimmed();
    });
}

IdentityDocument documentOfContractor(bool isForeigner, const QString &passport,
                                      const QString &identityCard) {
    // Spaces inside go too, so "AB 123" becomes "AB123". A foreigner's card is passed over even if
    // it is filled in: without a passport he has no document. Others fall back on the passport
    // when the card is blank.
    const QString ofCard = NoSpace(identityCard.trimmed()), ofPassport = NoSpace(passport.trimmed());
    if (!isForeigner && !ofCard.isEmpty())
        return {IdentityDocument::card.toString(), ofCard};
    if (!ofPassport.isEmpty())
        return {IdentityDocument::passport.toString(), ofPassport};
    return {.kind = IdentityDocument::none.toString()};
}

SpecificWorkNotice currentSpecificWork(int kind) {
    // Must come before the reads below, which take whatever row is current.
    openWithMasters({&*PDM->PracDaneT, &*PDM->AdresT, &*PDM->UmDzieloT});
    const TDataSet &contract = *PDM->UmDzieloT;
    return {.kind = kind,
            .client = currentClient(),
            .contractor = currentContractor(),
            .concluded = contract[u"Data_zawarcia_umowy"].AsDateTime(),
            .begins = contract[u"Data_rozpoczecia_pracy"].AsDateTime(),
            .ends = contract[u"Data_zakonczenia_pracy"].AsDateTime(),
            .subject = asUserMaySee(contract[u"Tresc"])};
}
