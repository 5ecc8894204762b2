#include "documents/earnings_certificate/civil_contract_rows.h"

#include "documents/earnings_certificate/certificate_cells.h"
#include "foundation/dates/calendar_dates.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

QString rowOf(QStringView kind, const DetailRows::Row &contract, bool withHeadings, bool withContents) {
    const auto cell = [&](QStringView width, const QString &heading, const QString &text) {
        return u"<td%1 valign=top #_bgBiały#>%2</td>"_s.arg(
            width, (withHeadings ? smallHeading(heading) : QString()) + highlighted(text));
    };
    static constexpr QStringView narrow = u" width=20%";
    return u"<tr>"_s + cell(narrow, u"rodzaj umowy"_s, kind.toString()) +
           cell(narrow, u"od"_s, contract[u"Data_rozpoczecia_pracy"].toString()) +
           cell(narrow, u"do"_s, contract[u"Data_zakonczenia_pracy"].toString()) +
           (withContents ? cell({}, u"treść umowy"_s, contract[u"Tresc"].toString())
                         : u"<td #_bgBiały#></td>"_s) +
           u"</tr>"_s;
}

} // namespace

TagText WierszeUmowCywilnych(TDateTime PeriodStart, TDateTime PeriodEnd, bool withContents) {
    const std::pair<QStringView, RADOTable *> kinds[] = {{u"umowa zlecenia", PDM->UmZlecT},
                                                         {u"umowa o dzieło", PDM->UmDzieloT},
                                                         {u"umowa org.stan.", PDM->UmOrgT}};
    QString rows;
    for (const auto &[kind, contracts] : kinds)
        for (const auto &contract : DetailRows(*contracts, byConclusion))
            if (CommonPeriods(contract[u"Data_rozpoczecia_pracy"].toDateTime(),
                              contract[u"Data_zakonczenia_pracy"].toDateTime(), PeriodStart, PeriodEnd))
                rows += rowOf(kind, contract, rows.isEmpty(), withContents);
    return TagText::markup(rows);
}
