#pragma once

#include <QList>
#include <QString>

struct MailAddress {
    QString address, name;

    QByteArray header() const; // "Jan Kowalski <jan@x.pl>", letters outside ASCII encoded
};

// Takes apart what people type into an address line: "a@x.pl; Jan <b@x.pl>", separated by ";" or ",".
QList<MailAddress> readMailAddresses(const QString &text);

// A text as it may stand in a mail header: on one line, letters outside ASCII encoded.
QByteArray mailHeaderText(const QString &text);
