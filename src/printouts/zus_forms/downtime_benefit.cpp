/*
 * Fills the applications from the current firm, employee and contract, and writes them as
 * temporary pages. Both public fillers open the tables first, because the value builders read
 * straight from the current rows. The firm is first gathered into a Principal, which settles
 * whether its own data or its owner's are printed; the contractor is read field by field, with
 * regard to what the user may see. A page about both parties is filled in two steps: a part for
 * either of them, then the page around these parts.
 */
#include "printouts/zus_forms/downtime_benefit.h"

#include "documents/engine/open_tables.h"
#include "documents/values/firm_owner.h"
#include "foundation/my_lib_text.h"
#include "foundation/pictures/pictures_folder.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "printouts/printout.h"
#include "printouts/zus_forms/boxes.h"
#include "printouts/zus_forms/person_values.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int nipLength = 10, regonLength = 14;

struct Principal {
    FirmIdentifiers identifiers; // digits
    QString name = {}, surname = {}, shortName = {};
    ContactDetails contact;
};

// A firm that isn't a natural person gives its NIP and REGON, and name and surname stay empty. For
// a natural person the owner gives NIP, PESEL and names, while REGON is left out. If no owner is
// found, the identifiers stay empty and the firm's contact details remain.
Principal currentPrincipal() {
    const TDataSet &firm = *DM->FirmT;
    Principal principal{.identifiers = {}, .contact = contactOfFirm()};
    if (!firmIsNaturalPerson()) {
        principal.identifiers = {
            OnlyDigits(firm[u"NIP"].AsString()), OnlyDigits(firm[u"Regon"].AsString()), {}};
    } else if (const auto owner = firmOwner()) {
        principal.identifiers = {OnlyDigits(owner->nip), {}, wholePesel(OnlyDigits(owner->pesel))};
        principal.name = owner->givenName;
        principal.surname = owner->surname;
        if (!owner->usesContactOfFirm)
            principal.contact = owner->contact;
    }
    // A short name of blanks alone counts as missing, and the full name takes its place.
    const QString shortName = firm[u"NazwaPP"].AsString();
    principal.shortName = shortName.trimmed().isEmpty() ? firm[u"Nazwa"].AsString() : shortName;
    return principal;
}

// These forms print of a longer number what fits.
PageValue cutToBoxes(const QString &text, int count) { return characterBoxes(text.left(count), count); }

PageValues valuesOf(const Principal &principal) {
    // At most one of the three comes back filled, so the boxes of the others are printed empty.
    const auto [nip, regon, pesel] = leadingIdentifier(principal.identifiers);
    const ContactDetails &contact = principal.contact;
    return {{u"nip", cutToBoxes(nip, nipLength)},
            {u"regon", cutToBoxes(regon, regonLength)},
            {u"pesel", peselBoxes(pesel)},
            {u"name", inCapitals(principal.name)},
            {u"surname", inCapitals(principal.surname)},
            {u"short_name", inCapitals(principal.shortName)},
            {u"street", inCapitals(contact.street)},
            {u"house", inCapitals(contact.house)},
            {u"flat", inCapitals(contact.flat)},
            {u"postcode", inCapitals(contact.postcode.trimmed())},
            {u"town", inCapitals(contact.town)},
            {u"telephone", inCapitals(contact.telephone)},
            {u"email", inCapitals(contact.email)}};
}

// Only asked for when there is no PESEL.
QString identityDocument() {
    // The card goes before the passport, which is looked at only when the card is blank. A hidden
    // card number comes as asterisks, not as blank, so it is printed as a card.
    const TDataSet &person = *PDM->PracDaneT;
    if (const QString card = capitals(person[u"Seria_i_nr_DO"]).trimmed(); !card.isEmpty())
        return u"DOWÓD OSOBISTY "_s + card;
    const QString passport = capitals(person[u"Paszport"]).trimmed();
    return passport.isEmpty() ? QString() : u"PASZPORT "_s + passport;
}

PageValues valuesOfContractor() {
    const TField &stored = PDM->PracDaneT[u"PESEL"];
    // The number is checked before it is masked, since asterisks would not pass as a PESEL. A
    // masked one isn't empty, so no identity document is printed beside it.
    const QString pesel = asUserMaySee(stored, wholePesel(stored.AsString()));
    PageValues values = nameAndResidence();
    values.emplace_back(u"pesel", peselBoxes(pesel));
    values.emplace_back(u"identity", pesel.isEmpty() ? identityDocument() : QString());
    return values;
}

// Digits of the one to which his pay goes.
QString accountOfContractor() {
    const auto digits = [](const TField &account) {
        return asUserMaySee(account, OnlyDigits(account.AsString()));
    };
    // "1" and "2" choose the first or second account; with another value the account's boxes stay
    // empty.
    const QString place = PDM->ZatrT[u"Reszta"].AsString();
    if (place == u"1")
        return digits(PDM->RachunkiT[u"Nr_rachunku_1"]);
    return place == u"2" ? digits(PDM->RachunkiT[u"Nr_rachunku_2"]) : QString();
}

PageValues valuesOfContract(bool isMandate) {
    // Both tables name their date columns alike, so one lambda reads from whichever is chosen. The
    // marks for the kind of contract exclude each other.
    const RADOTable &contract = isMandate ? *PDM->UmZlecT : *PDM->UmDzieloT;
    const auto date = [&](WrittenName field) { return dateBoxes(contract[field].AsDateTime()); };
    return {{u"mandate", checkMark(isMandate)},
            {u"specific_work", checkMark(!isMandate)},
            {u"concluded", date(u"Data_zawarcia_umowy")},
            {u"begins", date(u"Data_rozpoczecia_pracy")},
            {u"ends", date(u"Data_zakonczenia_pracy")},
            {u"no_date", dateBoxes(0)},
            {u"account", cutToBoxes(accountOfContractor(), accountLength)}};
}

PageValues forEveryPart() { return {{u"pictures", picturesFolder()}, {u"today", dateBoxes(today())}}; }

// Firm and contractor fill places of the same names, so each has a part of the page.
QString pageAboutBoth(const QString &name) {
    // The finished parts go into the page as markup, because as plain text their tags would be
    // shown instead of taking effect. What every part needs is given once, to the constructor.
    const PageParts page(name, forEveryPart());
    const auto part = [&](QStringView who, const PageValues &values) {
        return PageValue::markup(page.fill(who, values));
    };
    return page.fill({}, {{u"principal", part(u"principal", valuesOf(currentPrincipal()))},
                          {u"contractor", part(u"contractor", valuesOfContractor())}});
}

} // namespace

// The order is NIP, REGON, PESEL. With NIP "1234567890" and a REGON both known, only the NIP comes
// back; with nothing known, all three are empty.
FirmIdentifiers leadingIdentifier(const FirmIdentifiers &known) {
    if (!known.nip.isEmpty())
        return {.nip = known.nip, .regon = {}, .pesel = {}};
    if (!known.regon.isEmpty())
        return {.nip = {}, .regon = known.regon, .pesel = {}};
    return {.nip = {}, .regon = {}, .pesel = known.pesel};
}

void FillRspC(int number, bool isMandate, QString &out) {
    openWithMasters(
        {&*PDM->PracDaneT, &*PDM->AdresT, &*PDM->RachunkiT, isMandate ? &*PDM->UmZlecT : &*PDM->UmDzieloT});
    // Both pages are composed before the first is written. The caller gets the first path as soon
    // as that page is written; the second differs from it by the page number given to
    // temporaryPage.
    const QString form = u"_rsp_c"_s, title = u"ZUS RSP-C"_s, first = temporaryPage(form, number, 1);
    const QString people = pageAboutBoth(u"rsp_c_1"_s),
                  contract = PageParts(u"rsp_c_2"_s, forEveryPart()).fill({}, valuesOfContract(isMandate));
    writePage(first, title, people);
    out = first;
    writePage(temporaryPage(form, number, 2), title, contract);
}

void FillRspCK(int number, QString &out) {
    // Accounts and contracts aren't opened, as this form prints nothing of them.
    openWithMasters({&*PDM->PracDaneT, &*PDM->AdresT});
    const QString page = temporaryPage(u"_rsp_ck"_s, number, 1);
    writePage(page, u"ZUS RSP-CK"_s, pageAboutBoth(u"rsp_ck"_s));
    out = page;
}
