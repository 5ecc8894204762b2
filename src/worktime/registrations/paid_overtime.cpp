#include "worktime/registrations/paid_overtime.h"

#include "payroll/interpreter/compiler.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

std::vector<TKartaPracyBufor> overtimeOfCards(CardMonth first, CardMonth last) {
    std::vector<TKartaPracyBufor> cards;
    const auto rows = worktime::selectRows(
        u"SELECT K.[X_I], K.[ZAPL_50], K.[ZAPL_100], K.[ODD_50], K.[ODD_100], K.[X_IPOZLIST], "
        u"K.[WYPL_NA_KL], "
        u"K.[WYPL_KOREKTA], P.[X_ILista] FROM NKART_PR K WITH (NOLOCK) "
        u"LEFT JOIN NPOZLIST P WITH (NOLOCK) ON P.[X_I]=K.[X_IPOZLIST] WHERE K.[X_I_HISTORII]=:Employment "
        u"AND K.[ROK]*12+K.[MIESIAC]-1 BETWEEN :First AND :Last ORDER BY K.[ROK], K.[MIESIAC]"_s,
        {{u"Employment"_s, worktime::employment()},
         {u"First"_s, first.serial()},
         {u"Last"_s, last.serial()}});
    for (TDataSet &row = *rows; !row.Eof(); row.Next())
        cards.push_back({.I = row[u"X_I"].AsInteger(),
                         .ZAPL_50 = row[u"ZAPL_50"].AsInteger(),
                         .ZAPL_100 = row[u"ZAPL_100"].AsInteger(),
                         .ODD_50 = row[u"ODD_50"].AsInteger(),
                         .ODD_100 = row[u"ODD_100"].AsInteger(),
                         .I_POZLIST = row[u"X_IPOZLIST"].AsInteger(),
                         .I_LISTY = row[u"X_ILista"].AsInteger(),
                         .WYPL_NA_KL = row[u"WYPL_NA_KL"].AsBoolean(),
                         .WYPL_KOREKTA = row[u"WYPL_KOREKTA"].AsBoolean(),
                         .paidIn = last});
    return cards;
}

// A correction computes its position anew: without these hours it would take their pay back.
bool isOnCorrectedList(const TKartaPracyBufor &card) {
    const TSourceData &position = Compiler.Source;
    return card.I_LISTY != 0 && ((position.Korekta && card.I_LISTY == position.IKorListy) ||
                                 (position.Korekta2 && card.I_LISTY == position.ILista2));
}

} // namespace

void PaidOvertime::GetKPToBufor(int Year, int Month, bool Force) {
    const CardMonth month = CardMonth::checked(Year, Month);
    const std::vector<TKartaPracyBufor> before = std::exchange(arrKPBufor, {});
    if (!dtmTabele->GetKalendarIndParams(u"NadgKod"_s))
        arrKPBufor = overtimeOfCards(month, month);
    else if (dtmTabele->KoniecOkresuRozl(Year, Month, worktime::employmentCalendar()))
        arrKPBufor = overtimeOfCards(dtmTabele->firstMonthOfPeriod(month), month);

    for (TKartaPracyBufor &card : arrKPBufor)
        if (const auto claimed = std::ranges::find(before, card.I, &TKartaPracyBufor::I);
            Force && claimed != before.end() && claimed->CHANGED)
            card = *claimed;
}

void PaidOvertime::GetGodzKP(int Year, int Month, int IdePozListy, double &G50, double &G100, bool Force) {
    int at50 = 0, at100 = 0;
    for (TKartaPracyBufor &card : arrKPBufor) {
        const bool isFree = card.I_POZLIST == 0;
        if (card.paidIn != CardMonth{Year, Month} || !card.WYPL_NA_KL ||
            (card.ZAPL_50 == 0 && card.ZAPL_100 == 0) ||
            !(isFree || card.I_POZLIST == IdePozListy || isOnCorrectedList(card)))
            continue;
        at50 += card.ZAPL_50;
        at100 += card.ZAPL_100;
        if (isFree && !Force && IdePozListy > 0) {
            card.I_POZLIST = IdePozListy;
            card.CHANGED = true;
        }
    }
    G50 = at50 / 60.0;
    G100 = at100 / 60.0;
}

void PaidOvertime::leaveUnpaid(int IdePozListy) {
    for (TKartaPracyBufor &card : arrKPBufor)
        if (card.I_POZLIST == IdePozListy && IdePozListy > 0) {
            card.I_POZLIST = 0;
            card.CHANGED = true;
        }
}

// Past the card table: a closed month, or one that somebody is editing, is paid all the same.
void PaidOvertime::PutBuforToKP() {
    for (const TKartaPracyBufor &card : arrKPBufor)
        if (card.CHANGED)
            worktime::execute(u"UPDATE NKART_PR SET [X_IPOZLIST]=:Position WHERE [X_I]=:Card"_s,
                              {{u"Position"_s, card.I_POZLIST}, {u"Card"_s, card.I}});
    if (std::ranges::any_of(std::exchange(arrKPBufor, {}), &TKartaPracyBufor::CHANGED))
        worktime::showChanges(*tblKartaPracy);
}

void PaidOvertime::ClearKPWypl(int IPozL) {
    const SqlParameters position = {{u"Position"_s, IPozL}};
    const QString ofPosition = u" WHERE [X_IPOZLIST]=:Position"_s;
    if (IPozL == 0 ||
        worktime::selectValue(u"SELECT TOP 1 [X_I] FROM NKART_PR"_s + ofPosition, position).isNull())
        return;
    worktime::execute(u"UPDATE NKART_PR SET [X_IPOZLIST]=0"_s + ofPosition, position);
    worktime::showChanges(*tblKartaPracy);
}
