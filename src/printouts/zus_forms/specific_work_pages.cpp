/*
 * Turns a finished notice into the two printed pages of the form, reading no table. The values for
 * either page are built by a function of its own, and the templates are then filled and written.
 * Numbers and dates go through RowOfBoxes, which draws one box per character. That is why unknown
 * ones travel as strings of blanks and not as empty strings: the row would otherwise vanish from
 * the paper.
 */
#include "foundation/pictures/pictures_folder.h"
#include "platform/system/format_date.h"
#include "printouts/printout.h"
#include "printouts/zus_forms/boxes.h"
#include "printouts/zus_forms/specific_work.h"

using namespace Qt::StringLiterals;

namespace {

// One blank for each digit of day, month and year.
const QString noDate(8, u' ');

QString digitsOfDate(TDateTime date) { return date == 0 ? noDate : formatDateTime(u"ddmmyyyy", date); }

// As many as the text has characters, unlike those of the other forms.
class RowOfBoxes {
public:
    RowOfBoxes(QStringView row, QStringView box) : row(row), box(box) {}

    // Filled from the inside out: the letters go into boxes, the boxes into the row, and the
    // results are passed on as markup so that their tags survive. "12 " gives three boxes. A blank
    // is replaced by a non-breaking space, since HTML would collapse a plain one and leave the box
    // without content.
    PageValue operator()(const QString &text) const {
        QString boxes;
        for (const QChar letter : inCapitals(text))
            boxes += parts.fill(box, {{u"letter", letter == u' ' ? PageValue::markup(u"&nbsp;"_s)
                                                                 : PageValue(QString(letter))}});
        return PageValue::markup(parts.fill(row, {{u"boxes", PageValue::markup(boxes)}}));
    }

private:
    const PageParts parts{u"specific_work_boxes"_s};
    // Views that own nothing: the names passed in must outlive the object, as string literals do.
    QStringView row, box;
};

// --- Page 1

QString peselInBoxes(const NoticeParty &party) {
    // An unknown PESEL still needs its full row of boxes for writing by hand.
    return party.pesel.isEmpty() ? QString(peselLength, u' ') : party.pesel;
}

// It is asked for only where there is no PESEL.
QString birthDateInBoxes(const NoticeParty &party) {
    // A known birth date is held back as well when there is a PESEL.
    return party.pesel.isEmpty() ? digitsOfDate(party.born) : noDate;
}

PageValues firstPageValues(const SpecificWorkNotice &notice) {
    const WorkClient &client = notice.client;
    const WorkContractor &contractor = notice.contractor;
    // Unknown NIP and REGON already come as blanks from the notice, so they need no filling up
    // here. The client's document is printed with or without a PESEL, the contractor's only
    // without one.
    const RowOfBoxes boxes(u"characters", u"character");
    return {{u"pictures", picturesFolder()},
            {u"is_new", checkMark(notice.kind == SpecificWorkNotice::isNew)},
            {u"is_correction", checkMark(notice.kind == SpecificWorkNotice::correction)},
            {u"nip", boxes(client.nip)},
            {u"regon", boxes(client.regon)},
            {u"client_pesel", boxes(peselInBoxes(client))},
            {u"client_document", client.document.text()},
            {u"client_born", boxes(birthDateInBoxes(client))},
            {u"client_given_name", client.givenName},
            {u"client_surname", client.surname},
            {u"client_name", client.name},
            {u"client_street", client.address.street},
            {u"client_house", client.address.house},
            {u"client_flat", client.address.flat},
            {u"client_postcode", client.address.postcode},
            {u"client_town", client.address.town},
            {u"client_telephone", client.address.telephone},
            {u"client_email", client.address.email},
            {u"contractor_pesel", boxes(peselInBoxes(contractor))},
            {u"contractor_document", contractor.pesel.isEmpty() ? contractor.document.text() : QString()},
            {u"contractor_born", boxes(birthDateInBoxes(contractor))},
            {u"contractor_given_name", contractor.givenName},
            {u"contractor_surname", contractor.surname}};
}

// --- Page 2

// The boxes of a contract's date stay empty before 1980.
QString contractDate(TDateTime date) {
    // 31 December 1979 gives eight blanks, 1 January 1980 gives "01011980".
    static const TDateTime first = encodeDate(1980, 1, 1);
    return date < first ? noDate : digitsOfDate(date);
}

QString foreignCountry(const QString &country) {
    // Compared in capitals but returned as it was written: "polska" gives nothing, " Niemcy "
    // gives "Niemcy".
    return inCapitals(country.trimmed()) == u"POLSKA" ? QString() : country.trimmed();
}

PageValues secondPageValues(const SpecificWorkNotice &notice) {
    const NoticeAddress &residence = notice.contractor.residence, &mail = notice.contractor.correspondence;
    // Works item by item: if only the street differs from the residence, only the street is
    // printed. Telephone and email bypass this, because the page has no such places for the
    // residence and they would be lost when equal.
    const auto ifOther = [&](QString NoticeAddress::*item) {
        const QString text = (mail.*item).trimmed();
        return text == (residence.*item).trimmed() ? QString() : text;
    };
    // Dates use other parts of the template file than the numbers on page 1, but are split into
    // boxes in the same way.
    const RowOfBoxes date(u"date", u"digit");
    return {{u"residence_street", residence.street.trimmed()},
            {u"residence_house", residence.house.trimmed()},
            {u"residence_flat", residence.flat.trimmed()},
            {u"residence_postcode", residence.postcode.trimmed()},
            {u"residence_town", residence.town.trimmed()},
            {u"residence_country", foreignCountry(residence.country)},
            {u"mail_street", ifOther(&NoticeAddress::street)},
            {u"mail_house", ifOther(&NoticeAddress::house)},
            {u"mail_flat", ifOther(&NoticeAddress::flat)},
            {u"mail_postcode", ifOther(&NoticeAddress::postcode)},
            {u"mail_town", ifOther(&NoticeAddress::town)},
            {u"mail_country", ifOther(&NoticeAddress::country)},
            {u"mail_telephone", mail.telephone.trimmed()},
            {u"mail_email", mail.email.trimmed()},
            {u"concluded", date(contractDate(notice.concluded))},
            {u"begins", date(contractDate(notice.begins))},
            {u"ends", date(contractDate(notice.ends))},
            {u"no_date", date(noDate)},
            {u"subject", notice.subject.trimmed()}};
}

} // namespace

void writeSpecificWorkPages(const SpecificWorkNotice &notice, const QString &firstPage,
                            const QString &secondPage) {
    // The pages share nothing but the notice, and either is written as a complete file.
    writeHtml(firstPage, PageParts(u"specific_work_1"_s).fill({}, firstPageValues(notice)));
    writeHtml(secondPage, PageParts(u"specific_work_2"_s).fill({}, secondPageValues(notice)));
}
