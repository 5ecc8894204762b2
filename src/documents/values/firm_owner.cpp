#include "documents/values/firm_owner.h"

#include "main/data.h"
#include "personnel/detail_rows.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int soleOwner = 1; // Rodzaj

} // namespace

std::optional<FirmOwner> firmOwner() {
    const auto people = DetailRows::fromServer(*DM->OwnerT, u"X_I"_s, DM->FirmT[u"X_I"].AsInteger());
    const auto *owner = people.first([](const auto &row) { return row[u"Rodzaj"].toInt() == soleOwner; });
    if (!owner)
        return std::nullopt;
    const DetailRows::Row &person = *owner;
    return FirmOwner{.surname = person[u"Nazwisko"].toString(),
                     .givenName = person[u"Imie"].toString(),
                     .pesel = person[u"PESEL"].toString(),
                     .kindOfDocument = person[u"Rodzaj_dokumentu"].toInt(),
                     .document = person[u"Seria_i_nr"].toString(),
                     .born = person[u"Data_urodzenia"].toDateTime()};
}
