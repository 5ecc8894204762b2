#pragma once

#include <QString>

// Where an organisation unit is: "Polna 5 2, 00-950 Warszawa". Nothing without a street and a town.
struct UnitAddress {
    QString street, house, flat, postcode, post, town;

    QString text() const;
};

struct Workplace {
    QString employer, address;
};

// The unit of the current employment, and those that its history names for today.
struct Workplaces {
    Workplace current, earlier, further;

    static Workplaces ofEmployment();
};
