#pragma once

#include "documents/catalogue/built_in_document.h"
#include "platform/dataset/field.h"

// Tags of a trip's papers that show a column of the current trip.
using ShownAs = TagText (*)(const TField &value);
struct TripTag {
    QStringView tag, column;
    ShownAs shown;
};
using TripTags = std::initializer_list<std::span<const TripTag>>;

// How a column is shown. What "OrDots" leaves empty is written by hand.
namespace tripValue {
TagText text(const TField &value);
TagText textOrDots(const TField &value);
TagText dateCell(const TField &value);
TagText amount(const TField &value);
TagText amountOrDots(const TField &value);
TagText inWords(const TField &value);
TagText inWordsOrDots(const TField &value);
} // namespace tripValue

// In asterisks when the user may not see the column.
TagText shownToUser(const TField &value, ShownAs shown);

std::span<const TripTag> tagsOfTripPapers(); // of each that is filled in
std::span<const TripTag> tagsOfTripOrders(); // at home and abroad

// To be declared: those of the tables, "#Stanowisko#" and "#Przejazdy#", and the paper's others.
std::vector<DocumentContent::Tag> tripTags(TripTags shown, std::initializer_list<QStringView> others);
void setTripTags(BuiltInDocument &document, TripTags shown); // all but "#Przejazdy#" and the others
