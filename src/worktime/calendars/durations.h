#pragma once

#include <QString>

#include <optional>

// Minutes as people read and write them: days, hours and minutes, a day being one of work.

int minutesOfHours(double hours); // half to even

struct Duration {
    bool negative = false;
    qint64 days = 0, hours = 0, minutes = 0;

    static Duration of(int minutes, int minutesOfDay);        // a day of 0 minutes: hours and minutes only
    static std::optional<Duration> read(const QString &text); // "2", "3G", "-1D 2G 30"

    QString longText() const;               // "2 dni 1 godz. 30 min."; without days it begins with the blank
    QString shortText(bool withDays) const; // "2D 1G 30"
};
