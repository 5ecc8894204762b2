#pragma once

#include "platform/system/money.h"

#include <QHash>

#include <map>

// The stored positions that a correction looks back to. Each is read once: it is asked for every column in
// every lap.
class CorrectedPositions {
public:
    enum class Column { component, field };
    enum class Chain { none, firstLevel, secondLevel }; // which lists behind the first one count too

    struct Place {
        int list = 0, employment = 0, employmentNumber = 0;
        friend auto operator<=>(const Place &, const Place &) = default;
    };

    // The chain ends at a list without a position of the employment, and at one met before.
    Money sum(Column column, int id, Place place, Chain chain);
    void forget() { known.clear(); }

private:
    struct Stored {
        QHash<int, Money> components, fields;
        int corrects = 0, correctsAtSecondLevel = 0;
    };
    static Stored read(Place place);

    std::map<Place, Stored> known;
};
