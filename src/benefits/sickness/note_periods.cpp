#include "benefits/sickness/note_periods.h"

#include "benefits/sickness/day_counters.h"

namespace {

int absenceOf(const SickNote &note) {
    enum { ownIllness, child };
    constexpr int monthsOfChildhood = 168;
    if (note.Kod_pokrewienstwa == child && note.Data_od <= addMonths(note.Data_ur_opiek, monthsOfChildhood))
        return BenefitAbsence::childCare;
    if (note.Kod_pokrewienstwa != ownIllness)
        return BenefitAbsence::familyCare;
    const SicknessLetters letters = lettersOf(note);
    const auto has = [&](int letter) { return letters.KOD_CHOR1 == letter || letters.KOD_CHOR2 == letter; };
    return has(SicknessLetter::C)   ? BenefitAbsence::otherUnpaid // by alcohol
           : has(SicknessLetter::B) ? BenefitAbsence::sickness100 // in pregnancy
                                    : BenefitAbsence::sickness;
}

} // namespace

SicknessLetters lettersOf(const SickNote &note) {
    SicknessLetters letters;
    for (int i = 0; i < int(note.letters.size()); ++i)
        if (note.letters[size_t(i)] && letters.KOD_CHOR2 == 0)
            (letters.KOD_CHOR1 == 0 ? letters.KOD_CHOR1 : letters.KOD_CHOR2) = i + 1;
    return letters;
}

std::vector<TWpisDoKarty> periodsOf(const SickNote &note) {
    const int kind = absenceOf(note);
    if (note.Data_szp_od <= 0)
        return {{note.Data_od, note.Data_do, kind}};
    if (note.Data_szp_od < note.Data_od || note.Data_szp_do > note.Data_do ||
        note.Data_szp_do < note.Data_szp_od)
        return {};
    std::vector<TWpisDoKarty> periods;
    if (note.Data_od < note.Data_szp_od)
        periods.push_back({note.Data_od, note.Data_szp_od - 1, kind});
    periods.push_back({note.Data_szp_od, note.Data_szp_do,
                       kind == BenefitAbsence::sickness ? BenefitAbsence::hospital : kind});
    if (note.Data_szp_do < note.Data_do)
        periods.push_back({note.Data_szp_do + 1, note.Data_do, kind});
    return periods;
}
