#pragma once

#include "documents/values/firm_owner.h"

// The notification (RUD) to the insurer that somebody was given a contract for a specific work. The form and
// both files in XML are filled from the same values.

struct NoticeAddress : ContactDetails {
    QString country;
};

// An identity card or a passport. The kind is also the form's code for it.
struct IdentityDocument {
    static constexpr QStringView card = u"1", passport = u"2", none = u"X";

    QString kind = {}, number = {};

    bool exists() const { return kind == card || kind == passport; }
    QString text() const; // "Paszport, AB1234567"; empty without one
};

struct NoticeParty {
    QString givenName, surname;
    QString pesel; // whole, or none
    IdentityDocument document;
    TDateTime born = 0;
};

// Who ordered the work: a firm, or its owner.
struct WorkClient : NoticeParty {
    QString name;       // of a firm
    QString nip, regon; // digits, or a blank for each that isn't known
    NoticeAddress address;
};

struct WorkContractor : NoticeParty {
    NoticeAddress residence, correspondence;

    bool hasOtherCorrespondence() const; // in any item that is filled in
};

struct SpecificWorkNotice {
    enum Kind { isNew = 0, correction = 1 }; // any other number is neither

    int kind = isNew;
    WorkClient client;
    WorkContractor contractor;
    TDateTime concluded = 0, begins = 0, ends = 0;
    QString subject;
};

IdentityDocument documentOfContractor(bool isForeigner, const QString &passport, const QString &identityCard);

// From the rows on which the tables of the firm, the employee and his contracts stand.
SpecificWorkNotice currentSpecificWork(int kind);

QByteArray specificWorkApplication(const SpecificWorkNotice &notice); // for the insurer's electronic services
QByteArray specificWorkImport(const SpecificWorkNotice &notice);      // for the insurer's program

void writeSpecificWorkPages(const SpecificWorkNotice &notice, const QString &firstPage,
                            const QString &secondPage);
