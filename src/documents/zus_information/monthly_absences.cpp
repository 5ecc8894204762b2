#include "documents/zus_information/monthly_absences.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "documents/engine/counted_rows.h"
#include "documents/zus_information/form_blocks.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

const struct {
    std::initializer_list<int> absences;
    QStringView code, corrected;
} parentalCodes[] = {
    {{BenefitAbsence::maternity, BenefitAbsence::maternity80}, u"311", u"315"},
    {{BenefitAbsence::paternity}, u"327", u"328"},
    {{BenefitAbsence::parental60, BenefitAbsence::parental80, BenefitAbsence::parental100}, u"319", u"320"},
    {{BenefitAbsence::furtherMaternity, BenefitAbsence::furtherMaternity80}, u"325", u"326"},
};

// A card keeps the position that paid it first, also when a correction has taken that one's place.
std::set<int> payingPositions(const MonthlyContributions &paid) {
    std::set<int> positions(paid.benefitPositions.begin(), paid.benefitPositions.end());
    for (const int position : paid.benefitPositions)
        for (const CorrectedPosition &corrected : TLDM::correctedBy(position))
            positions.insert(corrected.X_I);
    return positions;
}

// Of all employments whose positions count, in their order.
std::vector<int> reportedEmployments(bool onlyCurrent) {
    return selectNumbers(
        u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee "
        u"AND (:All=1 OR [AktZatrudnienie]=1) ORDER BY [X_I]"_s,
        {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}, {u"All"_s, int(!onlyCurrent)}});
}

QString rowOf(const QString &code, const ReportedAbsence &absence) {
    return RMUAWierszSwiadczenia(code, absence.days, absence.amount, absence.from, absence.to);
}

} // namespace

QString benefitCodeIn(int year, const ReportedBenefit &benefit) {
    constexpr int parentalCodesFrom = 2013;
    if (year >= parentalCodesFrom)
        for (const auto &[absences, code, corrected] : parentalCodes)
            if (isOneOf(benefit.absenceKind, absences))
                return (benefit.corrects ? corrected : code).toString();
    return benefit.code;
}

QString absenceRows(const ReportedMonth &month, const MonthlyContributions &paid) {
    const std::set<int> positions = payingPositions(paid);
    QString benefits, breaks;
    std::vector<int> notes, absences;
    for (const int employment : reportedEmployments(month.onlyCurrentEmployments)) {
        for (const ReportedBenefit &benefit : reportedBenefits(employment))
            if (positions.contains(benefit.paidBy) || benefit.declaration == month.identifier) {
                notes.push_back(benefit.ide);
                benefits += rowOf(benefitCodeIn(month.year, benefit), benefit);
            }
        for (const ReportedAbsence &absence : reportedBreaks(month.days, employment)) {
            absences.push_back(absence.ide);
            breaks += rowOf(absence.code, absence);
        }
    }
    requireVisible(*ZDM->KartZasT, notes);
    requireVisible(*PDM->OkresZatrT, absences);
    return benefits + breaks;
}
