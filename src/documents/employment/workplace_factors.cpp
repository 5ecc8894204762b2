#include "documents/employment/workplace_factors.h"

#include "foundation/law.h"

namespace {

constexpr QStringView licensedDriver = u"kierowpojazdkat", driver = u"kiersam";

std::vector<WorkplaceFactor> allFactors() {
    using enum WorkplaceFactor::Details;
    std::vector<WorkplaceFactor> factors;
    const auto add = [&](std::initializer_list<QStringView> keys, quint8 details) {
        for (const QStringView key : keys)
            factors.push_back({key, details});
    };
    add({u"Halas", u"Ultradz", u"Wibrmiej", u"Wibrogol", u"Promjona", u"Promjonb", u"Promelektrom",
         u"Promnadf", u"Prompodcz", u"Promlaser", u"Promwidz", u"Monitor", u"Niedostoswiet", u"Nadmieroswiet",
         u"Mikrokgoracy", u"Mikrokzimny", u"Zmiennewar", u"Cisnienie"},
        time | results);
    add({u"Pyl1", u"Pyl2", u"Pyl3", u"Czynnchem1", u"Czynnchem2", u"Czynnchem3", u"Czynnchem4", u"Czynnchem5",
         u"Czynnchem6"},
        name | time | results);
    add({u"Wzwb", u"Wzwc", u"Hiv", u"Brucella", u"Grzyby", u"Gruzlica", u"Kzm", u"Borrelia", u"Innebio"},
        results);
    factors.push_back(
        {u"czynnpsychosp", none, {u"dopinf", u"standec", u"narazenie", u"monotonia", u"organizacja"}});
    add({u"kierowanie_pojazdy"}, results);
    factors.push_back({licensedDriver, licence, {u"wozekwidlowy", u"sprzetbudow"}});
    factors.push_back({u"kierpojuprz", licence, {u"uprzzaswprac", u"uprzzaswkomun"}});
    factors.push_back({driver, licence, {u"kiersamzaswprac", u"kiersamzaswkomun"}});
    add({u"pracazbronia"}, none);
    add({u"sprawnosc"}, description);
    add({u"maszyny_pojazdy", u"inne_niebezpieczne", u"inne_uciazliwe", u"nie_wystepuja"}, results);
    factors.push_back({u"wysokosc", description, {u"wysokoscdo3m", u"wysokoscpow3m", u"wysokoscmaszty"}});
    factors.push_back({u"wykopy", none, {u"wykopydo3m", u"wykopypow3m"}});
    add({u"zmianowa", u"fizyczna"}, description);
    add({u"wymuszpoz", u"sluchawki", u"monotyp", u"wysglosowy"}, none);
    add({u"innyniebezp1", u"innyniebezp2", u"innyniebezp3", u"innyniebezp4", u"innyniebezp5",
         u"innyniebezp6"},
        description);
    return factors;
}

} // namespace

const std::vector<WorkplaceFactor> &workplaceFactors() {
    static const std::vector<WorkplaceFactor> factors = allFactors();
    return factors;
}

std::span<const FactorDetail> factorDetails() {
    static constexpr FactorDetail details[] = {
        {WorkplaceFactor::name, u"nazwa"},      {WorkplaceFactor::time, u"czas"},
        {WorkplaceFactor::results, u"pomiary"}, {WorkplaceFactor::description, u"opis"},
        {WorkplaceFactor::licence, u"kat"},
    };
    return details;
}

int countFactors(const std::function<bool(QStringView key)> &occurs, TDateTime referral) {
    int count = 0;
    for (const WorkplaceFactor &factor : workplaceFactors())
        if (occurs(factor.key) &&
            (factor.key != licensedDriver || (!occurs(driver) && referral <= twoEntriesOfDriversUntil)))
            ++count;
    return count;
}
