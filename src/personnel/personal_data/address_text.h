#pragma once

#include <QString>

struct PostalAddress {
    QString street, houseAndFlat, locality, postalCode, postOffice;
    QString country; // none: at home
};

struct AddressStyle {
    bool html = false;    // the postal code begins a new line
    QString streetPrefix; // stands directly before the street
    bool prefixAbroad = true, countryAbroad = false;
};

// "ul.Długa", but "al. Róż", "os. Piastów" and "pl. Solny" as they are.
QString streetWithPrefix(const QString &prefix, const QString &street);

// "ul.Długa 5/3, Zabierzów, 32-080 Kraków". A village without streets takes the street's place.
QString addressText(const PostalAddress &address, const AddressStyle &style);
