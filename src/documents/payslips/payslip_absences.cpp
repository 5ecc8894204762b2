#include "documents/payslips/payslip_absences.h"

#include "benefits/sickness/benefit_queries.h"
#include "documents/engine/html.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

bool isIn(const std::vector<int> &positions, int position) {
    return std::ranges::find(positions, position) != positions.end();
}

QString absenceCell(QStringView align, const QString &text) {
    return u"<td #_bgBiały# align=\"%1\"><font size=\"-1\">%2</font></td>"_s.arg(align, text);
}

QString absenceRow(const ReportedAbsence &absence) {
    const QString name = absence.code.isEmpty() ? QString() : BenefitQueries::RspToStr(absence.code);
    return u"<tr>"_s + absenceCell(u"center", html(absence.code + u'-' + name)) +
           absenceCell(u"center", dateToStr(absence.from)) + absenceCell(u"center", dateToStr(absence.to)) +
           absenceCell(u"right", QString::number(absence.days)) +
           absenceCell(u"right", formatAmount(absence.amount)) + u"</tr>"_s;
}

} // namespace

PayslipAbsences payslipAbsences(const std::vector<ReportedBenefit> &benefits,
                                const std::vector<ReportedAbsence> &breaks, const ShownBenefits &shown) {
    PayslipAbsences rows;
    for (const ReportedBenefit &benefit : benefits) {
        const bool isMaternity = isIn(shown.maternityPositions, benefit.paidBy);
        if (!isMaternity && !isIn(shown.sicknessPositions, benefit.paidBy) &&
            benefit.declaration != shown.declaration)
            continue;
        rows.all += absenceRow(benefit);
        if (!isMaternity)
            rows.withoutMaternity += absenceRow(benefit);
    }
    for (const ReportedAbsence &absence : breaks) {
        rows.all += absenceRow(absence);
        rows.withoutMaternity += absenceRow(absence);
    }
    return rows;
}
