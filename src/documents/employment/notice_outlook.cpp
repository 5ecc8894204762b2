/*
 * Words the notice period for a new employee, chosen by the kind of contract. Most kinds here
 * depend on length of service, to which earlier service is added; a trial period depends on the
 * length of the contract itself.
 */
#include "documents/employment/notice_outlook.h"

#include "documents/contracts/contract_wording.h"
#include "foundation/law.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/seniority/period_length.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// The longest comes first, and a limit counts once reached: exactly 6 months already give a month.
QString outlookAfter(TOkres service) {
    if (service >= TOkres{.Year = 3})
        return u"3 miesiące"_s;
    if (service >= TOkres{.Month = 6})
        return u"1 miesiąc (3 miesiące po 3 latach zatrudnienia)"_s;
    return u"2 tygodnie (1 miesiąc po 6 miesiącach, 3 miesiące po 3 latach zatrudnienia)"_s;
}

// Without a date of employment just the earlier service counts.
QString byService(const NoticeFacts &facts, TDateTime countedFrom, TDateTime today) {
    TOkres service = facts.employedSince == 0 ? TOkres() : coCountOkres(countedFrom, today);
    for (const TOkres &earlier : facts.earlierService)
        IncOkres(service, earlier, 1);
    return outlookAfter(service);
}

} // namespace

QString noticeOutlook(const NoticeFacts &facts, TDateTime today) {
    switch (facts.contractKind) {
    case ruNieokreslony:
        return byService(facts, facts.employedSince, today);
    case ruOkreslony:
    case ruZastepstwa:
    case ruZastepstwaNieokr:
        // A contract with an end before the reform keeps the old periods; an open one (0) doesn't
        // qualify.
        if (facts.workTo != 0 && facts.workTo < fixedTermReform)
            return facts.contractKind == ruOkreslony ? noticeText(ruOkreslony, {}) : u"3 dni"_s;
        // Under a contract begun before the reform, service counts from the reform at the
        // earliest, so someone employed two years before it starts at zero on that day.
        return byService(facts,
                         facts.workFrom < fixedTermReform ? std::max(facts.employedSince, fixedTermReform)
                                                          : facts.employedSince,
                         today);
    case ruOkresProbny:
        return noticeText(ruOkresProbny, coCountOkres(facts.workFrom, facts.workTo));
    default:
        return {};
    }
}
