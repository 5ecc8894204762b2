/*
 * Turns the stored benefit cards and breaks of an employment into coded, dated records for the
 * insurer. The rows come from the server through DetailRows. reportedBenefits cuts its cards only
 * at the last day of benefits, while reportedBreaks cuts to the asked period and to the last day
 * of employment. Codes come from two tables, by kind of benefit or of absence, and a kind that
 * they lack yields an empty code, not an error.
 */
#include "documents/zus_information/reported_absences.h"

#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "foundation/dates/calendar_dates.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/employments/last_day.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"

using namespace Qt::StringLiterals;

namespace {

struct BenefitCodes {
    std::initializer_list<int> kinds;
    QStringView code, corrected;
};
// A correcting card takes the second code of its row. Unpaid has 151 twice, so there only the
// corrects field tells a correction.
const BenefitCodes benefitCodes[] = {
    {{BenefitKind::sickPay80, BenefitKind::sickPay100}, u"331", u"335"},
    {{BenefitKind::sickPayForAccident}, u"333", u"337"},
    {{BenefitKind::sickness80, BenefitKind::sickness100, BenefitKind::sickness70}, u"313", u"317"},
    {{BenefitKind::accident}, u"314", u"318"},
    {{BenefitKind::rehabilitation90, BenefitKind::rehabilitation75, BenefitKind::rehabilitation100},
     u"321",
     u"323"},
    {{BenefitKind::rehabilitationAfterAccident}, u"322", u"324"},
    {{BenefitKind::childCare, BenefitKind::familyCare}, u"312", u"316"},
    {{BenefitKind::maternity100, BenefitKind::maternity80, BenefitKind::maternity60}, u"311", u"315"},
    {{BenefitKind::unpaid}, u"151", u"151"},
};

// The order must follow the values of AbsenceKind, because breakCode uses the kind as an index: 3
// gives "151". Kinds below 0 or above 4 give an empty code.
constexpr QStringView breakCodes[] = {u"111", u"121", u"350", u"151", u"152"}; // by AbsenceKind

QString breakCode(int kind) {
    return kind >= 0 && kind < std::ssize(breakCodes) ? breakCodes[kind].toString() : QString();
}

} // namespace

QString benefitCode(int benefitKind, bool corrects) {
    for (const BenefitCodes &each : benefitCodes)
        if (std::ranges::find(each.kinds, benefitKind) != each.kinds.end())
            return (corrects ? each.corrected : each.code).toString();
    return {};
}

int currentEmployment() { return PDM->ZatrT[u"X_I"].AsInteger(); }

DetailRows rowsOfEmployment(const RADOTable &table, const QString &order) {
    return DetailRows::fromServer(table, order, currentEmployment());
}

bool isInForce(const DetailRows::Row &absence) {
    return !absence[u"Anuluj"].toBool() && absence[u"Status"].toInt() != statusRejected;
}

std::vector<ReportedBenefit> reportedBenefits(int employment) {
    const TDateTime end = lastDayOfBenefits(employment);
    std::vector<ReportedBenefit> benefits;
    for (const auto &card : DetailRows::fromServer(*ZDM->TmpKartZasT, u"OKRES_OD, X_I"_s, employment)) {
        // Only the end is cut. A card from the 1st to the 10th with benefits ending on the 7th
        // counts 7 days, both ends included; one that begins after the end gets 0 days or fewer
        // and is skipped.
        const TDateTime from = card[u"OKRES_OD"].toDateTime(),
                        to = std::min(card[u"OKRES_DO"].toDateTime(), end);
        const int days = int(to) - int(from) + 1;
        if (card[u"X_ZAMIEN_NA_URLOP"].toBool() || days <= 0)
            continue;
        const bool corrects = card[u"X_KORZAS"].toBool();
        // The amount is that of the whole card, even when its end was cut above.
        benefits.push_back({{.code = benefitCode(card[u"RIP_ZASILKU"].toInt(), corrects),
                             .from = from,
                             .to = to,
                             .days = days,
                             .amount = card[u"ZAS_BRUTTO"].toMoney(),
                             .ide = card[u"X_I"].toInt()},
                            corrects,
                            card[u"R_NIEOB"].toInt(),
                            card[u"X_I_POZ_L_WD"].toInt(),
                            card[u"ZUS"].toString().trimmed()});
    }
    return benefits;
}

std::vector<ReportedAbsence> reportedBreaks(const DayRange &period, int employment) {
    // An employment that ended before the period has no breaks in it.
    const TDateTime last = std::min(period.to, lastDayOfEmployment(employment));
    if (last < period.from)
        return {};
    std::vector<ReportedAbsence> breaks;
    for (const auto &absence : DetailRows::fromServer(*PDM->OkresZatrT, u"Od, X_I"_s, employment)) {
        const int kind = absence[u"Rodzaj_nieobecnosci"].toInt();
        // Unpaid leave counts only once it is approved. Other kinds count unless they were
        // cancelled or rejected.
        if (!isInForce(absence) ||
            (kind == int(AbsenceKind::unpaidLeave) && absence[u"Status"].toInt() != statusApproved))
            continue;
        // A break from 28 September to 3 October, asked for October, is reported from the 1st to
        // the 3rd. One that does not meet the period is left out.
        if (const auto common =
                ZawOkresy(absence[u"Od"].toDateTime(), absence[u"Do"].toDateTime(), period.from, last))
            breaks.push_back({.code = breakCode(kind),
                              .from = common->from,
                              .to = common->to,
                              .days = common->days,
                              .ide = absence[u"X_I"].toInt()});
    }
    return breaks;
}
