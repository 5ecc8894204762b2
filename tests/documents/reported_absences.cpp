// What papers for the insured say of absences.

#include "documents/zus_information/reported_absences.h"
#include "benefits/sickness/benefit_codes.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;

namespace {

using ReportedAbsences = AtWork;

// Only the days of the month are written, not the months, so expected texts stay short but periods
// must be told apart by their days.
QString written(const auto &absences) {
    QStringList all;
    for (const ReportedAbsence &each : absences)
        all += u"%1 %2-%3 %4"_s.arg(each.code)
                   .arg(decodeDate(each.from).day)
                   .arg(decodeDate(each.to).day)
                   .arg(each.days);
    return all.join(u", "_s);
}

// The corrected code is usually another one, such as 331 and 335 for kind 0. Kind 12 keeps 151 in
// both cases, and kind 17 has no code, which gives an empty text.
TEST(BenefitCodes, GoByTheKindOfBenefit) {
    const struct {
        int kind;
        QStringView code, corrected;
    } cases[] = {{0, u"331", u"335"},  {2, u"333", u"337"}, {11, u"313", u"317"}, {5, u"314", u"318"},
                 {14, u"321", u"323"}, {7, u"322", u"324"}, {9, u"312", u"316"},  {16, u"311", u"315"},
                 {12, u"151", u"151"}, {17, u"", u""}};
    for (const auto &each : cases) {
        EXPECT_EQ(benefitCode(each.kind, false), each.code) << each.kind;
        EXPECT_EQ(benefitCode(each.kind, true), each.corrected) << each.kind;
    }
}

TEST_F(ReportedAbsences, LeaveOutWhatWasTakenBackAndCutBreaksToThePeriod) {
    putSickness(BenefitAbsence::sickness, day(2024, 3, 4), day(2024, 3, 8), {{u"RIP_ZASILKU", 3}});
    // This sickness was exchanged for leave, so it is not reported.
    putSickness(BenefitAbsence::sickness, day(2024, 4, 8), day(2024, 4, 9), {{u"X_ZAMIEN_NA_URLOP", true}});
    EXPECT_EQ(written(reportedBenefits()), u"313 4-8 5");

    putAbsence(0, day(2024, 2, 26), day(2024, 3, 3));
    putAbsence(0, day(2024, 3, 4), day(2024, 3, 5), {{u"Status", 1}});
    putAbsence(3, day(2024, 3, 6), day(2024, 3, 6));
    putAbsence(4, day(2024, 3, 7), day(2024, 3, 7), {{u"Anuluj", true}});
    putAbsence(1, day(2024, 3, 8), day(2024, 3, 8), {{u"Status", 2}});
    putAbsence(2, day(2024, 3, 30), day(2024, 5, 1));
    putAbsence(4, day(2024, 5, 2), day(2024, 5, 2));
    // The break from 26 February is cut to 1-3 March, 3 days, and the one until 1 May to 30-31
    // March, 2 days. Those with Status 1 or 2 or with Anuluj are left out, and the one of 2 May
    // lies outside the period.
    EXPECT_EQ(written(reportedBreaks({day(2024, 3, 1), day(2024, 3, 31)})),
              u"111 1-3 3, 151 6-6 1, 350 30-31 2");
}

} // namespace
