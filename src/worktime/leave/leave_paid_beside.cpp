/*
 * Finds the hours of leave that other positions have paid within a position's period and that have
 * yet to lower a given component. The leave buffer serves as a quick test; only when it shows such
 * leave are the table and the paying positions read. The matched leaves are kept for the position,
 * and each question then filters them by kind and component.
 */
#include "worktime/leave/leave_paid_beside.h"

#include "foundation/main_var.h"
#include "payroll/interpreter/source_data.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/components_beside.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct PaidLeave {
    int kind = 0, minutes = 0;
    PositionBeside payer;
};

// Engagements are compared only if the setting asks for it and the list has one; otherwise each
// leave passes.
bool isOfListsEngagement(const TDataSet &leave) {
    return !MainVar::mainUrlZmAng || LDM->IAngazForUrl == 0 ||
           LeaveBuffer::CheckZmUrlDays(LDM->IAngazForUrl, leave[u"OD"].AsDateTime(),
                                       leave[u"DO"].AsDateTime());
}

std::vector<PaidLeave> leavePaidBeside(const TSourceData &position) {
    const auto isPaidBeside = [&position](const TKartUrlBufor &leave) {
        return leave.I_POZ_LISTY != 0 && leave.I_POZ_LISTY != position.IPozListy2 &&
               leave._DO >= position.DataOd && leave._DO <= position.DataDo;
    };
    if (std::ranges::none_of(dtmTabele->arrKartUrlBufor, isPaidBeside))
        return {}; // as nearly always: the rows need not be read
    // The last day decides, as in the test above: leave from 28 January to 3 February belongs to
    // February.
    const auto rows = worktime::selectRows(
        u"SELECT [R_DNIA], [OD], [DO], [WYPL_ZA_GODZ], [X_I_POZ_LISTY] FROM KART_URL WITH (NOLOCK) WHERE "
        u"[X_I_HISTORII]=:Employment AND [L]=0 AND [ANULUJ]=0 AND [DO] BETWEEN :First AND :Last AND "
        u"[X_I_POZ_LISTY]<>0 AND [X_I_POZ_LISTY]<>:Position"_s,
        {{u"Employment"_s, position.IZatrudnienie},
         {u"First"_s, Variant::dateTime(position.DataOd)},
         {u"Last"_s, Variant::dateTime(position.DataDo)},
         {u"Position"_s, position.IPozListy2}});
    const std::vector<PositionBeside> payers = positionsBeside(PositionsWanted::beside(position));
    std::vector<PaidLeave> paid;
    for (const TDataSet &leave = *rows; !leave.Eof(); rows->Next()) {
        // Leave whose payer isn't among the positions found is left out, as its components can't
        // be looked up.
        const auto payer =
            std::ranges::find(payers, leave[u"X_I_POZ_LISTY"].AsInteger(), &PositionBeside::position);
        if (payer != payers.end() && isOfListsEngagement(leave))
            paid.push_back({leave[u"R_DNIA"].AsInteger(), leave[u"WYPL_ZA_GODZ"].AsInteger(), *payer});
    }
    return paid;
}

} // namespace

double hoursPaidBeside(const TSourceData &position, LeaveKind kind, int component) {
    static KeptForPosition<int, std::vector<PaidLeave>> kept;
    int minutes = 0;
    // Leave counts only where its payer lacks the component. Minutes are added first and divided
    // once: 240 and 480 give 12 hours.
    for (const PaidLeave &leave : *kept.get(position.IPozListy2, [&] { return leavePaidBeside(position); }))
        if (leave.kind == kind && !leave.payer.find(component))
            minutes += leave.minutes;
    return minutes / 60.0;
}
