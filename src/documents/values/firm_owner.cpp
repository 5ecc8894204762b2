/*
 * Reads the firm's contact details and its owner from the tables of the main data module. Both
 * kinds of contact pass through one helper, which gets the reader of a row and the name of its
 * email field.
 */
#include "documents/values/firm_owner.h"

#include "main/data.h"
#include "personnel/detail_rows.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int soleOwner = 1; // Rodzaj

// The email field is a parameter because the firm calls it Email and the owner E_mail, while the
// other names are the same in both.
template <typename Read>
ContactDetails contactBy(Read &&read, WrittenName email) {
    return {.street = read(u"Ulica"),
            .house = read(u"Nr_domu"),
            .flat = read(u"Nr_lokalu"),
            .postcode = read(u"Kod_pocztowy"),
            .town = read(u"Miejscowosc"),
            .telephone = read(u"Telefon"),
            .email = read(email)};
}

} // namespace

bool firmIsNaturalPerson() {
    constexpr int naturalPerson = 0;
    return DM->FirmT[u"RodzajPodatnika"].AsInteger() == naturalPerson;
}

ContactDetails contactOfFirm() {
    return contactBy([](WrittenName field) { return DM->FirmT[field].AsString(); }, u"Email");
}

std::optional<FirmOwner> firmOwner() {
    const auto people = DetailRows::fromServer(*DM->OwnerT, u"X_I"_s, DM->FirmT[u"X_I"].AsInteger());
    // Rows of another Rodzaj are passed over, and the first that fits is taken. Without one the
    // result is empty, even if the firm has other people.
    const auto *owner = people.first([](const auto &row) { return row[u"Rodzaj"].toInt() == soleOwner; });
    if (!owner)
        return std::nullopt;
    const DetailRows::Row &person = *owner;
    const auto text = [&](WrittenName field) { return person[field].toString(); };
    // Null has to stay apart from 0, which means an identity card.
    const Variant kindOfDocument = person[u"Rodzaj_dokumentu"];
    return FirmOwner{.surname = text(u"Nazwisko"),
                     .givenName = text(u"Imie"),
                     .nip = text(u"NIP"),
                     .regon = text(u"Regon"),
                     .pesel = text(u"PESEL"),
                     .kindOfDocument =
                         kindOfDocument.isNull() ? std::nullopt : std::optional(kindOfDocument.toInt()),
                     .document = text(u"Seria_i_nr"),
                     .born = person[u"Data_urodzenia"].toDateTime(),
                     .contact = contactBy(text, u"E_mail"),
                     .usesContactOfFirm = person[u"DrukAdresSiedziby"].toBool()};
}
