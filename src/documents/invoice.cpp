// An invoice for one item. The host has worked out every amount; the buyer is the department on which
// "DZIAŁY" stands.

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/html.h"
#include "documents/engine/open_tables.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/print_options.h"
#include "foundation/my_lib_text.h"
#include "foundation/rounding.h"
#include "main/data.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

struct InvoiceOptions {
    QString mainFaktNumer, mainFaktDataWystawienia, mainFaktDataSprzedazy;
    QString mainFaktTresc;
    QString mainFaktKwotaNetto, mainFaktVat, mainFaktKwotaVat, mainFaktKwotaBrutto;
    QString mainFaktZaplacono;
    QString mainFaktTermin; // days
    int mainFaktSposobZaplaty = 0;
    QString mainFaktOdebral, mainFaktWystawil;
};

#define OPTION(name)                                                                                         \
    { u"" #name, &InvoiceOptions::name }
constexpr PrintOption<InvoiceOptions> invoiceOptions[] = {
    OPTION(mainFaktNumer),    OPTION(mainFaktDataWystawienia), OPTION(mainFaktDataSprzedazy),
    OPTION(mainFaktTresc),    OPTION(mainFaktKwotaNetto),      OPTION(mainFaktVat),
    OPTION(mainFaktKwotaVat), OPTION(mainFaktKwotaBrutto),     OPTION(mainFaktZaplacono),
    OPTION(mainFaktTermin),   OPTION(mainFaktSposobZaplaty),   OPTION(mainFaktOdebral),
    OPTION(mainFaktWystawil),
};
#undef OPTION

// --- What was paid and what is due

QStringView wayOfPaying(int code) {
    static constexpr QStringView ways[] = {u" gotówką", u" przelewem", u" kartą", u" kompensatą"};
    return code >= 0 && code < int(std::size(ways)) ? ways[code] : QStringView();
}

// "230,00 zł" is an amount, "-" and "brak" are none.
Money amountIn(const QString &text) {
    return OnlyDigits(text).isEmpty() ? Money() : strToCurr(OnlyNumber(text));
}

TagText payments(const InvoiceOptions &invoice) {
    const Money paid = amountIn(invoice.mainFaktZaplacono), gross = amountIn(invoice.mainFaktKwotaBrutto);
    const Money due = Money::fromDouble(MyRound((gross - paid).toDouble(), -2));
    const QString way = wayOfPaying(invoice.mainFaktSposobZaplaty).toString();
    QString sentence;
    if (paid > Money())
        sentence += u"Zapłacono "_s + html(invoice.mainFaktZaplacono) + way;
    if (due > Money())
        sentence += u"<br>Do zapłaty "_s + currencyText(due) + way;
    if (const QString &term = invoice.mainFaktTermin; !term.isEmpty() && term != u"0")
        sentence += u" w terminie "_s + html(term) + u" dni"_s;
    return TagText::markup(sentence);
}

// --- The parties

// Before the common values are taken, as those may go to the department of an employment.
void setBuyer(BuiltInDocument &document) {
    openWithMasters(*PDM->DzialT);
    const auto text = [&](const TField &field) { return html(asUserMaySee(field)); };
    const auto &buyer = PDM->DzialT;
    QString address = text(buyer[u"P_Nazwa"]) + u"<br>"_s + text(buyer[u"Kod_pocztowy"]) + u' ' +
                      text(buyer[u"Poczta"]) + u"<br>"_s + text(buyer[u"Ulica"]) + u' ' +
                      text(buyer[u"Nr_domu"]);
    if (const QString flat = text(buyer[u"Nr_lokalu"]); !flat.isEmpty())
        address += u'/' + flat;
    document.set(u"#KON_Dane#", TagText::markup(address));
    document.set(u"#KON_Nip#", asUserMaySee(buyer[u"NIP"]));
}

void setAccount(BuiltInDocument &document) {
    const auto accounts = DetailRows::fromServer(*DM->BankAccT, u"X_I"_s, DM->FirmT[u"X_I"].AsInteger());
    const auto *account = accounts.first([](const auto &row) { return row[u"Domyslny"].toBool(); });
    const Variant bank =
        account ? DM->LkBankT->Lookup(u"X_I"_s, (*account)[u"X_IBank"], u"Nazwa"_s) : Variant();
    document.set(u"#Bank_rachunku#", bank.toString());
    document.set(u"#Nr_rachunku#",
                 account ? asUserMaySee(DM->BankAccT[u"Konto"], (*account)[u"Konto"].toString()) : QString());
}

// People separate thousands by a plain blank, which words for an amount can't be made of.
QString printedAmount(const QString &text) {
    return QString(text).replace(u' ', regionalFormats().thousandSeparator);
}

const DocumentContent::Registration faktura{{
    .document = 124,
    .tags = {{u"#Numer_faktury#", u"Numer faktury"},
             {u"#OryginałKopia#", u"Oryginał/kopia"},
             {u"#Data_wystawienia#", u"Data wystawienia"},
             {u"#Data_sprzedaży#", u"Data sprzedaży"},
             {u"#KON_Dane#", u"Dane kontrahenta"},
             {u"#KON_Nip#", u"NIP kontrahenta"},
             {u"#Bank_rachunku#", u"Bank"},
             {u"#Nr_rachunku#", u"Nr rachunku"},
             {u"#Treść#", u"Treść"},
             {u"#Kwota_netto#", u"Kwota netto"},
             {u"#Vat%#", u"Vat %"},
             {u"#Kwota_vat#", u"Kwota vat"},
             {u"#Kwota_brutto#", u"Kwota brutto"},
             {u"#Płatności#", u"Płatności"},
             {u"#Odebrał#", u"Odebrał"},
             {u"#Wystawił#", u"Wystawił"}},
    .prepare = setBuyer,
    .fill =
        [](BuiltInDocument &document) {
            const auto invoice = chosenOptions<InvoiceOptions>(invoiceOptions);
            document.set(u"#HTMLTitle#", document.Nazwa);
            document.set(u"#Numer_faktury#", invoice.mainFaktNumer);
            document.set(u"#OryginałKopia#", u"oryginał/kopia"_s);
            document.set(u"#Data_wystawienia#", invoice.mainFaktDataWystawienia);
            document.set(u"#Data_sprzedaży#", invoice.mainFaktDataSprzedazy);
            setAccount(document);
            document.set(u"#Treść#", invoice.mainFaktTresc);
            document.set(u"#Kwota_netto#", printedAmount(invoice.mainFaktKwotaNetto));
            document.set(u"#Vat%#", invoice.mainFaktVat);
            document.set(u"#Kwota_vat#", printedAmount(invoice.mainFaktKwotaVat));
            document.set(u"#Kwota_brutto#", printedAmount(invoice.mainFaktKwotaBrutto));
            document.set(u"#Płatności#", payments(invoice));
            document.set(u"#Odebrał#", invoice.mainFaktOdebral);
            document.set(u"#Wystawił#", invoice.mainFaktWystawil);
        },
}};

} // namespace
