/*
 * Copies a template row into a pattern, leaving Kolor as stored, and separately hands out standard
 * colours.
 */
#include "hr/plans/schedule_patterns.h"

#include "worktime/registrations/planned_days.h"

namespace {

constexpr int colour(int red, int green, int blue) { return red + 256 * green + 65536 * blue; }

constexpr std::array standardColours = {colour(0, 0, 255),   colour(128, 0, 128),   colour(0, 128, 128),
                                        colour(0, 0, 128),   colour(255, 255, 0),   colour(0, 255, 0),
                                        colour(0, 255, 255), colour(192, 220, 192), colour(166, 202, 240)};

} // namespace

// The tenth call starts again at the first colour, as 9 % 9 is 0.
int PatternColours::next() { return standardColours[given++ % standardColours.size()]; }

THarmonogram patternInRow(const TDataSet &row) {
    THarmonogram pattern;
    pattern.ID = row[u"X_I"].AsInteger();
    pattern.Nazwa = row[u"Nazwa"].AsString();
    pattern.Kolor = row[u"Kolor"].AsInteger();
    pattern.IloscGodz = minutesOfTemplate(row[u"NGP"].AsDateTime());
    // One index serves both lists, so plannedTimeColumns must follow the order of shiftTime and
    // have no more than its ten entries: beyond them it gives null.
    for (size_t i = 0; i < std::size(plannedTimeColumns); ++i)
        *pattern.shiftTime(int(i)) = row.FieldByName(plannedTimeColumns[i]).AsDateTime();
    pattern.Rodzaj = quint8(row[u"Rodzaj"].AsInteger());
    pattern.Ilosc = 1;
    return pattern;
}
