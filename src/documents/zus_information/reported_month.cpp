/*
 * Takes the month and year of the work card and derives from them the period and the identifier
 * for the monthly information. Print options left by a host may then replace the identifier and
 * the choice of employments.
 */
#include "documents/zus_information/reported_month.h"

#include "documents/print_options.h"
#include "foundation/lib_general.h"
#include "personnel/personnel_module.h"
#include "worktime/cards/card_buffers.h"

using namespace Qt::StringLiterals;

namespace {

// A host may name another identifier for the next print.
constexpr struct {
    QStringView isSet, allEmployments, identifier;
} overrides[] = {{u"mainRMUAUstaw1", u"mainRMUAWszystkieZatr1", u"mainRMUAIdeRaportu1"},
                 {u"mainRMUAUstaw2", u"mainRMUAWszystkieZatr2", u"mainRMUAIdeRaportu2"}};

} // namespace

ReportedMonth reportedMonth() {
    if (RokKarty == 0 || MiesiacKarty == 0)
        Lib::RaiseException(u"Nie wybrano miesiąca karty pracy"_s);
    ReportedMonth report = {
        .year = RokKarty,
        .month = MiesiacKarty,
        .days = wholeMonths(MiesiacKarty, RokKarty, MiesiacKarty, RokKarty),
        .identifier = u"01%1%2"_s.arg(MiesiacKarty, 2, 10, QChar(u'0')).arg(RokKarty),
    };
    // When both sets are present the second wins, since it writes over what the first has put into
    // the report.
    for (const auto &each : overrides) {
        bool isSet = false, allEmployments = false;
        readPrintOption(each.isSet, isSet);
        if (!isSet)
            continue;
        readPrintOption(each.allEmployments, allEmployments);
        report.identifier.clear();
        readPrintOption(each.identifier, report.identifier);
        report.onlyCurrentEmployments = !allEmployments;
        // Clearing the switch makes the override last for one call; otherwise the next report
        // would take the same identifier again.
        clearPrintOption(each.isSet.toString());
    }
    return report;
}

QString titleIn(const ReportedMonth &report, QString title) {
    PDM->ktuSetEndOfKod(title, report.days.from);
    return title;
}
