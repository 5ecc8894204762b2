#include "worktime/registrations/work_abroad.h"

#include "main/firms/current_firm.h"
#include "payroll/interpreter/compiler.h"
#include "personnel/contracts/approved_contracts.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/absences.h"
#include "worktime/registrations/month_copies.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

const QString termsInForce = u"U.[X_IAktZatrudnienie]=:Employment AND %1 AND U.[OkresOd]<:After "
                             u"AND (U.[OkresDo]>=:First OR U.[OkresDo] IS NULL)"_s.arg(approvedContracts);

SqlParameters employmentIn(WholeDays days) {
    return {{u"Employment"_s, worktime::employment()},
            {u"First"_s, Variant::dateTime(days.from)},
            {u"After"_s, Variant::dateTime(days.to + 1)}};
}

struct ContractAbroad {
    int key = 0;
    WholeDays days; // of the month
    TDelDay allowance;
};

// The columns are the contract's first and last day.
std::vector<ContractAbroad> contractsAbroad(QStringView table, QStringView columns, const QString &condition,
                                            WholeDays month) {
    std::vector<ContractAbroad> contracts;
    const auto rows =
        selectRows(u"SELECT %1, U.[X_I], K.[X_I_WALUTY], K.[DIETA] FROM %2 U WITH (NOLOCK) "
                   u"LEFT JOIN KRAJEDOC K WITH (NOLOCK) ON K.[X_I]=U.[X_IKraj] WHERE %3 AND U.[X_IKraj]>0 "
                   u"ORDER BY U.[Data_zawarcia_umowy], U.[X_I]"_s.arg(columns, table, condition),
                   employmentIn(month));
    for (const TDataSet &row : rows)
        contracts.push_back(
            {row[u"X_I"].AsInteger(),
             WholeDays::between(row.Fields()[0]->AsDateTime(), row.Fields()[1]->AsDateTime()).within(month),
             {row[u"X_I_WALUTY"].AsInteger(), row[u"DIETA"].AsCurrency()}});
    return contracts;
}

void markDaysAbroad(const ContractAbroad &contract) {
    forEachDay(contract.days, [&](const DateParts &date) { arrDelDays[date.day] = contract.allowance; });
}

// The marks hold no month, so only instalments on the lists of this one are asked.
void clearDaysPaidBy(int mandate, WholeDays month) {
    const auto instalments = selectRows(
        u"SELECT R.[X_Del] FROM RatyUm R WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) ON L.[X_I]=R.[X_ILista] "
        u"WHERE R.[X_IUmowa]=:Contract AND L.[Od]<:After AND L.[Do]>=:First"_s,
        {{u"Contract"_s, mandate},
         {u"First"_s, Variant::dateTime(month.from)},
         {u"After"_s, Variant::dateTime(month.to + 1)}});
    for (const TDataSet &row : instalments) {
        const QByteArray marks = row[u"X_Del"].AsBytes().left(mostDaysOfMonth);
        for (int day = 1; day <= marks.size(); ++day)
            if (marks[day - 1] != 0)
                arrDelDays[day] = {};
    }
}

// A contractor has no contract of employment, and is not absent for that.
int clearDaysOfAbsence(CardMonth month) {
    const MonthCopy card = copyMonths(month, month, true).front();
    int left = 0;
    for (int day = 1; day <= month.days(); ++day) {
        if (card.days[day].code() > kpDelegacje && card.days[day].isEmployed())
            arrDelDays[day] = {};
        left += arrDelDays[day].IWaluty > 0;
    }
    return left;
}

} // namespace

bool WorkAbroad::GetDelDays(int Rok, int Mc, int &IlDni) {
    if (!currentFirmValue(u"Oddel").toBool())
        return false;
    const CardMonth month = CardMonth::checked(Rok, Mc);
    const WholeDays days = WholeDays::ofMonths(month, month);
    const auto terms = contractsAbroad(u"UMPRACA", u"U.[OkresOd], U.[OkresDo]", termsInForce, days);
    const auto mandates =
        contractsAbroad(u"UMZLEC", u"U.[Data_rozpoczecia_pracy], U.[Data_zakonczenia_pracy]",
                        u"U.[X_IHistoria]=:Employment AND U.[Data_rozpoczecia_pracy]<:After "
                        u"AND (U.[Data_zakonczenia_pracy]>=:First OR U.[Data_zakonczenia_pracy] IS NULL)"_s,
                        days);
    arrDelDays = {};
    IlDni = 0;
    if (terms.empty() && mandates.empty())
        return false;

    const auto isOther = [](const ContractAbroad &mandate) {
        const int paid = Compiler.Source.contract.id;
        return paid != 0 && mandate.key != paid;
    };
    std::ranges::for_each(terms, markDaysAbroad);
    for (const ContractAbroad &mandate : mandates)
        if (!isOther(mandate))
            markDaysAbroad(mandate);
    for (const ContractAbroad &mandate : mandates)
        if (isOther(mandate))
            clearDaysPaidBy(mandate.key, days);
    IlDni = clearDaysOfAbsence(month);
    return true;
}

int WorkAbroad::GetIWaluty(TDateTime OdDaty, TDateTime DoDaty, int IAngaz) {
    SqlParameters parameters = employmentIn(WholeDays::between(OdDaty, DoDaty));
    parameters.emplace_back(u"Engagement"_s, IAngaz);
    return selectValue(
               u"SELECT TOP 1 U.[X_IWaluta] FROM UMPRACA U WITH (NOLOCK) WHERE %1 "
               u"AND (:Engagement=0 OR U.[X_IAngaz]=:Engagement) ORDER BY U.[OkresOd] DESC, U.[X_I] DESC"_s
                   .arg(termsInForce),
               parameters)
        .toInt();
}
