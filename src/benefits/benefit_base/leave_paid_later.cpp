#include "benefits/benefit_base/leave_paid_later.h"

#include "benefits/benefit_base/contribution_percent.h"
#include "payroll/pay_list_module.h"
#include "payroll/sums/month_being_paid.h"
#include "payroll/system_fields/leave/leave_kinds.h"
#include "platform/system/joined_numbers.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// By the list for which the base is worked out.
bool isLeaveBeingPaid() {
    const auto definition = monthBeingPaid && LDM->CountingKarty ? LDM->definitionOfList() : nullptr;
    return definition && std::ranges::any_of(settledLeave, [&](const SettledLeave &leave) {
               return std::ranges::count(definition->layout.ids[rpSystemowe], leave.pay) > 0;
           });
}

// Of the pay for leave on that position, by the hours.
Money payOfLeave(int position, int minutes) {
    const int all = selectValue(u"SELECT SUM([IL_GODZ]) FROM KART_URL WITH (NOLOCK) WHERE "
                                u"[X_I_POZ_LISTY]=:Position AND [EKWIWALENT]=0"_s,
                                {{u"Position"_s, position}})
                        .toInt();
    const Money pay = selectValue(u"SELECT SUM([WW]) FROM POZLSYS WITH (NOLOCK) WHERE [X_I_POZL]=:Position "
                                  u"AND [X_I_SYS] IN (%1)"_s.arg(joinedNumbers(leavePayFields)),
                                  {{u"Position"_s, position}})
                          .toMoney();
    return all > 0 ? Money::fromDouble(pay.toDouble() * minutes / all) : Money();
}

} // namespace

std::vector<LeavePaidLater> leavePaidLater(int employment, CardMonth since) {
    const auto rows = selectRows(
        u"SELECT A.[DO], A.[IL_DNI], A.[IL_GODZ], A.[X_I_POZ_LISTY], L.[X_Data_kartoteki] "
        u"FROM KART_URL A WITH (NOLOCK) LEFT JOIN NPOZLIST P WITH (NOLOCK) ON P.[X_I]=A.[X_I_POZ_LISTY] "
        u"LEFT JOIN LISTA L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] WHERE A.[X_I_HISTORII]=:Employment AND "
        u"A.[L]=0 AND A.[ANULUJ]=0 AND A.[STATUS]=0 AND A.[WYPL_NA_KOL_L]=1 AND A.[EKWIWALENT]=0"_s,
        {{u"Employment"_s, employment}});
    const bool isBeingPaid = isLeaveBeingPaid();
    std::vector<LeavePaidLater> late;
    for (const TDataSet &row = *rows; !row.Eof(); rows->Next()) {
        const TField &paid = row[u"X_Data_kartoteki"];
        if (paid.IsNull() && !isBeingPaid)
            continue;
        LeavePaidLater leave = {.taken = CardMonth::of(row[u"DO"].AsDateTime()),
                                .paid =
                                    CardMonth::of(paid.IsNull() ? monthBeingPaid->from : paid.AsDateTime()),
                                .days = row[u"IL_DNI"].AsInteger(),
                                .hours = row[u"IL_GODZ"].AsInteger() / 60.};
        if (leave.taken >= leave.paid || leave.paid < since)
            continue;
        if (!monthBeingPaid || leave.paid != CardMonth::of(monthBeingPaid->from))
            leave.pay = payOfLeave(row[u"X_I_POZ_LISTY"].AsInteger(), row[u"IL_GODZ"].AsInteger());
        late.push_back(leave);
    }
    return late;
}

MonthTime timePaidBy(CardMonth month, MonthTime time, const std::vector<LeavePaidLater> &late) {
    for (const LeavePaidLater &leave : late) {
        if (leave.pay)
            continue;
        const int sign = int(leave.paid == month) - int(leave.taken == month);
        time.DU += sign * leave.days;
        time.HU += sign * leave.hours;
        time.HL += sign * leave.hours;
    }
    return time;
}

Money payForLeaveOf(CardMonth month, const std::vector<LeavePaidLater> &late) {
    Money pay;
    for (const LeavePaidLater &leave : late)
        if (leave.pay)
            pay += *leave.pay * (int(leave.taken == month) - int(leave.paid == month));
    return pay;
}
