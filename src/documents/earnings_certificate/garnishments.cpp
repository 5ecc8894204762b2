/*
 * Reads an employee's garnishments from two registers with differently named tables and columns. A
 * Register supplies the names, so one SQL text per question serves both: readPaid sums the
 * instalments that fall into the certificate's period, and readOpen takes entries with something
 * left to pay. Both append through readGarnishments to the caller's vector, so the order in which
 * registers are read is the order of the result. The employee and the employment are the current
 * rows of PDM's tables, which have to be positioned before either public function is called.
 */
#include "documents/earnings_certificate/garnishments.h"

#include "benefits/benefits_module.h"
#include "documents/engine/counted_rows.h"
#include "foundation/connection_strings.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Bailiffs are paid from two registers of the same shape: deductions of an employment, and garnishments.
struct Register {
    // Names are pasted into SQL in which P is the register, Z its instalments and L the pay list.
    // "order" also goes into GROUP BY, so it can hold plain columns but no DESC or expression.
    QStringView table, instalments, link, bailiff, list, paidOn, remaining, begin, end, order, condition;
    bool ofEmployment = false;
};
constexpr int garnishmentDeduction = 2; // of POTRCN.RODZAJ
// A deduction has one date, so "begin" and "end" name the same column, and readOpen then asks
// whether that date lies between From and To. With :All=1 the condition spans the employee's other
// employments too.
constexpr Register deductions = {
    .table = u"POTRCN",
    .instalments = u"Poz_potr",
    .link = u"X_I_POTR",
    .bailiff = u"X_IKomornik",
    .list = u"X_I_L",
    .paidOn = u"X_DATA_ZAPL",
    .remaining = u"SALDO",
    .begin = u"DATA",
    .end = u"DATA",
    .order = u"P.[X_I_HISTORII], P.[DATA]",
    .condition = u"P.[RODZAJ]=:Kind AND P.[X_I_HISTORII] IN (SELECT [X_I] FROM HISTORIA WITH (NOLOCK) "
                 "WHERE [X_IPracownik]=:Employee AND (:All=1 OR [X_I]=:Employment))",
    .ofEmployment = true,
};
constexpr Register orders = {
    .table = u"KOMOR",
    .instalments = u"POZ_KOM",
    .link = u"X_I_KOMOR",
    .bailiff = u"X_I_KOMORNIK",
    .list = u"X_I_LISTY",
    .paidOn = u"DATA_ZAPL",
    .remaining = u"POZOSTALO",
    .begin = u"OD",
    .end = u"DO",
    .order = u"P.[KOLEJNOSC], P.[OD]",
    .condition = u"P.[X_I_PRACOWNIK]=:Employee",
};

// A payment on a pay list counts with its list; a wage period when it shares a day with the certificate's.
QStringView listCondition(int basis) {
    // The text relies on :From and :To, which readPaid binds. For a certificate of 1 to 28
    // February, a wage period from 25 January to 5 February counts, because it begins before the
    // 28th and ends after the 1st. The other two cases compare a single date, by default that of
    // payment.
    switch (basis) {
    case CountedLists::byWagePeriod:
        return u"L.[Od]<=:To AND L.[Do]>=:From";
    case CountedLists::byCard:
        return u"L.[X_Data_kartoteki]>=:From AND L.[X_Data_kartoteki]<=:To";
    default:
        return u"L.[Data_wyplaty]>=:From AND L.[Data_wyplaty]<=:To";
    }
}

// Stands in both SELECT and GROUP BY of readPaid, so a column added here is grouped as well.
const QString bailiffColumns = u"K.[Skrot], K.[Nazwa_1], K.[Nazwa_2], P.[OPIS]"_s;
// The left join keeps an entry for which no bailiff is found.
QString bailiffOf(const Register &from) {
    return u"LEFT JOIN %1.dbo.PKONTR K WITH (NOLOCK) ON K.[X_I]=P.[%2] "_s.arg(
        bracketed(commonDatabaseName()), from.bailiff);
}

SqlParameters parametersOf(const Register &from, bool allEmployments) {
    SqlParameters parameters = {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}};
    // Bound just for the register whose condition names them.
    if (from.ofEmployment)
        parameters.insert(parameters.end(), {{u"Kind"_s, garnishmentDeduction},
                                             {u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                                             {u"All"_s, int(allEmployments)}});
    return parameters;
}

// The amount is the last column. Gives the keys of the entries.
std::vector<int> readGarnishments(const QString &statement, const SqlParameters &parameters,
                                  std::vector<PaidGarnishment> &read) {
    std::vector<int> keys;
    for (const TDataSet &row : selectRows(statement, parameters)) {
        // The two halves of the full name are trimmed again once joined, so a missing half leaves
        // no blank at the edge.
        const auto text = [&](QStringView column) { return row.FieldByName(column).AsString().trimmed(); };
        read.push_back({.bailiff = text(u"Skrot"),
                        .matter = text(u"OPIS"),
                        .fullName = (text(u"Nazwa_1") + u' ' + text(u"Nazwa_2")).trimmed(),
                        .paid = row.Fields().back()->AsCurrency()});
        keys.push_back(row.FieldByName(u"X_I").AsInteger());
    }
    return keys;
}

std::vector<int> readPaid(const Register &from, const CountedLists &lists, bool ofAllEmployments,
                          std::vector<PaidGarnishment> &paid) {
    // An instalment without a list (key null or below 1) counts by its own date of payment, one on
    // a list by the list. Others add 0: of 200 paid directly in the period, 150 on a list within
    // it and 100 on a later list, the sum is 350.
    const QString counted =
        u"SUM(CASE WHEN COALESCE(Z.[%1],0)<1 THEN CASE WHEN Z.[%2]>=:From AND "
        u"Z.[%2]<=:To THEN Z.[KWOTA] ELSE 0 END "
        "WHEN %3 THEN Z.[KWOTA] ELSE 0 END)"_s.arg(from.list, from.paidOn, listCondition(lists.basis));
    // The sum is repeated in HAVING, since SQL Server doesn't know the alias there; entries with
    // nothing paid in the period drop out. The left join to the lists keeps instalments that have
    // none.
    const QString statement =
        u"SELECT %1, P.[X_I], %2 AS [Kwota] FROM %3 P WITH (NOLOCK) "
        "INNER JOIN %4 Z WITH (NOLOCK) ON Z.[%5]=P.[X_I] LEFT JOIN %6 L WITH (NOLOCK) ON L.[X_I]=Z.[%7] "_s
            .arg(bailiffColumns, counted, from.table, from.instalments, from.link,
                 bracketed(LDM->ListaT->TableName), from.list) +
        bailiffOf(from) +
        u"WHERE %1 GROUP BY %2, P.[X_I], %3 HAVING %4>0 ORDER BY %3, P.[X_I]"_s.arg(
            from.condition, bailiffColumns, from.order, counted);
    const DayRange period = lists.period();
    SqlParameters parameters = parametersOf(from, ofAllEmployments);
    parameters.insert(parameters.end(),
                      {{u"From"_s, Variant::dateTime(period.from)}, {u"To"_s, Variant::dateTime(period.to)}});
    return readGarnishments(statement, parameters, paid);
}

void readOpen(const Register &register_, std::optional<TDateTime> from, TDateTime lastDay,
              std::vector<PaidGarnishment> &open) {
    // What was paid is the amount less what remains: 5000 with 3200 remaining gives 1800. An entry
    // of which nothing was paid yet stays in, with 0. No end date means that it is still running.
    const QString statement =
        u"SELECT %1, P.[X_I], P.[KWOTA]-P.[%2] AS [Kwota] FROM %3 P WITH (NOLOCK) "_s.arg(
            bailiffColumns, register_.remaining, register_.table) +
        bailiffOf(register_) +
        u"WHERE %1 AND P.[%2]>0 AND P.[%3]<=:To AND (P.[%4] IS NULL OR P.[%4]>=:From) "
        "ORDER BY %5, P.[X_I]"_s.arg(register_.condition, register_.remaining, register_.begin, register_.end,
                                     register_.order);
    SqlParameters parameters = parametersOf(register_, false);
    // Without "from" the limit is day 0, which lies before the dates of real entries, so none is
    // left out as too old.
    parameters.insert(parameters.end(), {{u"From"_s, Variant::dateTime(from.value_or(0))},
                                         {u"To"_s, Variant::dateTime(lastDay)}});
    readGarnishments(statement, parameters, open);
}

} // namespace

std::vector<PaidGarnishment> paidGarnishments(std::initializer_list<GarnishmentRegister> registers,
                                              const CountedLists &lists, bool ofAllEmployments) {
    std::vector<PaidGarnishment> paid;
    for (const GarnishmentRegister each : registers) {
        const bool areOrders = each == GarnishmentRegister::orders;
        const std::vector<int> keys =
            readPaid(areOrders ? orders : deductions, lists, ofAllEmployments, paid);
        // The keys must go with the table they were read from, as the same number can occur in
        // both registers.
        requireVisible(areOrders ? *ZDM->KomorT : *ZDM->PotrcnT, keys);
    }
    return paid;
}

std::vector<PaidGarnishment> openGarnishments(std::optional<TDateTime> from, TDateTime lastDay) {
    std::vector<PaidGarnishment> open;
    for (const Register *each : {&deductions, &orders})
        readOpen(*each, from, lastDay, open);
    return open;
}
