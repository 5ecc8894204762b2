#include "benefits/on_sick_leave.h"
#include "benefits/sickness/note_periods.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

TDateTime inMarch(int dayOfMonth) { return day(2024, 3, dayOfMonth); }

} // namespace

TEST(SickNotes, ANoteBecomesPeriodsOfOneKind) {
    using P = TWpisDoKarty;
    const SickNote plain{.Data_od = inMarch(1), .Data_do = inMarch(10)};
    const auto with = [&](const auto &alter) {
        SickNote note = plain;
        alter(note);
        return periodsOf(note);
    };
    const auto stay = [](int from, int to) {
        return [=](SickNote &note) {
            note.Data_szp_od = inMarch(from);
            note.Data_szp_do = inMarch(to);
        };
    };
    EXPECT_THAT(periodsOf(plain), ElementsAre(P{inMarch(1), inMarch(10), 0}));
    EXPECT_THAT(with(stay(4, 6)), ElementsAre(P{inMarch(1), inMarch(3), 0}, P{inMarch(4), inMarch(6), 8},
                                              P{inMarch(7), inMarch(10), 0}));
    EXPECT_THAT(with(stay(1, 10)), ElementsAre(P{inMarch(1), inMarch(10), 8}));
    EXPECT_THAT(with(stay(1, 4)), ElementsAre(P{inMarch(1), inMarch(4), 8}, P{inMarch(5), inMarch(10), 0}));
    EXPECT_THAT(with(stay(9, 12)), IsEmpty()) << "beyond the note";
    EXPECT_THAT(with([](SickNote &note) { note.Data_szp_od = inMarch(4); }), IsEmpty()) << "without an end";
    EXPECT_THAT(with([&](SickNote &note) {
                    stay(4, 10)(note);
                    note.letters[1] = true; // B
                }),
                ElementsAre(P{inMarch(1), inMarch(3), 1}, P{inMarch(4), inMarch(10), 1}));

    SickNote child = plain;
    child.Kod_pokrewienstwa = 1;
    child.Data_ur_opiek = day(2010, 3, 1);
    EXPECT_EQ(periodsOf(child).front().Rodzaj, BenefitAbsence::childCare) << "on the 14th birthday";
    child.Data_ur_opiek -= 1;
    EXPECT_EQ(periodsOf(child).front().Rodzaj, BenefitAbsence::familyCare);

    SickNote letters = plain;
    letters.letters = {true, false, true, false, true};
    EXPECT_EQ(lettersOf(letters), (SicknessLetters{1, 3}));
    EXPECT_EQ(periodsOf(letters).front().Rodzaj, BenefitAbsence::otherUnpaid);
}

TEST_F(OnSickLeave, ANoteIsPutOnCardsOnce) {
    const int employee = PDM->PracownikT[u"X_I"].AsInteger();
    takeOn(u"Kowal", day(2020, 1, 1));
    RADOTable &notes = *ZDM->EZlaAllT;
    const int note = add(notes, {{u"X_IPracownik", employee},
                                 {u"Seria", u"ZB"_s},
                                 {u"Nr", u"77"_s},
                                 {u"Data_wystawienia", inMarch(1)},
                                 {u"Data_od", inMarch(1)},
                                 {u"Data_do", inMarch(10)},
                                 {u"Data_szp_od", inMarch(4)},
                                 {u"Data_szp_do", inMarch(6)},
                                 {u"Zatw", false}});
    ZDM->AddEZlaToKZ(notes);
    EXPECT_THAT(stored(u"SELECT X_I FROM KART_ZAS"_s), IsEmpty()) << "not approved";
    change(notes, {{u"Zatw", true}});
    ZDM->AddEZlaToKZ(notes);
    const QString cards =
                      u"SELECT R_NIEOB, IL_DNI_ZAS, SERIA, NR, E_ZLA_IDE FROM KART_ZAS ORDER BY OKRES_OD"_s,
                  rest = u"|ZB|77|%1"_s.arg(note);
    EXPECT_THAT(stored(cards), ElementsAre(u"0|3"_s + rest, u"8|3"_s + rest, u"0|4"_s + rest));
    EXPECT_EQ(PDM->PracownikT[u"Nazwisko"].AsString(), u"Kowal"_s) << "the host stays where he was";

    notes.Requery();
    ZDM->AddEZlaToKZ(notes);
    EXPECT_EQ(stored(cards).size(), 3);
    EXPECT_THROW(notes.Edit(), AbortException);
    EXPECT_THROW(notes.Delete(), AbortException);
}
